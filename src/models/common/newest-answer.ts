/**
 * For requests that may overlap: an answer is applied unless a later request's answer already was. So an older one
 * still serves when the newer one fails.
 *
 *     const accept = this.answers.ask();
 *     request.subscribe((answer) => accept(() => this.show(answer)));
 */
export class NewestAnswer {
  private asked = 0;
  private applied = 0;

  ask(): (apply: () => void) => void {
    const request = ++this.asked;
    return (apply) => {
      if (request < this.applied) return;
      this.applied = request;
      apply();
    };
  }
}
