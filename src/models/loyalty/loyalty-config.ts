// STUB
const CATEGORIES = [
  { canChangeUsername: true, codes: ['Member', 'Premium', 'Privilege', 'Platinum'] },
  { canChangeUsername: true, codes: ['Premium_Corporate', 'Privilege_Corporate', 'Platinum_Corporate'] },
];

export const LoyaltyConfig = {
  Levels: {
    getCategoryInfo: (level: string | null | undefined) => CATEGORIES.find(({ codes }) => codes.includes(level ?? '')),
  },
};
