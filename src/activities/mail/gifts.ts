import { i18nManager } from '../../core/i18n-manager';
import { tip } from '../../core/tips-manager';
import { FunctionsUtils } from '../../player/functions-utils';
import { PlayerManager } from '../../player/player-manager';
import type { GetType, OrderType } from '../../player/resource-type';
import { whileWaiting } from '../../player/while-waiting';
import { ask } from '../../protocol/ask';
import { pbMsg } from '../../protocol/messages';
import { rewardFault } from '../reward-check';
import { giftGranted } from './ports';

/*
 * The server says whether a gift may be taken, and the record whether it was paid: its id is saved
 * in one step with its rewards. So a lost reply or a killed app neither loses it nor pays it twice.
 */

const { EnCode } = pbMsg;

export interface Gift {
  readonly id: string;
  readonly rewards: readonly pbMsg.RewardItem[];
}

/** The server had said yes before. */
const takenBeforeCodes: ReadonlySet<number> = new Set([
  EnCode.CODE_EMAIL_STATE_ERROR,
  EnCode.CODE_NOTICE_STATE_ERROR,
]);

export const isGiftPaid = (list: OrderType, id: string): boolean =>
  PlayerManager.instance.userResData.hasOrderId(list, id);

/** It holds something that only a newer version of the game has, and waits for that. */
export const isTooNew = ({ rewards }: Pick<Gift, 'rewards'>): boolean => rewards.some(rewardFault);

/** Returns whether the gift may be paid. If not, the player has been told why. */
export async function askServerForGift(gift: Gift, request: object): Promise<boolean> {
  if (isTooNew(gift)) {
    tip('inbox_too_new');
    return false;
  }
  const { isSuccess, code } = await whileWaiting(ask(request));
  if (isSuccess || takenBeforeCodes.has(code)) return true;
  tip(failureTextKey(code));
  return false;
}

/** Pays and shows those that are not paid yet and can be, and returns them. */
export function grantUnpaidGifts<G extends Gift>(
  gifts: readonly G[],
  list: OrderType,
  source: GetType,
): G[] {
  const due = gifts.filter((gift) => !isGiftPaid(list, gift.id) && !isTooNew(gift));
  if (due.length === 0) return due;
  const rewards = due.flatMap((gift) => gift.rewards);
  for (const { id } of due) PlayerManager.instance.userResData.addOrderId(list, id);
  FunctionsUtils.takeAndShowReward(rewards, source);
  giftGranted.emit(rewards, source);
  return due;
}

const refusalTextKeys: Readonly<Partial<Record<number, string>>> = {
  [EnCode.CODE_EMAIL_INVALID]: 'inbox_expired',
  [EnCode.CODE_GOT_REWARD]: 'reward_paid_before',
  [EnCode.CODE_INVALID_PB_VERSION]: 'inbox_too_new',
};

/** The key of what the player is told; without a code the server was not reached. */
export const failureTextKey = (code?: number): string =>
  code ? (refusalTextKeys[code] ?? 'inbox_refused') : 'inbox_offline';

/** The server sends a key of the texts, or the words themselves. */
export const localizedText = (text: string): string =>
  i18nManager.has(text) ? i18nManager.getLabel(text) : text;
