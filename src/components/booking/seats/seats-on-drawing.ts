/** A seat's middle on the drawing, in px. */
interface Place {
  readonly x: number;
  readonly y: number;
}

export interface DrawnSeat {
  readonly number: string;
  readonly element: SVGElement;
  /** Null where nothing is laid out. */
  readonly isAtWindow: boolean | null;
}

const ARROWS: Readonly<Record<string, Place | undefined>> = {
  ArrowLeft: { x: -1, y: 0 },
  ArrowRight: { x: 1, y: 0 },
  ArrowUp: { x: 0, y: -1 },
  ArrowDown: { x: 0, y: 1 },
};

/** Someone who goes along a row or a column minds leaving it more than the length of the way. */
const ASIDE = 4;

/** The seats of a coach's drawing, and how to get from one to the next. */
export class SeatsOnDrawing {
  readonly seats: readonly DrawnSeat[];
  private readonly places: ReadonlyMap<string, Place>;
  private readonly size: number;

  constructor(root: ParentNode) {
    const elements = [...root.querySelectorAll<SVGElement>('#Posti .seat')];
    const boxes = elements.map((element) => element.getBoundingClientRect());
    const middles = boxes.map(({ left, right, top, bottom }) => ({ x: (left + right) / 2, y: (top + bottom) / 2 }));
    this.size = Math.max(0, ...boxes.map(({ width }) => width));
    const ends = [Math.min(...middles.map(({ x }) => x)), Math.max(...middles.map(({ x }) => x))];
    this.seats = elements.map((element, index) => ({
      number: element.getAttribute('href') ?? element.dataset['seat'] ?? '',
      element,
      isAtWindow: this.size > 0 ? ends.some((end) => Math.abs(middles[index].x - end) < this.size / 2) : null,
    }));
    // As a picture it would hide its buttons from some readers.
    root.querySelector('svg')?.setAttribute('role', 'none');
    this.places = new Map(this.seats.map(({ number }, index) => [number, middles[index]]));
    for (const { element, number } of this.seats) {
      // They are buttons: nothing may be opened or dragged away.
      element.removeAttribute('href');
      element.removeAttribute('target');
      element.dataset['seat'] = number;
      element.setAttribute('role', 'button');
    }
  }

  find(number: string | undefined): DrawnSeat | undefined {
    return this.seats.find((seat) => seat.number === number);
  }

  /** The seat to which a key leads, of those that can be reached. */
  next(from: string, key: string, reachable: readonly string[]): string | undefined {
    if (key === 'Home') return reachable.at(0);
    if (key === 'End') return reachable.at(-1);
    const way = ARROWS[key];
    const start = this.places.get(from);
    if (!way || !start) return undefined;
    const distances = reachable.flatMap((number) => {
      const { x, y } = this.places.get(number) ?? start;
      const ahead = (x - start.x) * way.x + (y - start.y) * way.y;
      const aside = Math.abs((x - start.x) * way.y) + Math.abs((y - start.y) * way.x);
      return ahead > this.size / 2 && (way.y !== 0 || aside < this.size / 2)
        ? [{ number, distance: ahead + ASIDE * aside }]
        : [];
    });
    return distances.sort((a, b) => a.distance - b.distance).at(0)?.number;
  }
}
