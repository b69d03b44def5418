import { acceptOffer } from '../../../src/board/model/accept-offer';
import { offersFor } from '../../../src/board/model/item-offers';
import { mainBoard } from '../board-snapshot';
import { defineBotFeature } from '../feature';
import { declareMoves } from '../move-names';
import { boardView } from '../touch';

const named = declareMoves('board', { all: ['take a free bubble'] });

/** What a bubble leaves behind when it bursts. */
const STARDUST = '10215';
export const TAKE_BUBBLE = named('take a free bubble');

const bubbleIds = (): string[] => mainBoard().gameBubbles.map(({ id }) => id);

export const feature = defineBotFeature(() => ({
  tactics: {
    collect({ data }) {
      const bubble = data.gameBubbles.find(({ isFree }) => isFree);
      const [offer] = bubble ? offersFor(data, bubble) : [];
      return (
        bubble &&
        offer && {
          name: TAKE_BUBBLE,
          change: [[bubble.item.itemId, 1]],
          byRules: () => acceptOffer(data, { choice: bubble, item: bubble.item, offer }),
          async byTouch(touch) {
            // It may still be on its way there.
            touch.wait(1);
            touch.tapNow(boardView().toScreen(bubble.position));
            await touch.tap('unlock_free');
          },
        }
      );
    },
  },
  watch() {
    const before = bubbleIds();
    return (open, move) => {
      const left = bubbleIds();
      const gone = before.filter((id) => !left.includes(id)).length;
      open.explain([[STARDUST, gone - Number(move?.name === TAKE_BUBBLE)]]);
    };
  },
}));
