import { defineConfig } from 'vitest/config';

/** Rules need no framework, so their tests run without building the app: a second in place of half a minute. */
export default defineConfig({
  resolve: { alias: { '~': `${import.meta.dirname}/src` } },
  test: {
    include: ['src/{models,config}/**/*.spec.ts', 'simulator/**/*.spec.ts'],
    environment: 'jsdom',
    pool: 'vmForks',
    // one of the rules speaks of the framework's forms
    setupFiles: ['@angular/compiler'],
    globals: true,
    testTimeout: 20_000,
  },
});
