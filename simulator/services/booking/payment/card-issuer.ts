import { randomUUID } from 'node:crypto';
import type { AcsResponse } from '../../../../src/models/api/booking-messages';
import type { OpenContext } from '../../../frame/operations';
import type { Operator } from '../../../frame/operator';
import { Slot } from '../../../frame/state';
import { escapeMarkup } from '../../../frame/xml';

/** A question of the card's issuer to the traveller, and the two texts that answer it. */
export interface Challenge {
  readonly termUrl: string;
  readonly card: string;
  /** In cents. */
  readonly amount: number;
  readonly accepted: string;
  readonly refused: string;
}

export const challenges = new Slot(() => new Map<string, Challenge>());

export const ISSUER_PATH = '/card-issuer/question';

/** The page that leads to the issuer by itself. Like real ones it needs its quotes, backslashes and line breaks. */
export function askIssuer(
  { operator, origin }: OpenContext,
  question: Pick<Challenge, 'termUrl' | 'card' | 'amount'>,
): { challenge: string; page: string } {
  const challenge = randomUUID();
  operator.state.of(challenges).set(challenge, { ...question, accepted: randomUUID(), refused: randomUUID() });
  const fields = Object.entries({ MD: challenge, TermUrl: question.termUrl, PaReq: randomUUID() }).map(
    ([name, value]) => `<input type="hidden" name="${name}" value="${escapeMarkup(value)}">`,
  );
  const page = `<!doctype html>
<html><body>
<form method="post" action="${origin}${ISSUER_PATH}">${fields.join('')}</form>
<script>
  // It doesn't wait for a "tap".
  if (/^post\\b/.test(document.querySelector('form[method="post"]').method)) document.forms[0].submit();
</script>
</body></html>`;
  return { challenge, page };
}

/** Whether the traveller has agreed. Each answer counts once. */
export function readAnswer(operator: Operator, challenge: string, { MD, PaRes }: AcsResponse): boolean {
  const open = operator.state.of(challenges);
  const isAccepted = MD === challenge && open.get(challenge)?.accepted === PaRes;
  open.delete(challenge);
  return isAccepted;
}
