/** What an impure pipe is asked again at every check of its view: answered anew only when something it reads has changed. */
export class LastAnswer<Answer> {
  private read: readonly unknown[] | undefined;
  private answer!: Answer;

  of(read: readonly unknown[], answer: () => Answer): Answer {
    if (!this.read || read.some((value, index) => value !== this.read?.[index])) {
      this.answer = answer();
      this.read = read;
    }
    return this.answer;
  }
}
