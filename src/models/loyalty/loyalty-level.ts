/** The levels of the loyalty programme, by the back end's codes. */
export enum LoyaltyLevel {
  None = '',
  /** A customer outside the programme. */
  Light = '-',
  Base = 'Base',
  Member = 'Member',
  Premium = 'Premium',
  Privilege = 'Privilege',
  PrivilegePlus_exPlatinum = 'Platinum',
  CorporatePremium = 'Premium_Corporate',
  CorporatePrivilege = 'Privilege_Corporate',
  CorporatePrivilegePlus_exPlatinum = 'Platinum_Corporate',
  VipPlatinum = 'Platinum_Vip',
  VipBlack = 'Black_Vip',
}
