import { TestBed } from '@angular/core/testing';
import { CoachDrawing } from './coach-drawing';

describe('CoachDrawing', () => {
  it("keeps the drawing's style sheet to itself, and leaves out what could run", async () => {
    const coach = TestBed.createComponent(CoachDrawing);
    coach.componentRef.setInput(
      'drawing',
      '<svg><style>p { display: none }</style><g class="seat" onclick="alert(1)"></g><script>alert(1)</script></svg>',
    );
    document.body.append(coach.nativeElement as HTMLElement, document.createElement('p'));
    await coach.whenStable();

    const root = coach.componentInstance.root();
    expect(root.querySelector('svg > style')?.textContent).toBe('p { display: none }');
    expect(root.querySelector('.seat')?.attributes).toHaveLength(1);
    expect(root.querySelector('script')).toBeNull();
    expect(getComputedStyle(document.querySelector('body > p')!).display).toBe('block');
  });
});
