import { type ExchangeCode, exchangeCodes as issued } from '../../content/inbox';
import {
  codeInReceipt,
  codeReceipt,
  isCodeReceipt,
  normalizeCode,
} from '../../src/activities/exchange-code/code-format';
import { pbMsg } from '../../src/protocol/messages';
import { type Context, type Feature, forPlayer, type PlayerContext } from '../messages/feature';
import type { Player } from '../messages/player';
import { Refusal } from '../messages/refusal';
import { Documents } from '../store/documents';
import { canGamePayOut } from './older-games';
import { rewardsOfProps } from './props';
import { heldCardsMessage, isStoreCard, startOrExtendCards } from './store-cards';

const { EnCode } = pbMsg;

const codes: ReadonlyMap<string, ExchangeCode> = new Map(Object.entries(issued));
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
export async function lostCodeRewards(
  { transaction, tables }: Context,
  player: Player,
): Promise<{ readonly id: string; readonly rewards: pbMsg.RewardItem[] }[]> {
  const keys = (await redeemed.getIfIntact(transaction, player.uid)) ?? [];
  if (keys.length === 0) return [];
  const paid = await paidCodes(player, keys);
  return keys
    .filter((key) => !paid.has(key))
    .map((key) => ({
      id: codeReceipt(key),
      rewards: rewardsOfProps(tables, codes.get(key)?.props ?? '').filter(
        ({ itemId }) => !isStoreCard(itemId),
      ),
    }))
    .filter(({ rewards }) => rewards.length > 0);
}

/** The codes of a text, in their order: of a pasted message they are only a part. */
function findCodes(text: string, earlier: readonly string[]): string[] {
  // One may begin like another. What the player has redeemed counts also when it is issued no more.
  const longestFirst = [...codes.keys(), ...earlier].sort((a, b) => b.length - a.length);
  return normalizeCode(text).match(new RegExp(longestFirst.join('|'), 'g')) ?? [];
}

/** Those whose rewards are in the record. */
async function paidCodes(player: Player, earlier: readonly string[]): Promise<ReadonlySet<string>> {
  const notices = (await player.readRecord()).resourceData?.orderData?.noticeId ?? [];
  const noted = notices.filter(isCodeReceipt).map(codeInReceipt);
  const paid = new Set(noted.filter((text) => codes.has(text) || earlier.includes(text)));
  // The first release's game notes all that was typed, of which it was paid one code.
  for (const text of noted.filter((one) => !paid.has(one))) {
    const possible = findCodes(text, earlier).filter((code) => !paid.has(code));
    const code = possible.find((one) => earlier.includes(one)) ?? possible[0];
    if (code) paid.add(code);
  }
  return paid;
}

/** Pays the first code of the text that the player can have. */
async function redeem(context: PlayerContext, request: pbMsg.NcCdKeyReward): Promise<object[]> {
  const { transaction, player, tables } = context;
  const earlier = (await redeemed.getIfIntact(transaction, player.uid)) ?? [];
  const paid = await paidCodes(player, earlier);
  let refusal: pbMsg.EnCode | null = null;
  for (const cdKey of findCodes(request.cdKey, earlier)) {
    const code = codes.get(cdKey);
    if (!code) continue;
    const rewards = rewardsOfProps(tables, code.props);
    const reply = pbMsg.NsCdKeyReward.create({ cdKey, rewards, tag: code.tag });
    // The game saves rewards and receipt in one step: without the receipt, the reply was lost.
    if (earlier.includes(cdKey) && !paid.has(cdKey)) {
      return [reply, ...(await heldCardsMessage(context, rewards))];
    }
    refusal = await refusalReason(context, cdKey, rewards, [...earlier, ...paid]);
    if (refusal) continue;
    if (code.limit !== undefined)
      uses.put(transaction, cdKey, (await useCount(context, cdKey)) + 1);
    redeemed.put(transaction, player.uid, [...earlier, cdKey]);
    return [reply, ...(await startOrExtendCards(context, rewards))];
  }
  throw new Refusal(refusal ?? EnCode.CODE_CD_KEY_INVALID);
}

const useCount = async ({ transaction }: Context, cdKey: string): Promise<number> =>
  (await uses.getIfIntact(transaction, cdKey)) ?? 0;

/** Why a player who has had these codes can't have that one; null if they can. */
async function refusalReason(
  context: PlayerContext,
  cdKey: string,
  rewards: readonly pbMsg.RewardItem[],
  had: readonly string[],
): Promise<pbMsg.EnCode | null> {
  if (had.includes(cdKey)) return EnCode.CODE_CD_KEY_USE_REPEAT;
  const { kind, limit = Infinity, expires } = codes.get(cdKey) as ExchangeCode;
  if (expires && context.now * 1000 >= Date.parse(expires)) return EnCode.CODE_CD_KEY_TIME_OUT;
  // The code stays good for a newer game.
  if (!canGamePayOut(context, rewards)) return EnCode.CODE_INVALID_PB_VERSION;
  if (kind && had.some((one) => codes.get(one)?.kind === kind)) {
    return EnCode.CODE_CD_KEY_USE_TYPE_REPEAT;
  }
  return (await useCount(context, cdKey)) >= limit ? EnCode.CODE_CD_KEY_USE_LIMIT : null;
}
