import { Entry } from '../../../core/entry';
import { RewardAdSpot } from '../../../platform/ads/ad-define';
import { watchVideo } from '../../../platform/ads/watch-video';
import { type Deal, presentOffer } from '../../model/accept-offer';
import { type BoardChoice, OprType } from '../../model/item-offers';
import type { GameBoardView } from '../game-board-view';
import { SalePromptViewController } from './sale-prompt-view-controller';

/** More diamonds than this are not spent by one tap. */
const ASKED_FROM = 200;

type Answer = (isAgreed: boolean) => void;

/** A question about them is open, or a video plays: a second tap on the button changes nothing. */
const undecided = new WeakSet<BoardChoice>();

/** What comes between a button of the panel and the rules: a question, or a video. */
export function takeDeal(board: GameBoardView, deal: Deal): void {
  if (!presentOffer(board.boardData, deal)) return;
  const { choice, offer } = deal;
  if (undecided.has(choice)) return;
  undecided.add(choice);
  if (choice.isBubble) choice.pause();
  const answer: Answer = (isAgreed) => {
    undecided.delete(choice);
    if (choice.isBubble) choice.resume();
    if (isAgreed && board.isValid()) board.operations.accept(deal);
  };
  if (offer.by === 'video') void payByVideo(deal, answer);
  else askIfNeeded(deal, answer);
}

/** Agrees at once where little is at stake. */
export function askIfNeeded({ item, offer }: Pick<Deal, 'item' | 'offer'>, answer: Answer): void {
  const isSale = offer.type === OprType.SALE || offer.type === OprType.DROP;
  const matters = isSale
    ? item.taskNeed || item.itemConfig.saleRemind > 0
    : offer.price > ASKED_FROM;
  if (!matters) {
    answer(true);
    return;
  }
  Entry.require(SalePromptViewController).showView({ item, offer, answer }, (_, ok) => {
    if (!ok) answer(false);
  });
}

async function payByVideo({ offer }: Deal, answer: Answer): Promise<void> {
  const spot =
    offer.type === OprType.UNLOCK ? RewardAdSpot.BoardItemUnlock : RewardAdSpot.BoardItemSpeedup;
  let isEarned = false;
  try {
    isEarned = await watchVideo(spot, () => answer(true));
  } finally {
    if (!isEarned) answer(false);
  }
}
