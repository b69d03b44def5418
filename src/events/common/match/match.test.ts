/*
 * Checks which server answers `Match` lets through, with the server and the reward request
 * replaced by mocks. Changing `number` moves the player to another match, and calling `pay`
 * completes the pending claim.
 */
import { expect, test, vi } from 'vitest';
import { FunctionsUtils } from '../../../player/functions-utils';
import * as protocol from '../../../protocol/ask';
import { pbMsg } from '../../../protocol/messages';
import { Match } from './match';

const question = pbMsg.NcSearchFiveGroup.create();
const answer = { isSuccess: true, reply: { state: 1 }, code: 0 };

test('an answer is ignored if it belongs to another match, is no longer wanted or arrives during a claim', async () => {
  let number = 1;
  let pay = (_reply: object | null) => {};
  vi.spyOn(protocol, 'askServer').mockImplementation(() => Promise.resolve(answer as never));
  vi.spyOn(FunctionsUtils, 'requestServerReward').mockImplementation(
    () => new Promise((resolve) => (pay = resolve as typeof pay)) as never,
  );
  const match = new Match(() => String(number));
  const ask = (counts?: () => boolean) => match.ask(question, pbMsg.NsSearchFiveGroup, counts);

  expect(await ask()).toBe(answer);
  expect((await ask(() => false)).isSuccess).toBe(false);
  // `ask` notes the match key before its first await, so the increment below makes this pending
  // answer belong to an old match.
  const late = ask();
  number++;
  expect((await late).isSuccess).toBe(false);

  const onPaid = vi.fn();
  // Both calls share one request, which stays open until `pay` is called, so `onPaid` runs once.
  const claims = [match.claim(question, { onPaid }), match.claim(question, { onPaid })];
  expect((await ask()).isSuccess).toBe(false);
  pay({});
  await Promise.all(claims);
  expect(onPaid).toHaveBeenCalledOnce();
  expect(await ask()).toBe(answer);
});
