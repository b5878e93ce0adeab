type Enumeration = Record<string, string | number>;

/** Small functions over numbers, lists, enumerations, versions and page elements. */
export class CommonHelper {
  /** The member of the enumeration that equals the value, or null when none does. */
  static GetEnumByValue<E extends Enumeration>(
    enumeration: E,
    value: string | number | null | undefined,
    ignoreCase = false,
  ): E[keyof E] | null {
    const fold = (item: unknown) => (ignoreCase && typeof item === 'string' ? item.toLowerCase() : item);
    const wanted = fold(value);
    // Keys that are numbers lead from the number of a numeric member back to its name.
    const name = Object.keys(enumeration).find((key) => Number.isNaN(Number(key)) && fold(enumeration[key]) === wanted);
    return name === undefined ? null : enumeration[name as keyof E];
  }

  /** Halves round away from zero, as they are written: 1.005 gives 1.01, although the machine holds a little less. */
  static RoundToDecimals(value: number, decimals: number): number {
    const factor = 10 ** decimals;
    const shifted = Number((Math.abs(value) * factor).toPrecision(14));
    // Adding zero turns -0, which would be shown with its sign, into 0.
    return (Math.sign(value) * Math.round(shifted)) / factor + 0;
  }

  /** Frees sums and differences of amounts from what binary fractions add: 0.1 + 0.2 gives 0.3. */
  static RoundFloats(value: number): number {
    return CommonHelper.RoundToDecimals(value, 4);
  }

  /** The elements for which the test holds, and the others. */
  static SplitArrays<T>(list: readonly T[], test: (item: T) => boolean): [T[], T[]] {
    const matching: T[] = [];
    const others: T[] = [];
    for (const item of list) (test(item) ? matching : others).push(item);
    return [matching, others];
  }

  /** The first element for each value of the field. */
  static DistinctByKeyArray<T>(list: readonly T[], key: keyof T): T[] {
    const seen = new Set<unknown>();
    return list.filter((item) => !seen.has(item[key]) && seen.add(item[key]));
  }

  /** Below zero, zero or above zero as version a is lower than, equal to or higher than b. Missing parts count as 0. */
  static compareVersionNumbers(a: string, b: string): number {
    const [partsA, partsB] = [a, b].map((version) => version.split('.').map((part) => parseInt(part, 10) || 0));
    const length = Math.max(partsA.length, partsB.length);
    for (let index = 0; index < length; index++) {
      const difference = (partsA[index] ?? 0) - (partsB[index] ?? 0);
      if (difference !== 0) return difference;
    }
    return 0;
  }

  /** Calls the function for each element of a list as the page gives it. */
  static parseHtmlNodes<T extends Element>(nodes: ArrayLike<T>, visit: (node: T) => void): void {
    Array.from(nodes).forEach((node) => visit(node));
  }

  /** A random whole number, both ends included. */
  static RandomNumberInRange(low: number, high: number): number {
    return low + Math.floor(Math.random() * (high - low + 1));
  }
}
