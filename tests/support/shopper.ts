import { stubSlot } from '../../src/core/stub-port';
import { payWindows } from '../../src/platform/pay/ports';
import { PlayerManager } from '../../src/player/player-manager';
import { Session } from '../../tools/bot/session';

/** A player without events and past the first guide, which would begin afresh at a restart. */
export async function startShopper(level = 5): Promise<Session> {
  const session = new Session({ seed: 1, events: [], keepsBooks: false });
  await session.begin();
  PlayerManager.instance.userData.playerData.level = level;
  PlayerManager.forceSync();
  await passSeconds(session, 1);
  return session;
}

/** Time goes by without a move, and every request is answered on the way. */
export async function passSeconds(session: Session, seconds: number): Promise<void> {
  for (let second = 0; second <= seconds; second++) {
    do await new Promise((resolve) => setImmediate(resolve));
    while (session.driver.isBusy);
    if (second < seconds) session.world.stepGame(1);
  }
}

/** For this test the player pays at once. Returns the bills, in fen, as the till asks for them. */
export function payEveryBill(): number[] {
  const bills: number[] = [];
  stubSlot(payWindows, {
    async showPaymentWindow(bill) {
      bills.push(bill?.fen ?? 0);
      return 'pay';
    },
  });
  return bills;
}
