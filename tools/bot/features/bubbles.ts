import { acceptOffer } from '../../../src/board/model/accept-offer';
import type { GameBoardBubble } from '../../../src/board/model/game-board-bubble';
import { offersFor } from '../../../src/board/model/item-offers';
import { ResourceType } from '../../../src/player/resource-type';
import { balanceOf, mainBoard } from '../board-snapshot';
import { defineBotFeature, type Move } from '../feature';
import { resource } from '../ledger';
import { declareMoves } from '../move-names';
import { boardView } from '../touch';

const named = declareMoves('board', { all: ['take a free bubble'], paying: ['buy a bubble'] });

/** What a bubble leaves behind when it bursts. */
const STARDUST = '10215';
export const TAKE_BUBBLE = named('take a free bubble');
const BUY_BUBBLE = named('buy a bubble');
/** Seconds that a bubble has to last until the finger is there. */
const MARGIN = 15;

const bubbleIds = (): string[] => mainBoard().gameBubbles.map(({ id }) => id);

export const feature = defineBotFeature(({ temperament }) => ({
  tactics: { collect: ({ data }) => take(data.gameBubbles.find(({ isFree }) => isFree)) },
  whims: [
    ({ data }) =>
      temperament.pays && take(data.gameBubbles.find(({ secondsLeft }) => secondsLeft > MARGIN)),
  ],
  watch() {
    const before = bubbleIds();
    return (open, move) => {
      const left = bubbleIds();
      const gone = before.filter((id) => !left.includes(id)).length;
      const isTaken = move?.name === TAKE_BUBBLE || move?.name === BUY_BUBBLE;
      open.explain([[STARDUST, gone - Number(isTaken)]]);
    };
  },
}));

function take(bubble: GameBoardBubble | undefined): Move | undefined {
  const offer = bubble && offersFor(mainBoard(), bubble).find(({ by }) => by !== 'video');
  if (!bubble || !offer || offer.price > balanceOf(ResourceType.Diamond)) return undefined;
  const { item, isFree } = bubble;
  return {
    name: isFree ? TAKE_BUBBLE : BUY_BUBBLE,
    change: [
      [item.itemId, 1],
      [resource(ResourceType.Diamond), isFree ? 0 : -item.itemConfig.bubblePrice],
    ],
    byRules: () => acceptOffer(mainBoard(), { choice: bubble, item, offer }),
    async byTouch(touch) {
      // It may still be on its way there.
      touch.wait(1);
      touch.tapNow(boardView().toScreen(bubble.position));
      // A price that has just come up ignores taps.
      if (!isFree) touch.wait(0.7);
      await touch.tap(`unlock_${offer.by}`);
    },
  };
}
