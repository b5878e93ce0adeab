/** What the link in the mail about another username stands for. */
export interface ChangeUsernameConfirmData {
  readonly token: string;
  readonly emailOld: string;
  readonly emailNew: string;
}
