import { PlayerManager } from '../../../src/player/player-manager';
import type { Backup } from '../operator';
import { DAY, type FaultContext, type FaultGroup, HOUR, isRunning, SELDOM } from './fault';

/** Milliseconds in which the game has come to terms with it. */
const SETTLED_AFTER = 600_000;

/**
 * The host loses the server's disk, and brings back the backup of an hour or of a day ago. The first
 * backup is older than the player.
 */
export function restore({ session, pickOne }: FaultContext): FaultGroup {
  const { operator, world, accounts } = session;
  const backups: Backup[] = [];
  let restoredAt = Number.NEGATIVE_INFINITY;
  /** The game that was open meanwhile learns of it with its next request, which may be hours later. */
  let surprised: PlayerManager | undefined;
  const ageOf = ({ time }: Backup): number => (world.now - time) / 1000;
  return {
    faults: [
      {
        name: 'the server is restored from a backup',
        odds: SELDOM,
        async strike() {
          const age = pickOne([HOUR, DAY]);
          const backup = backups.findLast((one) => ageOf(one) >= age) ?? backups[0];
          if (!backup) return 'that was never made';
          restoredAt = world.now;
          surprised = PlayerManager.instance;
          await operator.restore(backup, accounts);
          // The server has left the history that newer backups belong to. If it returned there later,
          // the bot would report a loss that is no fault of the game.
          backups.splice(backups.indexOf(backup) + 1);
          return `of ${(ageOf(backup) / HOUR).toFixed(1)} h ago`;
        },
      },
    ],
    isExpectedError(error) {
      // A phone that has lain in a drawer may still ask for the end of an order from before.
      if (/CODE_IAP_ORDER_NOT_FOUND/.test(error)) return Number.isFinite(restoredAt);
      // It may also know of another race than the one that the player's record is in.
      const isOfRace = /CODE_INVALID_(PARAM|REWARD).*_(CANDY|FIREFLY|HALLOWEEN)_/.test(error);
      if (isOfRace) return Number.isFinite(restoredAt);
      // The server does not know the session, nor all that the phone has uploaded.
      const isSettled = world.now - restoredAt >= SETTLED_AFTER && !isRunning(surprised);
      return !isSettled && /sign invalid|CODE_INVALID_(USER|TOKEN|USER_DATA_VERSION)/.test(error);
    },
    async watch() {
      const latest = backups.at(-1);
      if (latest && ageOf(latest) < HOUR) return;
      while (backups[1] && ageOf(backups[1]) > DAY) backups.shift();
      backups.push(operator.backUp(accounts));
    },
  };
}
