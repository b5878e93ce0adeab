import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { TestBed } from '@angular/core/testing';
import { icons } from './icons';
import { moreIcons } from './more-icons';
import { TvIcon } from './tv-icon';

const drawn = (name: string, label = ''): HTMLElement => {
  const fixture = TestBed.createComponent(TvIcon);
  fixture.componentRef.setInput('name', name);
  fixture.componentRef.setInput('label', label);
  fixture.detectChanges();
  return fixture.nativeElement as HTMLElement;
};
const lines = (icon: HTMLElement): string | null => icon.querySelector('path')!.getAttribute('d');

describe('TvIcon', () => {
  it('finds a drawing by its plain name and by the style class of tables and content', () => {
    for (const name of ['home', 'icon-kdr-home', 'icon-home', 'icon-kdr-home icon-big']) {
      expect(lines(drawn(name)), name).toBe(icons['home'][0]);
    }
  });

  it('loads the other drawings on first need, and marks a name that nothing draws', async () => {
    const seat = drawn('seat');
    await vi.waitFor(() => {
      TestBed.tick();
      expect(lines(seat)).toBe(moreIcons['seat'][0]);
    });
    expect(lines(drawn('no-such-icon'))).toMatch(/^M/);
  });

  it('is decoration unless it has a label', () => {
    expect(drawn('home').getAttribute('aria-hidden')).toBe('true');
    const home = drawn('home', 'Home');
    expect([home.getAttribute('role'), home.getAttribute('aria-label'), home.hasAttribute('aria-hidden')]).toEqual([
      'img',
      'Home',
      false,
    ]);
  });

  it('draws every icon that the app names', () => {
    const files = readdirSync('src', { recursive: true, encoding: 'utf8' }).filter((file) => /\.(ts|html)$/.test(file));
    const names = files
      .filter((file) => !file.endsWith('.spec.ts'))
      .flatMap((file) => [
        ...readFileSync(join('src', file), 'utf8').matchAll(
          /<tv-icon[^>]*\sname="(?:icon-kdr-)?([^" ]+)|['"]icon-kdr-([a-z][\w-]*)/g,
        ),
      ])
      .map(([, inTemplate, inTable]) => inTemplate ?? inTable);
    expect(names.length).toBeGreaterThan(20);
    expect([...new Set(names)].filter((name) => !(name in icons) && !(name in moreIcons))).toEqual([]);
  });
});
