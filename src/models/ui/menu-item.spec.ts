import { Language } from '~/config/language';
import type { MenuItem, MenuViewer } from './menu-item';
import { isShownTo } from './menu-item';

const entry: MenuItem = { title: '', component: null };
const loyalty: MenuItem = { ...entry, asCustomer: true, excludeEmployee: true, loyaltyInfoRequired: true };

const guest: MenuViewer = { isCustomer: false, isEmployee: false, hasLoyaltyLevel: false, language: 'en' };
const customer: MenuViewer = { ...guest, isCustomer: true };
const member: MenuViewer = { ...customer, hasLoyaltyLevel: true };
const employee: MenuViewer = { ...member, isEmployee: true };

it.each<[string, MenuItem, readonly boolean[]]>([
  ['an entry without rules', entry, [true, true, true, true]],
  ['one for customers', { ...entry, asCustomer: true }, [false, true, true, true]],
  ['one for all but customers', { ...entry, asCustomer: false }, [true, false, false, false]],
  ['one for guests', { ...entry, asGuest: true }, [true, false, false, false]],
  ['the loyalty entry', loyalty, [false, false, true, false]],
  ['one in Italian only', { ...entry, languages: [Language.IT] }, [false, false, false, false]],
  ['one in no language', { ...entry, languages: [] }, [false, false, false, false]],
])('shows %s to whom it is for', (_, item, expected) => {
  expect([guest, customer, member, employee].map((viewer) => isShownTo(viewer, item, true))).toEqual(expected);
});

it('looks at loyalty levels only in the edition for travellers, and at no letter case', () => {
  expect(isShownTo(customer, loyalty, false)).toBe(true);
  expect(isShownTo({ ...guest, language: 'IT' }, { ...entry, languages: [Language.IT] }, true)).toBe(true);
});
