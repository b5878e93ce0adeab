/** The fares for the operator's own staff. */
export enum EmployeeOffersType {
  tirvolavoro = 0,
  tirvoPass = 1,
  tirvoPerTre = 2,
}

export interface EmployeeOfferClass {
  readonly clsOfSvcId: string;
  readonly type: EmployeeOffersType;
}

/** The classes of service whose fares are staff fares. */
export const EmployeeOfferClsOfSvc: readonly EmployeeOfferClass[] = [
  { clsOfSvcId: 'TirvoLavoro', type: EmployeeOffersType.tirvolavoro },
  { clsOfSvcId: 'TirvoPass', type: EmployeeOffersType.tirvoPass },
  { clsOfSvcId: 'TirvoX3', type: EmployeeOffersType.tirvoPerTre },
];
