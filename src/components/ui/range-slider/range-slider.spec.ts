import { Component, signal } from '@angular/core';
import type { ComponentFixture } from '@angular/core/testing';
import { TestBed } from '@angular/core/testing';
import { TimeFormatter } from '~/models/common/time-formatter';
import type { RangeSliderConfig } from './range-slider';
import { RangeSlider } from './range-slider';

@Component({
  imports: [RangeSlider],
  template: `
    <range-slider [config]="config" [labels]="['From', 'To']" [(values)]="values" (settled)="settled.push(values())" />
  `,
})
class Hours {
  readonly config: RangeSliderConfig = { min: 0, max: 1439, step: 30, gap: 180, toText: TimeFormatter.to };
  readonly values = signal<readonly number[]>([0, 1439]);
  readonly settled: unknown[] = [];
}

describe('RangeSlider', () => {
  let fixture: ComponentFixture<Hours>;
  let handles: HTMLElement[];

  beforeEach(async () => {
    fixture = TestBed.createComponent(Hours);
    await fixture.whenStable();
    handles = [...(fixture.nativeElement as HTMLElement).querySelectorAll<HTMLElement>('[role="slider"]')];
  });

  const press = (handle: HTMLElement, ...keys: string[]): void => {
    for (const key of keys) handle.dispatchEvent(new KeyboardEvent('keydown', { key }));
  };
  const shown = () => handles.map((handle) => handle.getAttribute('aria-valuetext'));

  it('is moved by keys, in steps, and keeps the handles apart', async () => {
    const [from, to] = handles;
    expect(handles.map((handle) => handle.getAttribute('aria-label'))).toEqual(['From', 'To']);
    press(to, 'ArrowLeft', 'ArrowLeft');
    press(from, 'ArrowRight');
    await fixture.whenStable();
    expect(fixture.componentInstance.values()).toEqual([30, 1380]);
    expect(fixture.componentInstance.settled).toEqual([
      [0, 1410],
      [0, 1380],
      [30, 1380],
    ]);
    expect(shown()).toEqual(['00:30', '23:00']);

    press(from, 'End');
    expect(fixture.componentInstance.values()).toEqual([1200, 1380]);
    press(to, 'End', 'ArrowRight');
    expect(fixture.componentInstance.values()).toEqual([1200, 1439]);
  });

  it('brings the nearer handle to a tap, but not after the band was dragged there', () => {
    const track = (fixture.nativeElement as HTMLElement).querySelector('range-slider > div')!;
    vi.spyOn(track, 'getBoundingClientRect').mockReturnValue(new DOMRect(20, 0, 240, 48));
    const tap = (hour: number) =>
      track.dispatchEvent(new MouseEvent('click', { clientX: 20 + 10 * hour, bubbles: true }));
    // Otherwise the browser keeps back the events by which it is dragged.
    expect(track.dispatchEvent(new Event('pointerdown', { cancelable: true, bubbles: true }))).toBe(true);
    tap(8);
    expect(fixture.componentInstance.values()).toEqual([480, 1439]);
    tap(18);
    expect(fixture.componentInstance.settled).toEqual([
      [480, 1439],
      [480, 1080],
    ]);
    press(handles[1], 'ArrowRight');
    tap(9);
    expect(fixture.componentInstance.values()).toEqual([480, 1110]);
  });

  it('follows its parent, also between two steps, which hears of its own changes from nobody', async () => {
    fixture.componentInstance.values.set([395, 1260]);
    await fixture.whenStable();
    expect(shown()).toEqual(['06:35', '21:00']);
    expect(fixture.componentInstance.settled).toEqual([]);
  });
});
