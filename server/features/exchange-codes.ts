import { type ExchangeCode, exchangeCodes as issued } from '../../content/mails-and-codes';
import {
  codeInReceipt,
  codeReceipt,
  isCodeReceipt,
  normalizeCode,
} from '../../src/activities/exchange-code/code-format';
import { pbMsg } from '../../src/protocol/messages';
import { type Context, type Feature, type PlayerContext, playerRoute } from '../messages/feature';
import type { Player } from '../messages/player';
import { Refusal } from '../messages/refusal';
import { Documents } from '../store/documents';
import { gameKnowsRewards } from './older-games';
import { rewardsOfProps } from './props';
import { heldCardsMessageForRewards, isStoreCard, startOrExtendStoreCards } from './store-cards';

const { EnCode } = pbMsg;

const codes: ReadonlyMap<string, ExchangeCode> = new Map(Object.entries(issued));
/** The codes that each player has redeemed. */
const redeemed = new Documents<string[]>('exchange-codes');
/** How often each code with a limit was redeemed, by all players together. */
const uses = new Documents<number>('exchange-code-uses');

export const exchangeCodes: Feature = {
  routes: [playerRoute(pbMsg.NcCdKeyReward, redeem)],
  onErase: ({ transaction }, uid) => redeemed.remove(transaction, uid),
};

/**
 * Returns the rewards of redeemed codes whose receipts are missing in the player's record. These
 * rewards were paid into another copy of the record, which this copy has replaced. Store cards are
 * left out, because the server keeps them itself.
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

/**
 * Returns the codes that a text contains, in order. Players may paste a whole message around a
 * code.
 */
function findCodes(text: string, earlier: readonly string[]): string[] {
  // The longest codes first: if one code begins with another, the text would otherwise match the
  // shorter one. Codes that the player has redeemed are found even if they are no longer issued.
  const longestFirst = [...codes.keys(), ...earlier].sort((a, b) => b.length - a.length);
  return normalizeCode(text).match(new RegExp(longestFirst.join('|'), 'g')) ?? [];
}

/** Returns the codes whose rewards are in the player's record. */
async function paidCodes(player: Player, earlier: readonly string[]): Promise<ReadonlySet<string>> {
  const notices = (await player.readRecord()).resourceData?.orderData?.noticeId ?? [];
  const noted = notices.filter(isCodeReceipt).map(codeInReceipt);
  const paid = new Set(noted.filter((text) => codes.has(text) || earlier.includes(text)));
  // In the first release of the game, the receipt contains the whole text that the player typed,
  // although only one code in it was paid.
  for (const text of noted.filter((one) => !paid.has(one))) {
    const possible = findCodes(text, earlier).filter((code) => !paid.has(code));
    const code = possible.find((one) => earlier.includes(one)) ?? possible[0];
    if (code) paid.add(code);
  }
  return paid;
}

/** Pays the first code in the text that the player can redeem. */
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
    // The game saves the rewards together with the receipt. If the receipt is missing, the reply
    // was lost, so it is sent again.
    if (earlier.includes(cdKey) && !paid.has(cdKey)) {
      return [reply, ...(await heldCardsMessageForRewards(context, rewards))];
    }
    refusal = await refusalReason(context, cdKey, rewards, [...earlier, ...paid]);
    if (refusal) continue;
    if (code.limit !== undefined)
      uses.put(transaction, cdKey, (await useCount(context, cdKey)) + 1);
    redeemed.put(transaction, player.uid, [...earlier, cdKey]);
    return [reply, ...(await startOrExtendStoreCards(context, rewards))];
  }
  throw new Refusal(refusal ?? EnCode.CODE_CD_KEY_INVALID);
}

const useCount = async ({ transaction }: Context, cdKey: string): Promise<number> =>
  (await uses.getIfIntact(transaction, cdKey)) ?? 0;

/**
 * Returns why the player can't redeem this code, or null if they can. `had` contains the codes that
 * they have redeemed before.
 */
async function refusalReason(
  context: PlayerContext,
  cdKey: string,
  rewards: readonly pbMsg.RewardItem[],
  had: readonly string[],
): Promise<pbMsg.EnCode | null> {
  if (had.includes(cdKey)) return EnCode.CODE_CD_KEY_USE_REPEAT;
  const { kind, limit = Infinity, expires } = codes.get(cdKey) as ExchangeCode;
  if (expires && context.now * 1000 >= Date.parse(expires)) return EnCode.CODE_CD_KEY_TIME_OUT;
  // The code isn't marked as redeemed, so the player can use it after an update of the game.
  if (!gameKnowsRewards(context, rewards)) return EnCode.CODE_INVALID_PB_VERSION;
  if (kind && had.some((one) => codes.get(one)?.kind === kind)) {
    return EnCode.CODE_CD_KEY_USE_TYPE_REPEAT;
  }
  return (await useCount(context, cdKey)) >= limit ? EnCode.CODE_CD_KEY_USE_LIMIT : null;
}
