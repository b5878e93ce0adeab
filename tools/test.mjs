// npm test: lint, types, unit and flow tests, then the journeys in a real browser over the built app.
import { endOnSignals, finish } from './processes.mjs';
import { findBrowser, installPackages, main, SetupError } from './setup.mjs';

async function step(name, command, args, env = {}) {
  const begun = Date.now();
  const { code, output } = await finish(command, args, { env: { NO_COLOR: '1', FORCE_COLOR: undefined, ...env } });
  const seconds = ((Date.now() - begun) / 1000).toFixed(0);
  console.log(`${code === 0 ? 'ok    ' : 'FAILED'}  ${name} (${seconds} s)`);
  if (code !== 0) console.log(output);
  return { passed: code === 0, output };
}

const closingLines = (output) =>
  output.split('\n').filter((line) => /^\s*(Tests|Test Files)\s|^\s*\d+ (passed|failed|flaky|skipped)/.test(line));

await main(async () => {
  installPackages();
  const browser = findBrowser();
  endOnSignals();

  const first = await Promise.all([
    step('lint', 'npx', ['eslint', '.', '--cache', '--max-warnings', '0']),
    step('format', 'npx', ['prettier', '--check', '.', '--log-level', 'warn']),
    step('types of simulator, journeys and tools', 'npx', ['tsc', '-p', 'tsconfig.node.json']),
    step('rules and simulator', 'npx', ['vitest', 'run', '--config', 'vitest.rules.config.ts']),
    step('unit and flow tests', 'npx', ['ng', 'test', '--progress=false']),
    step('build', 'node', ['tools/ng-build.mjs']),
    step('build for developers', 'node', ['tools/ng-build.mjs', '--configuration', 'development']),
  ]);
  if (first.some(({ passed }) => !passed)) throw new SetupError('Not all is well: see above.');

  const journeys = await step('journeys in a browser', 'npx', ['playwright', 'test'], { CHROMIUM_PATH: browser });
  console.log([first[3], first[4], journeys].flatMap(({ output }) => closingLines(output)).join('\n'));
  if (!journeys.passed) throw new SetupError('Not all is well: see above.');
});
