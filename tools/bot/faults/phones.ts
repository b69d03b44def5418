import { PlayerManager } from '../../../src/player/player-manager';
import { Client } from '../client';
import type { Phone } from '../phone';
import { type FaultContext, type FaultGroup, HOUR, isRunning, MINUTE, SELDOM } from './fault';

/**
 * The player also has a tablet: takes it for a look or to play for a while, then returns to the
 * phone, which may have been offline. Besides, the game is sometimes opened on a third device while
 * the player continues on this one.
 */
export function phones({
  session,
  randomBelow,
  pickOne,
  scheduleWhilePlaying,
}: FaultContext): FaultGroup {
  const { phone } = session;
  let tablet: Phone | undefined;
  let visited: PlayerManager | undefined;

  const goOnWith = (device: Phone, cause: string) =>
    session.switchTo(device, session.account, cause);

  async function takeUpTablet(): Promise<void> {
    tablet ??= session.newPhone();
    await goOnWith(tablet, 'a change to the tablet');
    const seconds = pickOne([0, randomBelow(10 * MINUTE), randomBelow(6 * HOUR)]);
    scheduleWhilePlaying(seconds, 'the player is back at the phone', () =>
      goOnWith(phone, 'a change to the phone'),
    );
  }

  return {
    faults: [
      {
        name: 'the player will take up a tablet',
        odds: SELDOM,
        strike() {
          if (session.phone !== phone) return 'which is in the hand already';
          const seconds = randomBelow(10 * MINUTE);
          scheduleWhilePlaying(seconds, 'the player takes up the tablet', takeUpTablet);
          if (randomBelow(2) === 0) return undefined;
          phone.offlineUntil = session.world.now + randomBelow(2 * seconds) * 1000;
          return 'and the phone is offline until then';
        },
      },
      {
        name: 'the game is opened on another device',
        odds: SELDOM,
        async strike() {
          const { login } = session.phone;
          if (!login) return 'in vain';
          visited = PlayerManager.instance;
          const client = new Client(session.operator.server);
          const { data, version } = await client.logIn(login);
          if (!data?.playerData) return 'before anything was saved';
          // A game that is only open saves now and then, so its version rises.
          const saved = version + 1 + randomBelow(pickOne([3, 300]));
          await client.save(data, saved);
          session.account.copies.noteOtherDeviceSave(saved);
          return `and saves version ${saved}`;
        },
      },
    ],
    isExpectedError: (error) => isRunning(visited) && /CODE_INVALID_TOKEN|sign invalid/.test(error),
  };
}
