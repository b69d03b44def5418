import { Entry } from '../../../core/entry';
import { RewardAdSpot } from '../../../platform/ads/ad-define';
import { earnByVideoOrCoupon } from '../../../platform/ads/watch-video';
import { canPay } from '../../../player/pay';
import { ResourceType } from '../../../player/resource-type';
import { currentOffer, type ItemAction, isWatchedVideoStillUseful } from '../../model/accept-offer';
import type { BaseItem } from '../../model/base-item';
import { OprType } from '../../model/item-offers';
import type { GameBoardView } from '../game-board-view';
import { boardPorts } from '../ports';
import { SalePromptViewController } from './sale-prompt-view-controller';

/** Above this number of diamonds, the player is asked before paying. */
const CONFIRM_ABOVE = 200;

type Answer = (isAgreed: boolean) => void;

/**
 * Items for which a question is open or a video plays. Further taps on the button are ignored
 * meanwhile.
 */
const undecided = new WeakSet<BaseItem>();

export const isUndecided = (item: BaseItem): boolean => undecided.has(item);

/**
 * Performs an action for which the player has pressed a button. Asks the player or shows the video
 * first, if that is needed.
 */
export function confirmAndPerform(board: GameBoardView, action: ItemAction): void {
  if (!currentOffer(board.boardData, action)) return;
  const { item, offer } = action;
  if (undecided.has(item)) return;
  undecided.add(item);
  const answer: Answer = (isAgreed) => {
    undecided.delete(item);
    if (isAgreed && board.isValid()) board.operations.payAndPerformAction(action);
  };
  if (offer.by === 'video') void payByVideo(board, action, answer);
  else confirmActionIfNeeded(action, answer);
}

/** Text keys of the question for each action. */
const words: Readonly<Record<OprType, readonly [title: string, message: string]>> = {
  [OprType.NONE]: ['', ''],
  [OprType.SALE]: ['UI_sell_title', 'UI_sell_remind'],
  [OprType.DROP]: ['sell_drop_title', 'sell_drop_remind'],
  [OprType.UNLOCK]: ['sell_unlock_title', 'sell_unlock_remind'],
  [OprType.SPEED_UP]: ['sell_speed_title', 'sell_speed_remind'],
};

/**
 * Asks the player to confirm an action that they might regret. All others are confirmed at once. So
 * are those for which the player has too few diamonds, because the payment then says what is
 * missing.
 */
export function confirmActionIfNeeded({ item, offer }: ItemAction, answer: Answer): void {
  const { type, price } = offer;
  const isSale = type === OprType.SALE || type === OprType.DROP;
  const matters = isSale
    ? item.taskNeed || (item.itemConfig.saleRemind > 0 && !boardPorts.isLeftOver(item))
    : price > CONFIRM_ABOVE && canPay(ResourceType.Diamond, price);
  if (!matters) {
    answer(true);
    return;
  }
  const [title, about] = words[type];
  const message = isSale && item.taskNeed ? 'sell_wanted' : about;
  const question = { item, title, message, answer, ...(!isSale && { price }) };
  Entry.require(SalePromptViewController).askAboutItem(question);
}

async function payByVideo(board: GameBoardView, action: ItemAction, answer: Answer): Promise<void> {
  const spot =
    action.offer.type === OprType.UNLOCK
      ? RewardAdSpot.BoardItemUnlock
      : RewardAdSpot.BoardItemSpeedup;
  let isEarned = false;
  try {
    isEarned = await earnByVideoOrCoupon(spot, () => answer(true), {
      // The board of an event may close with the event while the video plays.
      isStillUseful: () => board.isValid() && isWatchedVideoStillUseful(board.boardData, action),
    });
  } finally {
    if (!isEarned) answer(false);
  }
}
