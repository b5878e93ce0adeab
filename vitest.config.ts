import { defineConfig } from 'vitest/config';

// A window of its own for each test file: none finds what another has left.
export default defineConfig({ test: { testTimeout: 20_000, isolate: true, pool: 'vmForks', unstubGlobals: true } });
