/** "rOMA" becomes "Roma", and "d'angelo" "D'Angelo": names go on after an apostrophe or a hyphen. */
export const nameCase = (text: string): string =>
  text.toLowerCase().replace(/(^|[\s'’-])(\p{Letter})/gu, (_, before: string, letter: string) => {
    return before + letter.toUpperCase();
  });
