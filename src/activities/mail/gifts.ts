import { i18nManager } from '../../core/i18n-manager';
import { tip } from '../../core/tips-manager';
import { FunctionsUtils } from '../../player/functions-utils';
import { PlayerManager } from '../../player/player-manager';
import type { GetType, OrderType } from '../../player/resource-type';
import { withWaitingScreen } from '../../player/with-waiting-screen';
import { askServer } from '../../protocol/ask';
import { pbMsg } from '../../protocol/messages';
import { rewardFault } from '../reward-check';
import { giftGranted } from './ports';

/*
 * The server decides whether a gift may be taken, and the record knows whether it was granted: the
 * gift's id is saved together with its rewards. So a lost reply or a killed app neither loses a
 * gift nor grants it twice.
 */

const { EnCode } = pbMsg;

export interface Gift {
  readonly id: string;
  readonly rewards: readonly pbMsg.RewardItem[];
}

/** Reply codes of the server for a gift that it has approved before. */
const takenBeforeCodes: ReadonlySet<number> = new Set([
  EnCode.CODE_EMAIL_STATE_ERROR,
  EnCode.CODE_NOTICE_STATE_ERROR,
]);

export const wasGiftGranted = (list: OrderType, id: string): boolean =>
  PlayerManager.instance.userResData.hasOrderId(list, id);

/**
 * Whether the gift contains something that only a newer version of the game knows. The gift waits
 * for that version.
 */
export const needsNewerGame = ({ rewards }: Pick<Gift, 'rewards'>): boolean =>
  rewards.some(rewardFault);

/**
 * Claims the gift at the server, which then counts it as taken. Returns whether the gift may be
 * granted. If it may not, the player is told why.
 */
export async function getApprovalOrExplain(gift: Gift, claimRequest: object): Promise<boolean> {
  if (needsNewerGame(gift)) {
    tip('inbox_too_new');
    return false;
  }
  const { isSuccess, code } = await withWaitingScreen(askServer(claimRequest));
  if (isSuccess || takenBeforeCodes.has(code)) return true;
  tip(failureTextKey(code));
  return false;
}

/**
 * Grants and shows the gifts that haven't been granted yet, and returns them. Gifts that this
 * version of the game doesn't know are left out.
 */
export function grantAndShowNewGifts<G extends Gift>(
  gifts: readonly G[],
  list: OrderType,
  source: GetType,
): G[] {
  const due = gifts.filter((gift) => !wasGiftGranted(list, gift.id) && !needsNewerGame(gift));
  if (due.length === 0) return due;
  const rewards = due.flatMap((gift) => gift.rewards);
  for (const { id } of due) PlayerManager.instance.userResData.addOrderId(list, id);
  FunctionsUtils.takeAndShowReward(rewards, source);
  PlayerManager.sync();
  giftGranted.emit(rewards, source);
  return due;
}

const refusalTextKeys: Readonly<Partial<Record<number, string>>> = {
  [EnCode.CODE_EMAIL_INVALID]: 'inbox_expired',
  [EnCode.CODE_GOT_REWARD]: 'reward_paid_before',
  [EnCode.CODE_INVALID_PB_VERSION]: 'inbox_too_new',
};

/**
 * Returns the text key of a message for the player. Without `code`, it says that the server
 * couldn't be reached.
 */
export const failureTextKey = (code?: number): string =>
  code ? (refusalTextKeys[code] ?? 'inbox_refused') : 'inbox_offline';

/** Returns the text for a key. The server may also send the text itself, which stays as it is. */
export const localizedText = (keyOrText: string): string =>
  i18nManager.has(keyOrText) ? i18nManager.getLabel(keyOrText) : keyOrText;
