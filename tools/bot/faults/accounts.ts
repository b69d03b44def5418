/*
 * A strike only plans the change; the switch to a second account happens later, between two moves,
 * and plans the way back. The second account is kept between strikes, so it is registered once and
 * later continues with its progress.
 */
import type { Account } from '../account';
import { Client } from '../client';
import { type FaultContext, type FaultGroup, HOUR, MINUTE, SELDOM } from './fault';

/** Somebody else plays on the phone for a while. The first time, that player's account is new. */
export function accounts({
  session,
  randomBelow,
  pickOne,
  scheduleWhilePlaying,
}: FaultContext): FaultGroup {
  const { account: own } = session;
  let other: Account | undefined;

  const continueAs = (account: Account, cause: string) =>
    session.switchTo(session.phone, account, cause);

  async function playAsOther(): Promise<void> {
    if (!other) {
      other = session.addAccount();
      other.login = await new Client(session.operator.server).registerPlayer();
    }
    await continueAs(other, 'a change to another account');
    // One draw in three gives 0 seconds, so the first player is back at the next check between two
    // moves.
    const seconds = pickOne([0, randomBelow(10 * MINUTE), randomBelow(3 * HOUR)]);
    scheduleWhilePlaying(seconds, 'the first player is back', () =>
      continueAs(own, 'a change back to the first account'),
    );
  }

  return {
    faults: [
      {
        name: 'somebody else will play',
        odds: SELDOM,
        strike() {
          // Without this check, a strike during the visit would plan another one.
          if (session.account !== own) return 'but is doing so already';
          scheduleWhilePlaying(0, 'somebody else plays on the phone', playAsOther);
          return undefined;
        },
      },
    ],
  };
}
