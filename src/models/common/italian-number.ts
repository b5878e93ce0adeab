const formats = new Map<number, Intl.NumberFormat>();

function formatOf(decimals: number): Intl.NumberFormat {
  let format = formats.get(decimals);
  if (!format) {
    // Italian leaves four digits ungrouped unless asked.
    const options = {
      minimumFractionDigits: decimals,
      maximumFractionDigits: decimals,
      useGrouping: 'always',
    } as const;
    format = new Intl.NumberFormat('it-IT', options);
    formats.set(decimals, format);
  }
  return format;
}

/** "12.345,50": the app writes amounts and points the Italian way in every language. */
export function italianNumber(value: number, decimals = 0): string {
  return formatOf(decimals).format(value);
}
