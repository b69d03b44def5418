import { acceptOffer } from '../../../src/board/model/accept-offer';
import { OprType, offersFor } from '../../../src/board/model/item-offers';
import { RewardAdSpot } from '../../../src/platform/ads/ad-define';
import { watchVideo } from '../../../src/platform/ads/watch-video';
import { ResourceType } from '../../../src/player/resource-type';
import { balanceOf, type Cell, mainBoard } from '../board-snapshot';
import { defineBotFeature, type Move } from '../feature';
import { resource } from '../ledger';
import { declareMoves } from '../move-names';
import { videoMove } from '../paying';

const named = declareMoves('board', {
  paying: ['speed up'],
  watching: ['speed up by a video'],
});

/** Within so many seconds of a cheaper price, the finger might meet another one than the bot saw. */
const MARGIN = 20;
const SECONDS_A_DIAMOND = 180;

/** A player ends the rest of a producer or a box for diamonds, or shortens it by a video. */
export const feature = defineBotFeature((bot) => ({
  tactics: {
    collect({ free }) {
      if (bot.temperament.pays) return free.map(speedUp).find(Boolean);
      return bot.temperament.watchesVideos && free.map(speedUpByVideo).find(Boolean);
    },
  },
}));

function speedUp(grid: Cell): Move | undefined {
  const { item } = grid;
  if (item.secondsLeft % SECONDS_A_DIAMOND < MARGIN) return undefined;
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
      // A price that has just come up ignores taps.
      touch.wait(0.7);
      await touch.tap('speed_up_diamonds');
    },
  };
}

function speedUpByVideo(grid: Cell): Move | undefined {
  const { item } = grid;
  if (item.secondsLeft < MARGIN) return undefined;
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
      touch.wait(0.7);
      await touch.tap('speed_up_video');
    },
  });
}
