import { type ExchangeCode, exchangeCodes as issued } from '../../content/inbox';
import {
  isReceipt,
  normalizeCode,
  receiptOf,
} from '../../src/activities/exchange-code/code-format';
import { pbMsg } from '../../src/protocol/messages';
import { type Context, type Feature, forPlayer, type PlayerContext } from '../messages/feature';
import type { Player } from '../messages/player';
import { Refusal } from '../messages/refusal';
import { Documents } from '../store/documents';
import { canPayOut } from './older-games';
import { rewardsOfProps } from './props';
import { isStoreCard, startCards, tellCards } from './store-cards';

const { EnCode } = pbMsg;

const codes: ReadonlyMap<string, ExchangeCode> = new Map(Object.entries(issued));
const longestFirst = [...codes.keys()].sort((one, other) => other.length - one.length);
/** By player. */
const redeemed = new Documents<string[]>('exchange-codes');
/** By code, of those with a limit. */
const uses = new Documents<number>('exchange-code-uses');

export const exchangeCodes: Feature = {
  routes: [forPlayer(pbMsg.NcCdKeyReward, redeem)],
  onErase: ({ transaction }, uid) => redeemed.remove(transaction, uid),
};

/**
 * What the player got for codes into a copy of the record that has given way to another, by the receipts
 * that the present one lacks. The server keeps store cards itself.
 */
export async function lostGoods(
  { transaction, tables }: Context,
  player: Player,
): Promise<{ readonly id: string; readonly rewards: pbMsg.RewardItem[] }[]> {
  const keys = (await redeemed.getIntact(transaction, player.uid)) ?? [];
  if (keys.length === 0) return [];
  const isPaid = await paidCodes(player);
  return keys
    .filter((key) => !isPaid(key))
    .map((key) => ({
      id: receiptOf(key),
      rewards: rewardsOfProps(tables, codes.get(key)?.props ?? '').filter(
        ({ itemId }) => !isStoreCard(itemId),
      ),
    }))
    .filter(({ rewards }) => rewards.length > 0);
}

/** Of a pasted message with a date or a name in it, the code is only a part. */
function findCode(text: string): string {
  const read = normalizeCode(text);
  return longestFirst.find((code) => read.includes(code)) ?? '';
}

/** Tells by the record whether a code's rewards are in it. */
async function paidCodes(player: Player): Promise<(code: string) => boolean> {
  const notices = (await player.readRecord()).resourceData?.orderData?.noticeId ?? [];
  const receipts = notices.filter(isReceipt);
  // Games before this one noted all that was typed, in which the code is a part.
  return (code) => receipts.some((receipt) => receipt.includes(code));
}

async function redeem(context: PlayerContext, request: pbMsg.NcCdKeyReward): Promise<object[]> {
  const { transaction, player, tables, now } = context;
  const cdKey = findCode(request.cdKey);
  const code = codes.get(cdKey);
  if (!code) throw new Refusal(EnCode.CODE_CD_KEY_INVALID);
  const { tag, props, kind, limit, expires } = code;
  const rewards = rewardsOfProps(tables, props);
  const reply = pbMsg.NsCdKeyReward.create({ cdKey, rewards, tag });

  const isPaid = await paidCodes(player);
  if (isPaid(cdKey)) throw new Refusal(EnCode.CODE_CD_KEY_USE_REPEAT);
  const earlier = (await redeemed.getIntact(transaction, player.uid)) ?? [];
  // The game saves rewards and receipt in one step: without the receipt, the reply was lost.
  if (earlier.includes(cdKey)) return [reply, ...(await tellCards(context, rewards))];
  if (expires && now * 1000 >= Date.parse(expires)) throw new Refusal(EnCode.CODE_CD_KEY_TIME_OUT);
  // The code stays good for a newer game.
  if (!canPayOut(context, rewards)) throw new Refusal(EnCode.CODE_INVALID_PB_VERSION);
  if (kind && earlier.some((one) => codes.get(one)?.kind === kind)) {
    throw new Refusal(EnCode.CODE_CD_KEY_USE_TYPE_REPEAT);
  }
  if (limit !== undefined) {
    const used = (await uses.getIntact(transaction, cdKey)) ?? 0;
    if (used >= limit) throw new Refusal(EnCode.CODE_CD_KEY_USE_LIMIT);
    uses.put(transaction, cdKey, used + 1);
  }
  redeemed.put(transaction, player.uid, [...earlier, cdKey]);
  return [reply, ...(await startCards(context, rewards))];
}
