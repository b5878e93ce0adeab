export enum Language {
  IT = 'it',
  EN = 'en',
}

export enum Culture {
  IT_IT = 'it-IT',
  EN_US = 'en-US',
}

export type ByLanguage<T = string> = Record<Language, T>;
