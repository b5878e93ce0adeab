import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { AztecCodeReader, BinaryBitmap, HybridBinarizer, RGBLuminanceSource } from '@zxing/library';
import { BarcodeComponent } from './barcode';

/** What the canvas shows: the test window has none that draws. */
let picture: ImageData | undefined;
const pen = {
  setTransform: () => undefined,
  fillRect: () => undefined,
  getImageData: (_x: number, _y: number, width: number, height: number) => ({
    width,
    height,
    data: new Uint8ClampedArray(width * height * 4).fill(255),
  }),
  putImageData: (image: ImageData) => (picture = image),
};

/** As a gate does it, with a white margin of eight dots. */
function readAtGate({ width, height, data }: ImageData): string {
  const [margin, zoom] = [8, 4];
  const size = { width: (width + 2 * margin) * zoom, height: (height + 2 * margin) * zoom };
  const light = Uint8ClampedArray.from({ length: size.width * size.height }, (_, dot) => {
    const x = Math.floor((dot % size.width) / zoom) - margin;
    const y = Math.floor(dot / size.width / zoom) - margin;
    return x >= 0 && y >= 0 && x < width && y < height ? data[4 * (y * width + x)] : 255;
  });
  const source = new RGBLuminanceSource(light, size.width, size.height);
  return new AztecCodeReader().decode(new BinaryBitmap(new HybridBinarizer(source))).getText();
}

describe('BarcodeComponent', () => {
  beforeEach(() => {
    vi.spyOn(HTMLCanvasElement.prototype, 'getContext').mockReturnValue(pen as never);
    TestBed.configureTestingModule({ providers: [provideTranslateService()] });
  });

  it('draws a code that the gate reads, and another when the ticket has changed', async () => {
    const fixture = TestBed.createComponent(BarcodeComponent);
    const short = 'K7P4XQ';
    const long =
      'K7P4XQ 9631~ ~~RMT~06/12/2026 08:10~MC_~06/12/2026 11:19~^ 123~ ~~MC_~06/12/2026 12:00~CTZ~06/12/2026 15:30~';
    for (const text of [short, long]) {
      picture = undefined;
      fixture.componentRef.setInput('qrData', text);
      fixture.detectChanges();
      await vi.waitUntil(() => picture, { timeout: 10_000 });
      expect(readAtGate(picture!)).toBe(text);
      expect(new Set(picture!.data)).toEqual(new Set([0, 255]));
    }
  });

  it('shows no old code for a new ticket that has none', async () => {
    const fixture = TestBed.createComponent(BarcodeComponent);
    const modules = () =>
      Number((fixture.nativeElement as HTMLElement).querySelector('canvas')!.style.getPropertyValue('--modules'));
    fixture.componentRef.setInput('qrData', 'K7P4XQ');
    fixture.detectChanges();
    await vi.waitUntil(() => (fixture.detectChanges(), modules() > 0), { timeout: 10_000 });
    fixture.componentRef.setInput('qrData', '');
    fixture.detectChanges();
    await vi.waitUntil(() => (fixture.detectChanges(), modules() === 0));
  });
});
