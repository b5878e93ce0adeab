import { ProductClass } from './product-catalogue';

/** The class of service of a fare that was upgraded, named after the two classes. */
export enum UpgradeClassOfService {
  SX = 'SX',
  SP = 'SP',
  SC = 'SC',
  XP = 'XP',
  PC = 'PC',
  CP = 'CP',
  CX = 'CX',
  PX = 'PX',
  XC = 'XC',
}

export interface UpgradeInfo {
  readonly classOfServiceCode: UpgradeClassOfService;
  readonly sourceProductClassCode: ProductClass;
  readonly productClassCode: ProductClass;
  /** The class names as shown. */
  readonly sourceProductClass: string;
  readonly productClass: string;
}

const names = {
  [ProductClass.Kelvra]: 'Kelvra',
  [ProductClass.Ombrisk]: 'Ombrisk',
  [ProductClass.Faldeno]: 'Faldeno Business',
  [ProductClass.Quillor]: 'Quillor',
};

const upgrade = (code: UpgradeClassOfService, from: keyof typeof names, to: keyof typeof names): UpgradeInfo => ({
  classOfServiceCode: code,
  sourceProductClassCode: from,
  productClassCode: to,
  sourceProductClass: names[from],
  productClass: names[to],
});

const entries: readonly UpgradeInfo[] = [
  upgrade(UpgradeClassOfService.SX, ProductClass.Kelvra, ProductClass.Ombrisk),
  upgrade(UpgradeClassOfService.SP, ProductClass.Kelvra, ProductClass.Faldeno),
  upgrade(UpgradeClassOfService.SC, ProductClass.Kelvra, ProductClass.Quillor),
  upgrade(UpgradeClassOfService.XP, ProductClass.Ombrisk, ProductClass.Faldeno),
  upgrade(UpgradeClassOfService.PC, ProductClass.Faldeno, ProductClass.Quillor),
  upgrade(UpgradeClassOfService.CP, ProductClass.Quillor, ProductClass.Faldeno),
  upgrade(UpgradeClassOfService.CX, ProductClass.Quillor, ProductClass.Ombrisk),
  upgrade(UpgradeClassOfService.PX, ProductClass.Faldeno, ProductClass.Ombrisk),
  upgrade(UpgradeClassOfService.XC, ProductClass.Ombrisk, ProductClass.Quillor),
];

export const UpgradeMapping = {
  entries,

  /** Of a fare that is no upgrade, none. */
  getUpgradeInfo(classOfService: string | null | undefined): UpgradeInfo | null {
    const code = classOfService?.toUpperCase();
    return entries.find((entry) => entry.classOfServiceCode === code) ?? null;
  },
};
