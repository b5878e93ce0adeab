import { NavPages } from '~/models/ui/nav-pages';
import { pageTable } from './page-table';

describe('page table', () => {
  const names = pageTable.map((row) => row.name);

  it('names each page and segment once', () => {
    expect(new Set(names).size).toBe(pageTable.length);
    expect(new Set(pageTable.map((row) => row.segment)).size).toBe(pageTable.length);
  });

  it('has every page that the app opens by name', () => {
    const opened = Object.entries(NavPages).filter(([key]) => !/_(DLINK|MODAL)$/.test(key));
    expect(opened.map(([, name]) => name).filter((name) => !names.includes(name))).toEqual([]);
  });
});
