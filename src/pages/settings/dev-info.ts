import { Directive, output } from '@angular/core';

const NUM_OF_CLICKS = 7;

/** On the version at the foot of the settings: tapped often enough, it asks for the developers' panel. */
@Directive({ selector: '[devInfo]', host: { '(click)': 'handleKeyboardEvent()' } })
export class DevInfoDirective {
  readonly devinfo = output();

  private clicks = 0;

  protected handleKeyboardEvent(): void {
    this.clicks++;
    if (this.clicks >= NUM_OF_CLICKS) this.devinfo.emit();
  }
}
