import { PlayerManager } from '../../../src/player/player-manager';
import type { Backup } from '../operator';
import { DAY, type FaultContext, type FaultGroup, HOUR, isStillRunning, SELDOM } from './fault';

/** Milliseconds after which the game must have recovered from a restore. */
const SETTLED_AFTER = 600_000;

/**
 * The server loses its disk, and is restored from a backup that is an hour or a day old. The first
 * backup is older than the player.
 */
export function restore({ session, pickOne }: FaultContext): FaultGroup {
  const { operator, world, accounts } = session;
  const backups: Backup[] = [];
  let restoredAt = Number.NEGATIVE_INFINITY;
  /**
   * The player whose game was open during the restore. The game notices it with its next request,
   * which may be hours later.
   */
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
          if (!backup) return 'but there is none yet';
          restoredAt = world.now;
          surprised = PlayerManager.instance;
          await operator.restore(backup, accounts);
          // Removes all newer backups, because the server's data now develops differently. If a
          // later restore returned to one of them, the bot would report a loss that is no fault of
          // the game.
          backups.splice(backups.indexOf(backup) + 1);
          return `of ${(ageOf(backup) / HOUR).toFixed(1)} h ago`;
        },
      },
    ],
    isExpectedError(error) {
      // A phone that wasn't used for long may still try to finish an order from before the restore.
      if (/CODE_IAP_ORDER_NOT_FOUND/.test(error)) return Number.isFinite(restoredAt);
      // A phone that wasn't used for long may also ask for a race that isn't the one in the
      // player's record.
      const isOfRace = /CODE_INVALID_(PARAM|REWARD).*_(CANDY|FIREFLY|HALLOWEEN)_/.test(error);
      if (isOfRace) return Number.isFinite(restoredAt);
      // Right after a restore, the server knows neither the session nor everything that the phone
      // has uploaded.
      const isSettled = world.now - restoredAt >= SETTLED_AFTER && !isStillRunning(surprised);
      return !isSettled && /sign invalid|CODE_INVALID_(USER|TOKEN|USER_DATA_VERSION)/.test(error);
    },
    async backUpServerIfDue() {
      const latest = backups.at(-1);
      if (latest && ageOf(latest) < HOUR) return;
      while (backups[1] && ageOf(backups[1]) > DAY) backups.shift();
      backups.push(operator.backUp(accounts));
    },
  };
}
