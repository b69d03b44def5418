import {
  createTicket,
  MAIN_LINE_PREFIX,
  parseTicket,
  trackFields,
  tracksOf,
} from '../../../src/passcard/model/pass-define';
import {
  offerOfPayId,
  type PassName,
  passSettings,
} from '../../../src/passcard/model/pass-settings';
import { pbMsg } from '../../../src/protocol/messages';
import type { PlayerContext } from '../../messages/feature';
import { findRow } from '../props';
import { loadOrderBook } from './order-book';

/**
 * Returns the reward that opens the paid tracks of a pass (a series of levels with rewards). It is
 * valid for the run of the pass that the request names, no matter how late the order is paid. Null
 * if that run is not on sale, or if the player already has one of the tracks or has paid for it.
 */
export async function findBuyablePassTicket(
  context: PlayerContext,
  { pid, rewards }: pbMsg.NcIapBuy,
): Promise<pbMsg.RewardItem[] | null> {
  const sold = offerOfPayId(pid);
  const { runId } = parseTicket(rewards[0]?.itemId ?? '');
  if (!sold || !isRunOnSale(context, sold.name, runId)) return null;

  const { transaction, player } = context;
  const records = (await player.readRecord()).passCardData?.passCardDatas ?? [];
  const record = records.find(({ activityId }) => activityId === runId);
  const coming = (await loadOrderBook(transaction, player.uid)).paid.flatMap((order) => {
    const other = offerOfPayId(order.pid);
    const isSameRun = order.rewards[0]?.itemId === createTicket(order.pid, runId);
    return other && isSameRun ? tracksOf(other.offer) : [];
  });
  const isBought = tracksOf(sold.offer).some(
    (track) => record?.[trackFields[track].paid] || coming.includes(track),
  );
  if (isBought) return null;
  const type = pbMsg.EnRewardType.REWARD_TYPE_NATIONAL_PASS;
  return [pbMsg.RewardItem.create({ type, itemId: createTicket(pid, runId), amount: 1 })];
}

function isRunOnSale(
  { calendar, tables, now }: PlayerContext,
  name: PassName,
  runId: string,
): boolean {
  // These two passes don't follow the calendar: each player plays them at their own time.
  if (name === 'mainLine') return new RegExp(`^${MAIN_LINE_PREFIX}\\d{1,6}$`).test(runId);
  if (name === 'cup') return findRow(tables.levelChallengePasss, runId) !== undefined;
  const run = calendar.shownRun(passSettings[name].activityType, now);
  return run !== null && String(run.activityId) === runId;
}
