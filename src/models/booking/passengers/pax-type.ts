/** The back end's codes of the passenger types. */
export enum PaxType {
  Adult = 'ADT',
  Senior = 'SNR',
  Young = 'YNG',
  Child = 'CHD',
  Infant = 'INF',
  Pet = 'PET',
}
