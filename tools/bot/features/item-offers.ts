/*
 * Finds moves that shorten a wait on the board or free a sealed item, for diamonds or for a video.
 * While collecting, the feature goes through the free cells; as a whim, it picks one sealed cell.
 * Both ways end in `forDiamonds` or `byVideo`, which look up the current offer and build a move
 * around it. The bot's temperament decides which way of paying is tried.
 */
import { payAndPerformAction } from '../../../src/board/model/accept-offer';
import type { GameBoardGrid } from '../../../src/board/model/game-board-grid';
import { ItemState } from '../../../src/board/model/item-define';
import { AutoProduceItem } from '../../../src/board/model/item-kinds';
import { type ItemOffer, OprType, offersFor } from '../../../src/board/model/item-offers';
import { RewardAdSpot } from '../../../src/platform/ads/ad-define';
import { earnByVideoOrCoupon } from '../../../src/platform/ads/watch-video';
import { ResourceType } from '../../../src/player/resource-type';
import { balanceOf, type Cell, mainBoard } from '../board-snapshot';
import { defineBotFeature, type Move } from '../feature';
import { resourceName } from '../ledger';
import { declareMoves } from '../move-names';
import { videoMove } from '../paying';

const named = declareMoves('board', {
  paying: ['speed up', 'free a sealed item'],
  watching: ['speed up by a video', 'free a sealed item by a video'],
});

const speedUp = {
  type: OprType.SPEED_UP,
  name: 'speed up',
  button: 'speed_up',
  spot: RewardAdSpot.BoardItemSpeedup,
} as const;
const unseal = {
  type: OprType.UNLOCK,
  name: 'free a sealed item',
  button: 'unlock',
  spot: RewardAdSpot.BoardItemUnlock,
} as const;

/**
 * Seconds before a fall of the price in which the bot doesn't buy, because the price could change
 * before the finger reaches the button.
 */
const MARGIN = 20;
/**
 * The remainder of `secondsLeft` by this number tells how near the next fall of the price is. With
 * 370 seconds left it is 10, below `MARGIN`, so the bot waits; with 390 it is 30, and it may buy.
 */
const SECONDS_A_DIAMOND = 180;

/**
 * Pays diamonds to end the waiting time of a producer or a box, or shortens it by watching a video.
 * Sealed items are freed in the same ways.
 */
export const feature = defineBotFeature((bot) => ({
  tactics: {
    // A bot that pays returns from the first branch even when it finds no move there, so it
    // doesn't fall back to videos here. The whim below does fall back.
    collect({ free }) {
      const { pays, watchesVideos } = bot.temperament;
      const resting = free.filter(({ item }) => !(item instanceof AutoProduceItem));
      if (pays) {
        const steady = resting.filter(({ item }) => item.secondsLeft % SECONDS_A_DIAMOND >= MARGIN);
        return steady.map((grid) => forDiamonds(grid, speedUp)).find(Boolean);
      }
      // For a video, the whole remaining time counts instead of the remainder. An item with 185
      // seconds left is skipped above (185 % 180 = 5) but kept here.
      const long = resting.filter(({ item }) => item.secondsLeft >= MARGIN);
      return watchesVideos && long.map((grid) => byVideo(grid, speedUp)).find(Boolean);
    },
  },
  whims: [
    ({ data }) => {
      const { pays, watchesVideos } = bot.temperament;
      const sealed = bot.pick(data.gameBoard.boardGrids.filter(isSealed));
      if (!sealed) return undefined;
      return (pays && forDiamonds(sealed, unseal)) || (watchesVideos && byVideo(sealed, unseal));
    },
  ],
}));

/**
 * A missing item has no state, so a grid that passes surely holds an item and can be treated as a
 * `Cell`.
 */
const isSealed = (grid: GameBoardGrid): grid is Cell => grid.item?.state === ItemState.Sealed;

type Service = typeof speedUp | typeof unseal;

const offerOf = ({ item }: Cell, service: Service, paidBy: ItemOffer['by']) =>
  offersFor(mainBoard(), item).find(({ type, by }) => type === service.type && by === paidBy);

/**
 * Gives no move if the item has no such offer or the price exceeds the balance. A price equal to
 * the balance is still paid.
 */
function forDiamonds(grid: Cell, service: Service): Move | undefined {
  const { item } = grid;
  const offer = offerOf(grid, service, 'diamonds');
  if (!offer || offer.price > balanceOf(ResourceType.Diamond)) return undefined;
  return {
    name: named(service.name),
    grid,
    change: [[resourceName(ResourceType.Diamond), -offer.price]],
    byRules: () => payAndPerformAction(mainBoard(), { item, offer }),
    async byTouch(touch) {
      touch.selectCell(grid);
      await touch.tap(`${service.button}_diamonds`);
    },
  };
}

function byVideo(grid: Cell, service: Service): Move | undefined {
  const { item } = grid;
  const offer = offerOf(grid, service, 'video');
  if (!offer) return undefined;
  // Runs as the callback of `earnByVideoOrCoupon`, so the offer is accepted from there and not by
  // the move itself.
  const accept = () => payAndPerformAction(mainBoard(), { item, offer });
  return videoMove({
    name: named(`${service.name} by a video`),
    grid,
    byRules: () => earnByVideoOrCoupon(service.spot, accept),
    async byTouch(touch) {
      touch.selectCell(grid);
      await touch.tap(`${service.button}_video`);
    },
  });
}
