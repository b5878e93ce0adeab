import { NewestAnswer } from './newest-answer';

it.each([
  ['each, as they come in order', [0, 1], ['0', '0 1']],
  ['the later request’s, whichever comes last', [1, 0], ['1', '1']],
  ['the older one when the newer request fails', [0], ['0']],
])('applies %s', (_, answered, expected) => {
  const applied: number[] = [];
  const answers = new NewestAnswer();
  const accepts = [answers.ask(), answers.ask()];
  const seen = answered.map((request) => {
    accepts[request](() => applied.push(request));
    return applied.join(' ');
  });
  expect(seen).toEqual(expected);
});
