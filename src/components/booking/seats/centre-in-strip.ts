import { afterPaint } from '~/services/ui/after-paint';

/** Scrolls a strip sideways until what is chosen stands in its middle. Gives the way to call it off. */
export function centreInStrip(host: HTMLElement, chosen: string): () => void {
  return afterPaint(() => {
    const strip = host.querySelector('.strip');
    const one = strip?.querySelector(chosen);
    if (!strip || !one) return;
    const seen = strip.getBoundingClientRect();
    const { left, right } = one.getBoundingClientRect();
    strip.scrollLeft += (left + right - seen.left - seen.right) / 2;
  });
}
