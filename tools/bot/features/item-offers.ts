import { acceptOffer } from '../../../src/board/model/accept-offer';
import type { GameBoardGrid } from '../../../src/board/model/game-board-grid';
import { ItemState } from '../../../src/board/model/item-define';
import { AutoProduceItem } from '../../../src/board/model/item-kinds';
import { type ItemOffer, OprType, offersFor } from '../../../src/board/model/item-offers';
import { RewardAdSpot } from '../../../src/platform/ads/ad-define';
import { watchVideo } from '../../../src/platform/ads/watch-video';
import { ResourceType } from '../../../src/player/resource-type';
import { balanceOf, type Cell, mainBoard } from '../board-snapshot';
import { defineBotFeature, type Move } from '../feature';
import { resource } from '../ledger';
import { declareMoves } from '../move-names';
import { videoMove } from '../paying';

const named = declareMoves('board', {
  paying: ['speed up', 'free a sealed item'],
  watching: ['speed up by a video', 'free a sealed item by a video'],
});

/** Within so many seconds of a cheaper price, the finger might meet another one than the bot saw. */
const MARGIN = 20;
const SECONDS_A_DIAMOND = 180;

/**
 * A player ends the rest of a producer or a box for diamonds, or shortens it by a video. Sealed items
 * are freed in the same ways.
 */
export const feature = defineBotFeature((bot) => ({
  tactics: {
    collect({ free }) {
      if (bot.temperament.pays) return free.map(speedUp).find(Boolean);
      return bot.temperament.watchesVideos && free.map(speedUpByVideo).find(Boolean);
    },
  },
  whims: [
    ({ data }) => {
      const { pays, watchesVideos } = bot.temperament;
      const sealed = bot.pick(data.gameBoard.boardGrids.filter(isSealed));
      return sealed && ((pays && release(sealed)) || (watchesVideos && releaseByVideo(sealed)));
    },
  ],
}));

function speedUp(grid: Cell): Move | undefined {
  const { item } = grid;
  // Nobody pays for what comes by itself.
  const isWaitedFor = !(item instanceof AutoProduceItem);
  if (!isWaitedFor || item.secondsLeft % SECONDS_A_DIAMOND < MARGIN) return undefined;
  const offer = offersFor(mainBoard(), item).find(
    ({ type, by }) => type === OprType.SPEED_UP && by === 'diamonds',
  );
  if (!offer || offer.price > balanceOf(ResourceType.Diamond)) return undefined;
  return {
    name: named('speed up'),
    grid,
    change: [[resource(ResourceType.Diamond), -offer.price]],
    byRules: () => acceptOffer(mainBoard(), { item, offer }),
    async byTouch(touch) {
      touch.select(grid);
      await touch.tap('speed_up_diamonds');
    },
  };
}

function speedUpByVideo(grid: Cell): Move | undefined {
  const { item } = grid;
  if (item.secondsLeft < MARGIN || item instanceof AutoProduceItem) return undefined;
  const offer = offersFor(mainBoard(), item).find(
    ({ type, by }) => type === OprType.SPEED_UP && by === 'video',
  );
  if (!offer) return undefined;
  const accept = () => acceptOffer(mainBoard(), { item, offer });
  return videoMove({
    name: named('speed up by a video'),
    grid,
    byRules: () => watchVideo(RewardAdSpot.BoardItemSpeedup, accept),
    async byTouch(touch) {
      touch.select(grid);
      await touch.tap('speed_up_video');
    },
  });
}

const isSealed = (grid: GameBoardGrid): grid is Cell => grid.item?.state === ItemState.Sealed;

const offerToRelease = ({ item }: Cell, paidBy: ItemOffer['by']): ItemOffer | undefined =>
  offersFor(mainBoard(), item).find(({ type, by }) => type === OprType.UNLOCK && by === paidBy);

function release(grid: Cell): Move | undefined {
  const offer = offerToRelease(grid, 'diamonds');
  if (!offer || offer.price > balanceOf(ResourceType.Diamond)) return undefined;
  return {
    name: named('free a sealed item'),
    grid,
    change: [[resource(ResourceType.Diamond), -offer.price]],
    byRules: () => acceptOffer(mainBoard(), { item: grid.item, offer }),
    async byTouch(touch) {
      touch.select(grid);
      await touch.tap('unlock_diamonds');
    },
  };
}

function releaseByVideo(grid: Cell): Move | undefined {
  const offer = offerToRelease(grid, 'video');
  if (!offer) return undefined;
  const accept = () => acceptOffer(mainBoard(), { item: grid.item, offer });
  return videoMove({
    name: named('free a sealed item by a video'),
    grid,
    byRules: () => watchVideo(RewardAdSpot.BoardItemUnlock, accept),
    async byTouch(touch) {
      touch.select(grid);
      await touch.tap('unlock_video');
    },
  });
}
