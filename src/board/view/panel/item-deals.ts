import { tunable } from '../../../config/tunables';
import { AudioPath } from '../../../core/audio-path';
import { Entry } from '../../../core/entry';
import { TipsManager } from '../../../core/tips-manager';
import { GameAdManager, RewardAdSpot } from '../../../platform/game-ad-manager';
import { pay } from '../../../player/pay';
import { ResourceType, UseType } from '../../../player/resource-type';
import { BoxProduceItem, ProduceItem } from '../../model/produce-item';
import { playSound } from '../board-sounds';
import type { BoardChoice, GameBoardView } from '../game-board-view';
import { type ItemOffer, OprType, offersFor } from './item-offers';
import { SalePromptViewController } from './sale-prompt-view-controller';

/** More diamonds than this are not spent by one tap. */
const ASKED_FROM = 200;

/** Carries out what the panel offers: asks where it matters, takes the price, and acts. */
export class ItemDeals {
  constructor(
    private readonly board: GameBoardView,
    /** The panel shows something else now. */
    private readonly onDone: () => void,
  ) {}

  take(offer: ItemOffer, choice: BoardChoice, isFree = false): void {
    const { item } = choice;
    if (!item) return;
    // The player may take his time, and the board doesn't wait: what holds is what holds then.
    const present = (): ItemOffer | undefined =>
      choice.item === item && this.isThere(choice)
        ? offersFor(this.board.boardData, choice, isFree).find(
            ({ type, by }) => type === offer.type && by === offer.by,
          )
        : undefined;
    const settle = (): void => {
      const now = present();
      if (now && payFor(now)) this.act(now, choice);
      this.onDone();
    };

    if (offer.by === 'video') this.watch(offer, settle);
    else if (needsQuestion(offer, choice)) {
      if (choice.isBubble) choice.pause();
      const answer = (isSure: boolean): void => {
        if (choice.isBubble) choice.resume();
        if (isSure) settle();
      };
      const question = { item, offer, answer };
      Entry.require(SalePromptViewController).showView(question, (_, ok) => {
        if (!ok) answer(false);
      });
    } else settle();
  }

  private act({ type, by }: ItemOffer, choice: BoardChoice): void {
    const { operations } = this.board;
    const { item } = choice;
    if (type === OprType.UNLOCK) {
      operations.unlockItemWithProvider(choice);
      if (item instanceof BoxProduceItem && item.isUnlocking) playSound(AudioPath.SFX_OPEN);
    } else if (type === OprType.SPEED_UP && item instanceof ProduceItem) {
      const most = by === 'video' ? tunable('30003', 1800) : Number.POSITIVE_INFINITY;
      operations.speedUpItemWithProvider(choice, Math.min(item.curRoundCdTime, most));
      playSound(AudioPath.SFX_EXTRATIME);
    } else operations.saleItemWithProvider(choice);
  }

  private watch({ type }: ItemOffer, settle: () => void): void {
    const spot =
      type === OprType.UNLOCK ? RewardAdSpot.BoardItemUnlock : RewardAdSpot.BoardItemSpeedup;
    Entry.require(GameAdManager).showRewardAd(spot, (watched) => {
      if (watched) settle();
      else Entry.require(TipsManager).show('ad_loading_01');
    });
  }

  private isThere(choice: BoardChoice): boolean {
    return !choice.isBubble || this.board.boardData.gameBubbles.includes(choice);
  }
}

function needsQuestion({ type, price }: ItemOffer, { item }: BoardChoice): boolean {
  const isSale = type === OprType.SALE || type === OprType.DROP;
  if (!isSale) return price > ASKED_FROM;
  return item !== null && (item.taskNeed || item.itemConfig.saleRemind > 0);
}

/** Answers whether the price was taken. */
function payFor({ type, by, price }: ItemOffer): boolean {
  if (by !== 'diamonds') return true;
  const use = type === OprType.UNLOCK ? UseType.Unlock : UseType.Quicken;
  return pay(ResourceType.Diamond, price, use);
}
