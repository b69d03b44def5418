/*
 * Lets the bot take bubbles from the board, and explains the stardust left by those that burst.
 * Free bubbles are taken as a regular tactic, while paying diamonds or watching a video happens
 * only as a whim. Each move picks one offer for the bubble's item, and both ways of making the
 * move, by rules and by touch, use that same offer.
 */
import { payAndPerformAction } from '../../../src/board/model/accept-offer';
import type { GameBoardBubble } from '../../../src/board/model/game-board-bubble';
import { type ItemOffer, offersFor } from '../../../src/board/model/item-offers';
import { RewardAdSpot } from '../../../src/platform/ads/ad-define';
import { earnByVideoOrCoupon } from '../../../src/platform/ads/watch-video';
import { ResourceType } from '../../../src/player/resource-type';
import { balanceOf, bubbleIdsOn, mainBoard } from '../board-snapshot';
import { defineBotFeature, type Move } from '../feature';
import { resourceName } from '../ledger';
import { declareMoves } from '../move-names';
import { videoMove } from '../paying';
import { boardView, type Touch } from '../touch';

const named = declareMoves('board', {
  all: ['take a free bubble'],
  paying: ['buy a bubble'],
  watching: ['watch for a bubble'],
});

/** Id of the item that a bubble leaves behind when it bursts. */
const STARDUST = '10215';
export const TAKE_BUBBLE = named('take a free bubble');
const BUY_BUBBLE = named('buy a bubble');
const WATCH_FOR_BUBBLE = named('watch for a bubble');
/**
 * Moves that remove a bubble without bursting it. The set accepts unknown values so that the name
 * of a missing move can be looked up too.
 */
const takingMoves: ReadonlySet<unknown> = new Set([TAKE_BUBBLE, BUY_BUBBLE, WATCH_FOR_BUBBLE]);
/** Seconds that a bubble must still last, so that the finger reaches it in time. */
const MARGIN = 15;

export const feature = defineBotFeature(({ temperament }) => ({
  tactics: { collect: ({ data }) => takeBubble(data.gameBubbles.find(({ isFree }) => isFree)) },
  whims: [
    ({ data }) => {
      const bubble = data.gameBubbles.find(({ secondsLeft }) => secondsLeft > MARGIN);
      // A player who pays never watches a video here, even if the bubble turns out to be too
      // expensive.
      return temperament.pays
        ? takeBubble(bubble)
        : temperament.watchesVideos && watchVideoForBubble(bubble);
    },
  ],
  explainChangesFromNow() {
    const before = bubbleIdsOn(mainBoard());
    return (open, move) => {
      const left = bubbleIdsOn(mainBoard());
      const gone = before.filter((id) => !left.includes(id)).length;
      // Each bubble that is gone accounts for one stardust, except the one that the move itself
      // took. If three are gone after a bubble was bought, two stardust are explained; after a
      // mere wait, it would be three.
      open.explain([[STARDUST, gone - Number(takingMoves.has(move?.name))]]);
    };
  },
}));

function takeBubble(bubble: GameBoardBubble | undefined): Move | undefined {
  const offer = bubble && offersFor(mainBoard(), bubble.item).find(({ by }) => by !== 'video');
  // A price equal to the balance is still affordable.
  if (!bubble || !offer || offer.price > balanceOf(ResourceType.Diamond)) return undefined;
  const { item, isFree } = bubble;
  return {
    name: isFree ? TAKE_BUBBLE : BUY_BUBBLE,
    change: [
      [item.itemId, 1],
      [resourceName(ResourceType.Diamond), isFree ? 0 : -item.itemConfig.bubblePrice],
    ],
    byRules: () => payAndPerformAction(mainBoard(), { item, offer }),
    byTouch: (touch) => tapOffer(touch, bubble, offer),
  };
}

function watchVideoForBubble(bubble: GameBoardBubble | undefined): Move | undefined {
  const offer = bubble && offersFor(mainBoard(), bubble.item).find(({ by }) => by === 'video');
  if (!bubble || !offer) return undefined;
  const { item } = bubble;
  // Runs as the callback of the video or coupon, not when the move is created.
  const accept = () => payAndPerformAction(mainBoard(), { item, offer });
  return videoMove({
    name: WATCH_FOR_BUBBLE,
    change: [[item.itemId, 1]],
    byRules: () => earnByVideoOrCoupon(RewardAdSpot.BoardItemUnlock, accept),
    byTouch: (touch) => tapOffer(touch, bubble, offer),
  });
}

async function tapOffer(touch: Touch, bubble: GameBoardBubble, { by }: ItemOffer): Promise<void> {
  // The bubble may still be flying to its place.
  touch.wait(1);
  touch.tapNow(boardView().toScreen(bubble.position));
  // The button's name ends with the kind of offer, so a video offer taps `unlock_video`.
  await touch.tap(`unlock_${by}`);
}
