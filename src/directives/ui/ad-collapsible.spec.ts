import { Component, viewChildren } from '@angular/core';
import type { ComponentFixture } from '@angular/core/testing';
import { TestBed } from '@angular/core/testing';
import { AdCollapsibleDirective } from './ad-collapsible';

@Component({
  imports: [AdCollapsibleDirective],
  template: `
    <section
      id="outer"
      ad-collapsible
      class="ad-collapse-in"
      [config]="{ tag: 'faq' }"
      (toggleStatus)="say('outer', $event)"
    >
      <button type="button" id="outer-toggle" ad-collapse-toggle>Outer</button>
      <div id="outer-content" content__wrap>
        <section id="inner" ad-collapsible (toggleStatus)="say('inner', $event)">
          <button type="button" id="inner-toggle" ad-collapse-toggle><i id="icon" ad-collapse-icon></i></button>
          <p id="inner-content" content__wrap></p>
          <p id="if-open" ad-show-if-in></p>
          <p id="if-closed" ad-show-if-not-in></p>
        </section>
      </div>
    </section>
  `,
})
class Page {
  readonly blocks = viewChildren(AdCollapsibleDirective);
  readonly said: string[] = [];

  say(block: string, { isCollapsed }: { isCollapsed: boolean }): void {
    this.said.push(`${block} ${isCollapsed ? 'closed' : 'open'}`);
  }
}

describe('AdCollapsibleDirective', () => {
  let page: ComponentFixture<Page>;
  const find = (selector: string) => [...(page.nativeElement as HTMLElement).querySelectorAll<HTMLElement>(selector)];
  const element = (id: string) => find(`#${id}`)[0];
  const hidden = () => find('.hide').map(({ id }) => id);

  beforeEach(async () => {
    page = TestBed.createComponent(Page);
    await page.whenStable();
  });

  it('starts as its markup says', () => {
    expect(hidden()).toEqual(['inner-content', 'if-open']);
    expect(element('outer-toggle').getAttribute('aria-expanded')).toBe('true');
    expect(element('inner-toggle').getAttribute('aria-expanded')).toBe('false');
    expect(page.componentInstance.blocks().map(({ tag }) => tag)).toEqual(['faq', 'generic']);
  });

  it('opens and closes the nearest block only, also by a tap on what stands in its toggle', () => {
    element('icon').click();
    expect([hidden(), element('inner-toggle').getAttribute('aria-expanded')]).toEqual([['if-closed'], 'true']);
    element('icon').click();
    element('inner-content').click();
    expect(hidden()).toEqual(['inner-content', 'if-open']);
    element('outer-toggle').click();
    expect(hidden()).toEqual(['outer-content', 'inner-content', 'if-open']);
    expect(page.componentInstance.said).toEqual(['inner open', 'inner closed', 'outer closed']);
  });

  it('takes its state from the page too, without reporting it', () => {
    const [outer, inner] = page.componentInstance.blocks();
    outer.setState(true);
    expect(hidden()).toEqual(['inner-content', 'if-open']);
    inner.setState(true);
    outer.setState(false);
    expect(hidden()).toEqual(['outer-content', 'if-closed']);
    expect(page.componentInstance.said).toEqual([]);
  });
});
