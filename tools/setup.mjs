// What the commands need before anything else, with nothing but Node: its version, the packages, a browser.
import { spawnSync } from 'node:child_process';
import { existsSync, readFileSync, statSync } from 'node:fs';
import { delimiter, join } from 'node:path';
import { fileURLToPath } from 'node:url';

export const root = fileURLToPath(new URL('..', import.meta.url));

const isRoot = process.getuid?.() === 0;
const inCi = Boolean(process.env.CI);

export class SetupError extends Error {}

function run(command, args, options = {}) {
  return (
    spawnSync(command, args, { cwd: root, stdio: 'inherit', shell: process.platform === 'win32', ...options })
      .status === 0
  );
}

export function checkNode() {
  const [major, minor] = process.versions.node.split('.').map(Number);
  const fits = (major === 20 && minor >= 19) || (major === 22 && minor >= 12) || major >= 24;
  if (!fits)
    throw new SetupError(
      `This project needs Node 20.19, 22.12 or 24 and later; this is Node ${process.versions.node}.`,
    );
}

export function installPackages() {
  const installed = join(root, 'node_modules/.package-lock.json');
  const wanted = join(root, 'package-lock.json');
  if (existsSync(installed) && statSync(installed).mtimeMs >= statSync(wanted).mtimeMs) return;
  console.log('Installing packages (only the first time, and when they change) …');
  if (!run('npm', ['ci', '--no-audit', '--no-fund', '--loglevel=error']))
    throw new SetupError('The packages could not be installed: is the npm registry reachable?');
}

function onPath(names) {
  const folders = (process.env.PATH ?? '').split(delimiter);
  for (const name of names) {
    const found = folders.map((folder) => join(folder, name)).find((path) => existsSync(path));
    if (found) return found;
  }
  return undefined;
}

const findChromium = () =>
  process.env.CHROMIUM_PATH ||
  onPath(['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable', 'chrome']) ||
  [
    '/Applications/Google Chrome.app/Contents/MacOS/Google Chrome',
    '/Applications/Chromium.app/Contents/MacOS/Chromium',
    'C:\\Program Files\\Google\\Chrome\\Application\\chrome.exe',
  ].find((path) => existsSync(path));

/** The path of a Chromium or Chrome; an empty text when the test runner shall use the one that it downloaded. */
export function findBrowser() {
  const found = findChromium();
  if (found) return found;
  if (isRoot && onPath(['apt-get'])) {
    console.log('Installing Chromium for the browser journeys …');
    const env = { ...process.env, DEBIAN_FRONTEND: 'noninteractive' };
    if (run('apt-get', ['update', '-qq'], { env }) && run('apt-get', ['install', '-y', '-qq', 'chromium'], { env })) {
      const installed = findChromium();
      if (installed) return installed;
    }
  }
  if (!inCi && run('npx', ['playwright', 'install', 'chromium'])) return '';
  throw new SetupError('The browser journeys need Chromium or Chrome: install one, or name it in CHROMIUM_PATH.');
}

/** Runs a command's main function; what is missing is said in one plain sentence. */
export async function main(action) {
  try {
    checkNode();
    await action();
  } catch (error) {
    if (!(error instanceof SetupError)) throw error;
    console.error(`\n${error.message}`);
    process.exitCode = 1;
  }
}

export const readJson = (path) => JSON.parse(readFileSync(join(root, path), 'utf8'));

/** Settings are TypeScript, which the oldest Node that may run this does not read by itself. */
export async function readInstallation(path) {
  const { tsImport } = await import('tsx/esm/api');
  const { INSTALLATION } = await tsImport(`../${path}`, import.meta.url);
  return INSTALLATION;
}
