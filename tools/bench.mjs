// npm run bench: the budgets of the design, each beside what is measured now.
import { endOnSignals, finish, start } from './processes.mjs';
import { findBrowser, installPackages, main, SetupError } from './setup.mjs';

async function build(configuration) {
  const { code, output } = await finish('node', [
    'tools/ng-build.mjs',
    '--configuration',
    configuration,
    '--stats-json',
  ]);
  if (code !== 0) throw new SetupError(output);
}

const show = (script, env) =>
  new Promise((resolve) =>
    start('npx', ['tsx', script], { env, stdio: 'inherit' }).once('exit', (code) => resolve(code === 0)),
  );

await main(async () => {
  installPackages();
  const browser = findBrowser();
  endOnSignals();
  console.log('Building the app and an empty page …');
  await Promise.all([build('simulated'), build('empty')]);

  const kept = [
    await show('tools/bench-browser.ts', { CHROMIUM_PATH: browser }),
    await show('tools/bench-side-view.ts'),
  ];
  if (kept.includes(false)) throw new SetupError('Not every budget is kept: see above.');
});
