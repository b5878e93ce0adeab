// npm run icons: makes src/components/ui/icons.ts and more-icons.ts from the list in icons.json. An entry there is
// the name of an outline icon of the ionicons package, "= NAME" for another entry's drawing, or a drawing of our own.
import { readFileSync, writeFileSync } from 'node:fs';
import { format, resolveConfig } from 'prettier';

const number = (text = '0') => Number(text);

/** Any shape as the `d` of a path. */
function pathOf(tag, at) {
  // A small "m" counts from the end of the path before it, and what follows it are small lines.
  if (tag === 'path') {
    return at.d.replace(/^m\s*(-?[\d.]+)[\s,]*(-?[\d.]+)\s*(?=(.))/, (_, x, y, next) => {
      return `M${x} ${y}${/[a-z]/i.test(next) ? '' : 'l'}`;
    });
  }
  if (tag === 'circle' || tag === 'ellipse') {
    const [rx, ry] = [number(at.rx ?? at.r), number(at.ry ?? at.r)];
    return `M${number(at.cx) - rx} ${at.cy}a${rx} ${ry} 0 1 0 ${2 * rx} 0a${rx} ${ry} 0 1 0 -${2 * rx} 0`;
  }
  if (tag === 'rect') {
    const r = number(at.rx ?? at.ry);
    const [w, h] = [number(at.width) - 2 * r, number(at.height) - 2 * r];
    const corner = (x, y) => (r ? `a${r} ${r} 0 0 1 ${x * r} ${y * r}` : '');
    const start = `M${number(at.x) + r} ${number(at.y)}`;
    return `${start}h${w}${corner(1, 1)}v${h}${corner(-1, 1)}h-${w}${corner(-1, -1)}v-${h}${corner(1, -1)}z`;
  }
  if (tag === 'line') return `M${at.x1} ${at.y1}L${at.x2} ${at.y2}`;
  if (tag === 'polyline' || tag === 'polygon') return `M${at.points.trim()}${tag === 'polygon' ? 'z' : ''}`;
  throw new Error(`The icons have no shape "${tag}" so far`);
}

/** The lines of an outline icon and, where it has any, its filled parts. */
export function drawingOf(name) {
  const svg = readFileSync(new URL(`../node_modules/ionicons/dist/svg/${name}.svg`, import.meta.url), 'utf8');
  const [lines, filled] = [[], []];
  for (const [, tag, text] of svg.matchAll(/<(?!svg)(\w+)([^>]*)>/g)) {
    const at = Object.fromEntries([...text.matchAll(/([\w-]+)="([^"]*)"/g)].map(([, key, value]) => [key, value]));
    if (at.transform) throw new Error(`${name} turns its shapes, which nobody has needed so far: draw it yourself`);
    const isLine = at.fill === 'none' || 'stroke' in at || /fill:\s*none/.test(at.style ?? '');
    (isLine ? lines : filled).push(pathOf(tag, at));
  }
  return filled.length ? [lines.join(''), filled.join('')] : [lines.join('')];
}

function drawAll(entries) {
  const isAlias = (entry) => typeof entry === 'string' && entry.startsWith('= ');
  const drawings = Object.entries(entries).filter(([, entry]) => !isAlias(entry));
  const drawn = Object.fromEntries(drawings.map(([name, is]) => [name, Array.isArray(is) ? is : drawingOf(is)]));
  const aliases = Object.entries(entries).filter(([, entry]) => isAlias(entry));
  return { drawn, aliases: aliases.map(([name, entry]) => [name, entry.slice(2)]) };
}

async function write(file, source) {
  const path = new URL(`../src/components/ui/${file}`, import.meta.url);
  const options = await resolveConfig(path);
  writeFileSync(
    path,
    await format(`// Made by "npm run icons" from tools/icons.json.\n${source}`, { ...options, parser: 'typescript' }),
  );
}

async function writeAll() {
  const list = JSON.parse(readFileSync(new URL('icons.json', import.meta.url), 'utf8'));
  const [home, more] = [drawAll(list.home), drawAll(list.more)];
  for (const [name, of] of home.aliases) home.drawn[name] = home.drawn[of];
  await write(
    'icons.ts',
    `
/**
 * An icon as the \`d\` of its lines and, where it has any, of its filled parts, on a grid of 512 with lines 32 wide.
 * They are copied from ionicons (MIT licence, Ionic) because the bundler puts all that is imported from that package
 * into the chunk that starts the app.
 */
export type Drawing = readonly [lines: string, filled?: string];

/** What Home, the menu and the search show. All other icons stand in more-icons.ts, which loads on first need. */
export const icons: Readonly<Record<string, Drawing>> = ${JSON.stringify(home.drawn)};`,
  );
  const aliases = more.aliases.map(([name, of]) => {
    const [from] = [home, more].filter(({ drawn }) => of in drawn);
    if (!from) throw new Error(`"${name}" is to look like "${of}", which is not in the list`);
    return `${JSON.stringify(name)}: ${from === home ? 'icons' : 'drawn'}[${JSON.stringify(of)}]`;
  });
  await write(
    'more-icons.ts',
    `import type { Drawing } from './icons';
import { icons } from './icons';

const drawn: Readonly<Record<string, Drawing>> = ${JSON.stringify(more.drawn)};

export const moreIcons: Readonly<Record<string, Drawing>> = { ...drawn, ${aliases.join(',')} };`,
  );
}

if (import.meta.filename === process.argv[1]) await writeAll();
