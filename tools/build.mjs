// npm run build: the app for phones and the web, with the settings of a real installation.
import { copyFileSync, existsSync } from 'node:fs';
import { join } from 'node:path';
import { start } from './processes.mjs';
import { installPackages, main, readInstallation, root, SetupError } from './setup.mjs';

const settings = 'src/config/installation.production.ts';

/** Names what is missing, still stands as the simulated operator has it, or is an address that anybody could listen to. */
function findUnfit(simulated, values, name = '') {
  if (typeof simulated === 'object')
    return Object.keys({ ...simulated, ...values }).flatMap((key) =>
      findUnfit(simulated[key], values?.[key], name ? `${name}.${key}` : key),
    );
  return values === undefined || values === simulated || /^http:/i.test(values) ? [name] : [];
}

await main(async () => {
  installPackages();
  if (!existsSync(join(root, settings))) copyFileSync(join(root, 'src/config/installation.ts'), join(root, settings));
  const unfit = findUnfit(await readInstallation('src/config/installation.ts'), await readInstallation(settings));
  if (unfit.length > 0) {
    throw new SetupError(
      `Fill in your operator's own values in ${settings}, with addresses that begin with https, then build again. Missing: ${unfit.join(', ')}.`,
    );
  }
  const build = start('node', ['tools/ng-build.mjs', '--configuration', 'production'], { stdio: 'inherit' });
  process.exitCode = await new Promise((resolve) => build.once('exit', resolve));
});
