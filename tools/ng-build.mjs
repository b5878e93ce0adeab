// One build of the app, with the options of "ng build".
import { readdirSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { parseArgs } from 'node:util';
import { addContentPolicy } from './content-policy.mjs';
import { endOnSignals, finish } from './processes.mjs';
import { readInstallation, readJson, root } from './setup.mjs';

/** The browser prepares each file as a whole beside the page, in place of function by function when a tap needs them. */
const HINT = '//# allFunctionsCalledOnLoad\n';

const { configuration } = parseArgs({ options: { configuration: { type: 'string' } }, strict: false }).values;
const { options, configurations } = readJson('angular.json').projects.tirvorail.architect.build;
const folder = join(root, (configurations[configuration]?.outputPath ?? options.outputPath).base);

endOnSignals();
const { code, output } = await finish('npx', ['ng', 'build', '--progress=false', ...process.argv.slice(2)]);
process.stdout.write(output);
process.exitCode = code;

// builds for developers have no hash in the name, and source maps that a further line would shift
const files = code === 0 ? readdirSync(folder).filter((name) => /^(main|chunk)-[\w-]+\.js$/.test(name)) : [];
if (files.some((name) => /^main-/.test(name))) {
  for (const name of files) writeFileSync(join(folder, name), HINT + readFileSync(join(folder, name), 'utf8'));

  const [page, edition] = [join(folder, 'index.html'), configuration === 'production' ? '.production' : ''];
  const installation = await readInstallation(`src/config/installation${edition}.ts`);
  writeFileSync(page, addContentPolicy(readFileSync(page, 'utf8'), installation));
}
