// npm run build: the app for phones and the web, with the settings of a real installation.
import { copyFileSync, existsSync } from 'node:fs';
import { join } from 'node:path';
import { start } from './processes.mjs';
import { installPackages, main, root, SetupError } from './setup.mjs';

const settings = 'src/config/installation.production.ts';

await main(async () => {
  installPackages();
  if (!existsSync(join(root, settings))) {
    copyFileSync(join(root, 'src/config/installation.ts'), join(root, settings));
    throw new SetupError(`${settings} is new: fill in your operator's addresses, accounts and keys, then build again.`);
  }
  const build = start('node', ['tools/ng-build.mjs', '--configuration', 'production'], { stdio: 'inherit' });
  process.exitCode = await new Promise((resolve) => build.once('exit', resolve));
});
