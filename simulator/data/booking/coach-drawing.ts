/*
 * Turns coach descriptions into SVG text, laid out from top to bottom. drawCoach keeps a running
 * y, hands it to drawSection and takes back where the section ended, so each position follows from
 * what stands above it. Seats and furniture are gathered in separate lists and written last, when
 * the full height is known.
 */
import type { XmlElement } from '../../frame/xml';
import { children, element, writeXml } from '../../frame/xml';
import type { Coach, Section } from './coaches';
import { COACHES, isAtTable, SeatGroup } from './coaches';

/** Draws the coaches from above, as the operator's content store holds them. The app paints the seats' states on them. */

const WIDTH = 288;
/** From one seat to the next: as much as a finger needs on the smallest phone. */
const PITCH = 51;
/**
 * FRAME fits a square of this size. PITCH is 3 more, so the 'hit' areas reach 1.5 beyond each side
 * and those of neighbours meet without overlapping.
 */
const SEAT = 48;
const TABLE_HEIGHT = 26;
const VESTIBULE = 70;
const PARTITION = 22;
const BAR_HEIGHT = 230;

const FRAME = 'M2.5 14a3.5 3.5 0 0 1 7 0h29a3.5 3.5 0 0 1 7 0v24a8 8 0 0 1-8 8h-27a8 8 0 0 1-8-8z';
const STAR = 'm24 37.6 1.3 2.5 2.8.4-2 2 .4 2.8-2.5-1.3-2.5 1.3.5-2.8-2-2 2.7-.4z';
/** Signs, 512 units wide. */
const SIGNS = {
  toilet:
    'M128 128a40 40 0 1 0 .1 0M384 128a40 40 0 1 0 .1 0M128 240c-50 0-64 30-64 60v90h30v90h68v-90h30v-90c0-30-14-60-64-60zM384 240c-40 0-52 24-58 50l-30 110h44v80h88v-80h44l-30-110c-6-26-18-50-58-50z',
  luggage:
    'M112 160h288a40 40 0 0 1 40 40v232a40 40 0 0 1-40 40H112a40 40 0 0 1-40-40V200a40 40 0 0 1 40-40zM176 160V96a32 32 0 0 1 32-32h96a32 32 0 0 1 32 32v64M176 240v152M336 240v152',
  bar: 'M368 80h64a16 16 0 0 1 16 16v34a46 46 0 0 1-46 46h-34M96 80h272v192a80 80 0 0 1-80 80H176a80 80 0 0 1-80-80zM64 416h336',
  quiet: 'M216 128 144 192H64v128h80l72 64zM312 200l112 112M424 200 312 312',
  wheelchair: 'M208 64a32 32 0 1 0 .1 0M208 160v160h120l56 112h48M208 224h112M168 248a112 112 0 1 0 144 144',
};

const path = (className: string, d: string) => element('path', { class: className, d });
const sign = (name: keyof typeof SIGNS, x: number, y: number, scale = 0.055): XmlElement =>
  element('g', { class: `place ${name}`, transform: `translate(${x},${y}) scale(${scale})` }, [
    element('path', { d: SIGNS[name] }),
  ]);
const table = (x: number, y: number, width: number, height: number) =>
  element('rect', { class: 'table', x, y, width, height, rx: 6 });
const acrossAisle = (y: number) => `M16 ${y}h92M180 ${y}h92`;

/** The frame with its back behind it, the cushion, and a star for the app to show on the better seats. */
function drawSeat(x: number, y: number, looksDown: boolean, number: number): XmlElement {
  const chair = [
    element('path', { class: 'frame', d: FRAME }),
    element('rect', { class: 'cushion', x: 8, y: 3, width: 32, height: 33, rx: 8 }),
  ];
  // For a seat that looks down, only the chair is turned, about the centre of its square. Star and
  // number are shifted instead, which keeps them upright: the cushion's centre moves from 19.5 to
  // 28.5, and the text likewise from 25 to 34.
  return element('a', { class: 'seat', href: number }, [
    element('g', { transform: `translate(${x},${y})` }, [
      element('rect', { class: 'hit', x: -1.5, y: -1.5, width: PITCH, height: PITCH }),
      element('g', looksDown ? { transform: 'rotate(180 24 24)' } : {}, chair),
      element('path', { class: 'star', d: STAR, ...(looksDown && { transform: 'translate(0,-34.6)' }) }),
      element('text', { x: 24, y: looksDown ? 34 : 25 }, String(number)),
    ]),
  ]);
}

/** Seats side by side share a table. */
function drawTables(columns: readonly number[], y: number): XmlElement[] {
  // Seats count as neighbours only when exactly PITCH apart. Columns 20, 71 and 200 give a table
  // at 23, 93 wide for the pair, and one at 203, 42 wide for the single seat.
  const starts = columns.filter((x) => !columns.includes(x - PITCH));
  return starts.map((x) => table(x + 3, y - 1, columns.includes(x + PITCH) ? 93 : 42, TABLE_HEIGHT - 4));
}

interface Drawn {
  readonly seats: XmlElement[];
  readonly furniture: XmlElement[];
  /** Where the section ends. */
  readonly end: number;
}

