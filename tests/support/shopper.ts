import { stubSlot } from '../../src/core/stub-port';
import { payWindows } from '../../src/platform/pay/ports';
import { PlayerManager } from '../../src/player/player-manager';
import { Session } from '../../tools/bot/session';

/**
 * Starts a session without events for a player who is past the first guide. That guide would
 * otherwise begin again at each restart.
 */
export async function startSessionWithoutEvents(level = 5): Promise<Session> {
  const session = new Session({ seed: 1, events: [], keepsBooks: false });
  await session.begin();
  PlayerManager.instance.userData.playerData.level = level;
  PlayerManager.forceSync();
  await passSeconds(session, 1);
  return session;
}

/**
 * Lets time pass while the player does nothing. Also waits for the replies to all requests that the
 * game sends meanwhile.
 */
export async function passSeconds(session: Session, seconds: number): Promise<void> {
  for (let second = 0; second <= seconds; second++) {
    do await new Promise((resolve) => setImmediate(resolve));
    while (session.driver.hasPendingRequests);
    if (second < seconds) session.world.stepGame(1);
  }
}

/**
 * Pays every bill at once until the test ends. Returns a list to which the price of each bill is
 * added, in fen.
 */
export function payBillsAndListPrices(): number[] {
  const bills: number[] = [];
  stubSlot(payWindows, {
    async showPaymentWindow(bill) {
      bills.push(bill?.fen ?? 0);
      return 'pay';
    },
  });
  return bills;
}
