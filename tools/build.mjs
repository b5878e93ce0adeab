// npm run build: the app for phones and the web, with the settings of a real installation.
import { copyFileSync, existsSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { start } from './processes.mjs';
import { installPackages, main, root, SetupError } from './setup.mjs';

const settings = 'src/config/installation.production.ts';

await main(async () => {
  installPackages();
  const [simulated, real] = ['src/config/installation.ts', settings].map((file) => join(root, file));
  if (!existsSync(real)) copyFileSync(simulated, real);
  if (readFileSync(real, 'utf8') === readFileSync(simulated, 'utf8')) {
    throw new SetupError(`Fill in your operator's addresses, accounts and keys in ${settings}, then build again.`);
  }
  const build = start('node', ['tools/ng-build.mjs', '--configuration', 'production'], { stdio: 'inherit' });
  process.exitCode = await new Promise((resolve) => build.once('exit', resolve));
});
