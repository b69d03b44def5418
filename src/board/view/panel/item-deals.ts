import { Entry } from '../../../core/entry';
import { RewardAdSpot } from '../../../platform/ads/ad-define';
import { watchVideo } from '../../../platform/ads/watch-video';
import { canPay } from '../../../player/pay';
import { ResourceType } from '../../../player/resource-type';
import { currentOffer, type Deal, isVideoStillUseful } from '../../model/accept-offer';
import type { BaseItem } from '../../model/base-item';
import { OprType } from '../../model/item-offers';
import type { GameBoardView } from '../game-board-view';
import { boardPorts } from '../ports';
import { SalePromptViewController } from './sale-prompt-view-controller';

/** More diamonds than this are not spent by one tap. */
const CONFIRM_ABOVE = 200;

type Answer = (isAgreed: boolean) => void;

/** A question about them is open, or a video plays: a second tap on the button changes nothing. */
const undecided = new WeakSet<BaseItem>();

/** What comes between a button of the panel and the rules: a question, or a video. */
export function confirmAndAccept(board: GameBoardView, deal: Deal): void {
  if (!currentOffer(board.boardData, deal)) return;
  const { item, offer } = deal;
  if (undecided.has(item)) return;
  undecided.add(item);
  const bubble = board.boardData.findBubble(item);
  bubble?.pause();
  const answer: Answer = (isAgreed) => {
    undecided.delete(item);
    bubble?.resume();
    if (isAgreed && board.isValid()) board.operations.acceptDeal(deal);
  };
  if (offer.by === 'video') void payByVideo(board, deal, answer);
  else askIfNeeded(deal, answer);
}

/** Title and question by what is about to be done. */
const words: Readonly<Record<OprType, readonly [title: string, message: string]>> = {
  [OprType.NONE]: ['', ''],
  [OprType.SALE]: ['UI_sell_title', 'UI_sell_remind'],
  [OprType.DROP]: ['sell_drop_title', 'sell_drop_remind'],
  [OprType.UNLOCK]: ['sell_unlock_title', 'sell_unlock_remind'],
  [OprType.SPEED_UP]: ['sell_speed_title', 'sell_speed_remind'],
};

/** Agrees at once where little is at stake, and where the player is short: paying says so. */
export function askIfNeeded({ item, offer: { type, price } }: Deal, answer: Answer): void {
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
  Entry.require(SalePromptViewController).ask(question);
}

async function payByVideo(board: GameBoardView, deal: Deal, answer: Answer): Promise<void> {
  const spot =
    deal.offer.type === OprType.UNLOCK
      ? RewardAdSpot.BoardItemUnlock
      : RewardAdSpot.BoardItemSpeedup;
  let isEarned = false;
  try {
    isEarned = await watchVideo(spot, () => answer(true), {
      // The board of an event can go with its run.
      isOfUse: () => board.isValid() && isVideoStillUseful(board.boardData, deal),
    });
  } finally {
    if (!isEarned) answer(false);
  }
}
