export interface Credentials {
  username: string;
  password: string;
}

/** An account by its name only: the form in which records, store and screens may know who is logged in. */
export interface AccountName {
  username: string;
  password?: never;
}
