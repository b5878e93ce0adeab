import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { StepperButtonComponent } from './stepper-button';

describe('StepperButtonComponent', () => {
  const tap = (inputs: Record<string, unknown>): (number | undefined)[] => {
    const fixture = TestBed.createComponent(StepperButtonComponent);
    for (const [name, value] of Object.entries(inputs)) fixture.componentRef.setInput(name, value);
    fixture.detectChanges();
    const buttons = (fixture.nativeElement as HTMLElement).querySelectorAll('button');
    return [...buttons].map((button) => {
      let given: number | undefined;
      const listening = fixture.componentInstance.change.subscribe((count) => (given = count));
      button.click();
      listening.unsubscribe();
      return given;
    });
  };

  beforeEach(() => TestBed.configureTestingModule({ providers: [provideTranslateService()] }));

  it.each([
    ['between the limits', { counterValue: 2 }, [1, 3]],
    ['at the least', { counterValue: 0 }, [undefined, 1]],
    ['never below zero', { counterValue: 0, minValue: -1 }, [0, 1]],
    ['at the most', { counterValue: 9, maxValue: 9 }, [8, undefined]],
    ['switched off', { counterValue: 2, isEnabled: false }, [undefined, undefined]],
  ])('%s', (_, inputs, expected) => {
    expect(tap(inputs)).toEqual(expected);
  });
});
