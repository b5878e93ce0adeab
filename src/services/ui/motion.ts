/** Whether the reader's settings allow pages and lists to move. */
export const mayMove = (): boolean => !matchMedia('(prefers-reduced-motion: reduce)').matches;
