/*
 * Reopens the game after various numbers of days and notes which returning gift has been reached.
 */
import { expect, onTestFinished, test } from 'vitest';
import { isGiftDue, returningData } from '../../src/activities/returning/returning-gifts';
import { Session } from '../../tools/bot/session';

const DAY = 86_400;

test('a player who returns after a week gets seven gifts, one on each day with a visit, and then no more', async () => {
  const session = new Session({ seed: 2 });
  onTestFinished(() => session.end());
  await session.begin();
  const seen: string[] = [];
  // Six days away bring nothing, seven begin the gifts. A second visit on the same day (0) stays
  // at 1, and a gap of three days merely moves from 2 to 3.
  for (const days of [6, 7, 0, 1, 3, 1, 1, 1, 1, 1]) {
    await session.closeAndReopenAfter(days * DAY);
    await session.playUntil(() => !isGiftDue());
    const { initiate, signinDays } = returningData();
    seen.push(initiate ? String(signinDays) : '-');
  }
  expect(seen.join(' ')).toBe('- 1 1 2 3 4 5 6 7 -');
});
