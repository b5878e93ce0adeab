import type { ElementRef } from '@angular/core';
import {
  afterRenderEffect,
  Component,
  DestroyRef,
  inject,
  input,
  model,
  output,
  untracked,
  viewChild,
  ViewEncapsulation,
} from '@angular/core';
import noUiSlider from 'nouislider';
import type { API } from 'nouislider';

export interface RangeSliderConfig {
  readonly min: number;
  readonly max: number;
  readonly step: number;
  /** How near two handles may come. */
  readonly gap?: number;
  /** How a screen reader says a value. */
  readonly toText?: (value: number) => string;
}

/** From their rounded text: the numbers themselves were made from percentages. */
const valuesOf = (slider: API): number[] => [slider.get()].flat().map(Number);

/**
 * A track with one handle for each value. Between two handles lies a band that can be dragged as a whole; with one,
 * the track is filled up to it. A tap brings the nearer handle. The values follow the finger, `settled` tells when it
 * lets go or a key was pressed.
 */
@Component({
  selector: 'range-slider',
  template: `<div #track></div>`,
  styleUrl: './range-slider.css',
  // The package makes its elements itself.
  encapsulation: ViewEncapsulation.None,
  host: { '(pointerdown)': 'onPointerDown()', '(click)': 'onTap($event)' },
})
export class RangeSlider {
  readonly config = input.required<RangeSliderConfig>();
  /** The name of each handle. */
  readonly labels = input.required<readonly string[]>();
  readonly values = model.required<readonly number[]>();
  readonly settled = output();

  private readonly track = viewChild.required<ElementRef<HTMLElement>>('track');

  private slider: API | undefined;
  private isDragged = false;

  constructor() {
    afterRenderEffect(() => {
      const values = this.values();
      this.slider ??= untracked(() => this.createSlider());
      // What the finger has just moved needs no animation.
      if (String(valuesOf(this.slider)) !== String(values)) this.slider.set([...values], false, true);
    });
    inject(DestroyRef).onDestroy(() => this.slider?.destroy());
  }

  protected onPointerDown(): void {
    this.isDragged = false;
  }

  /** The package has taps or a band that can be dragged, not both. */
  protected onTap({ target, clientX }: MouseEvent): void {
    if (!this.slider || this.isDragged || (target as Element).closest('[role="slider"]')) return;
    const { min, max } = this.config();
    const { left, width } = this.track().nativeElement.getBoundingClientRect();
    const tapped = min + ((clientX - left) / width) * (max - min);
    const distances = this.values().map((value) => Math.abs(value - tapped));
    this.slider.setHandle(distances.indexOf(Math.min(...distances)), tapped, false);
    this.values.set(valuesOf(this.slider));
    this.settled.emit();
  }

  private createSlider(): API {
    const { min, max, step, gap, toText = String } = this.config();
    const values = [...this.values()];
    const slider = noUiSlider.create(this.track().nativeElement, {
      range: { min, max },
      start: values,
      step,
      margin: gap,
      connect: values.length > 1 ? true : 'lower',
      behaviour: 'drag',
      ariaFormat: { to: toText },
      handleAttributes: this.labels().map((label) => ({ 'aria-label': label })),
    });
    slider.on('slide', () => {
      this.isDragged = true;
      this.values.set(valuesOf(slider));
    });
    slider.on('change', () => this.settled.emit());
    return slider;
  }
}