function drawSection({ rows, columns, isRoom, hasWheelchairPlace }: Section, start: number, firstSeat: number): Drawn {
  const seats: XmlElement[] = [];
  const furniture: XmlElement[] = [];
  let y = start;
  [...rows].forEach((looks, row) => {
    // The row that looks up adds the table, so it is drawn once for both rows. With 'v^' at a
    // table from y 74, the first row stands at 74, the table at 124 and the second row at 151; the
    // section ends at 202.
    const facesRowBefore = looks === '^' && isAtTable(rows, row);
    if (facesRowBefore) {
      furniture.push(...drawTables(columns, y));
      y += TABLE_HEIGHT;
    } else if (row > 0 && looks !== rows[row - 1]) y += 5;
    // The length is read before the push, so numbers rise along the columns, then row by row.
    for (const x of columns) seats.push(drawSeat(x, y, looks === 'v', firstSeat + seats.length));
    y += PITCH;
  });
  if (isRoom) {
    const wall = columns[columns.length - 1] + SEAT + 8;
    // The door stands open in the middle of the wall.
    const side = (y - start) / 2 - 24;
    // A section from 74 to 202 has sides of 40: wall from 70 to 110 and from 162 to 202. The
    // opening stays 52 at any length.
    furniture.push(path('wall', `M${wall} ${start - 4}v${side}M${wall} ${y - side}v${side}`));
  }
  if (hasWheelchairPlace) {
    furniture.push(sign('wheelchair', WIDTH / 2 - 24, y + 4, 0.09));
    y += 56;
  }
  return { seats, furniture, end: y };
}

function drawCoach({ sections, hasBar, isQuiet }: Coach): string {
  const seats: XmlElement[] = [];
  const furniture: XmlElement[] = [];
  let y = VESTIBULE + 4;
  if (hasBar) {
    furniture.push(table(24, y + 16, 40, BAR_HEIGHT - 60), sign('bar', 112, y + 64, 0.14));
    for (const stand of [24, 84, 144]) furniture.push(table(228, y + stand, 36, 36));
    y += BAR_HEIGHT;
    furniture.push(path('wall', acrossAisle(y - 16)));
  }
  sections.forEach((section, index) => {
    // The first section needs no partition, as the wall of the vestibule or the bar already stands
    // above it.
    if (index > 0) {
      furniture.push(path('wall', acrossAisle(y + PARTITION / 2 - 2)));
      y += PARTITION;
    }
    const drawn = drawSection(section, y, seats.length + 1);
    seats.push(...drawn.seats);
    furniture.push(...drawn.furniture);
    y = drawn.end;
  });

  const height = y + VESTIBULE;
  const bothSides = (top: number, length: number) => `M4 ${top}v${length}M${WIDTH - 4} ${top}v${length}`;
  // With y at 202 there are two windows, at 82 and 133. Rounding down makes the last one end
  // before y.
  const windows = Array.from({ length: Math.floor((y - 80) / PITCH) }, (_, index) => bothSides(82 + index * PITCH, 32));
  const vestibules = [24, height - 54].flatMap((top) => [sign('luggage', 40, top), sign('toilet', 218, top)]);
  const quiet = isQuiet ? [24, height - 54].map((top) => sign('quiet', 130, top)) : [];
  // SVG paints in document order, so the shell must come first and the seats last, on top of
  // everything.
  return writeXml(
    element('svg', { xmlns: 'http://www.w3.org/2000/svg', viewBox: `0 0 ${WIDTH} ${height}` }, [
      element('rect', { class: 'shell', x: 4, y: 4, width: WIDTH - 8, height: height - 8, rx: 22 }),
      path('windows', windows.join('')),
      path('doors', bothSides(28, 32) + bothSides(height - 60, 32)),
      ...vestibules,
      ...quiet,
      path('wall', acrossAisle(66) + acrossAisle(height - 66)),
      ...furniture,
      element('g', { id: 'Posti' }, seats),
    ]),
  );
}

/**
 * Coaches take consecutive numbers from these. RZK has room for 11, up to 879; a twelfth would
 * share 880 with RZN and be replaced in the map.
 */
const FIRST_DRAWINGS = { RZK: 869, RZN: 880 };

/** The drawings by the numbers of their content records. */
export const COACH_DRAWINGS: ReadonlyMap<number, () => string> = new Map(
  (['RZK', 'RZN'] as const).flatMap((model) =>
    COACHES[model].map((coach, index) => [FIRST_DRAWINGS[model] + index, () => drawCoach(coach)] as const),
  ),
);

const GROUP_RULES = [
  [SeatGroup.Standard, 'Posto_Standard', 'standard'],
  [SeatGroup.StandardTable, 'Posto_Standard_tavolino', 'tavolino'],
  [SeatGroup.Premium, 'Posto_Premium', 'premium'],
  [SeatGroup.PremiumTable, 'Premium_tavolino', 'premium-xl'],
] as const;

/**
 * The destructured names are also the keys passed to children, so renaming a variable changes the
 * record.
 */
export const seatGroupRules = (): XmlElement =>
  element(
    'seatGroupRules',
    {},
    GROUP_RULES.map(([Codice, Descrizione, Css]) =>
      element('seatGroupRule', {}, children({ Codice, Descrizione, Css })),
    ),
  );
