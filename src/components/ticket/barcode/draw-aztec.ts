import { azteccode } from 'bwip-js/browser';

export interface BarcodeConfig {
  /** Dots of the picture for half a module. */
  readonly scale: number;
  readonly includetext: boolean;
  readonly textxalign: 'left' | 'center' | 'right';
}

const DEFAULTS: BarcodeConfig = { scale: 1, includetext: false, textxalign: 'center' };

/** Draws the text as an Aztec code (ISO/IEC 24778), black on white, and gives its modules on each side. */
export function drawAztec(canvas: HTMLCanvasElement, text: string, config: Partial<BarcodeConfig> = {}): number {
  const options = { ...DEFAULTS, ...config };
  azteccode(canvas, { ...options, bcid: 'azteccode', text, barcolor: '000000', backgroundcolor: 'FFFFFF' });
  return canvas.width / (2 * options.scale);
}
