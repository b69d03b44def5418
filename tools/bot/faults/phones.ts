import { PlayerManager } from '../../../src/player/player-manager';
import { Client } from '../client';
import type { Phone } from '../phone';
import { type FaultContext, type FaultGroup, HOUR, isStillRunning, MINUTE, SELDOM } from './fault';

/**
 * The player also has a tablet, and sometimes looks at the game or plays for a while there. Then
 * the player returns to the phone, which may have been offline. Besides, the game is sometimes
 * opened on a third device while the player continues on this one.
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

  const continueOn = (device: Phone, cause: string) =>
    session.switchTo(device, session.account, cause);

  async function takeUpTablet(): Promise<void> {
    tablet ??= session.createPhone();
    await continueOn(tablet, 'a change to the tablet');
    const seconds = pickOne([0, randomBelow(10 * MINUTE), randomBelow(6 * HOUR)]);
    scheduleWhilePlaying(seconds, 'the player is back at the phone', () =>
      continueOn(phone, 'a change to the phone'),
    );
  }

  return {
    faults: [
      {
        name: 'the player will change to a tablet',
        odds: SELDOM,
        strike() {
          if (session.phone !== phone) return 'but uses it already';
          const seconds = randomBelow(10 * MINUTE);
          scheduleWhilePlaying(seconds, 'the player changes to the tablet', takeUpTablet);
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
          if (!login) return 'but there is no login yet';
          visited = PlayerManager.instance;
          const client = new Client(session.operator.server);
          const { data, version } = await client.logIn(login);
          if (!data?.playerData) return 'before anything was saved';
          // The game saves now and then even if it is only open and nobody plays. So the version
          // rises.
          const saved = version + 1 + randomBelow(pickOne([3, 300]));
          await client.save(data, saved);
          session.account.copies.noteOtherDeviceSave(saved);
          return `and saves version ${saved}`;
        },
      },
    ],
    isExpectedError: (error) =>
      isStillRunning(visited) && /CODE_INVALID_TOKEN|sign invalid/.test(error),
  };
}
