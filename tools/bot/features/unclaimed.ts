/*
 * Moves items that wait in a box onto the board once more than `FEW_EMPTY_CELLS` cells are empty.
 * The `unpack` tactic takes the first item in the box of the snapshot's board type, and `claim`
 * turns it into a move that either calls the game's rules directly or taps through the item list.
 */
import type { BoardType } from '../../../src/board/model/game-board-define';
import { PlayerManager } from '../../../src/player/player-manager';
import type { UnclaimedData } from '../../../src/player/unclaimed-data';
import { claimUnclaimedItem } from '../../../src/tasks/claim-item';
import { unclaimedItemBoxes } from '../../../src/tasks/ports';
import { type BoardSnapshot, FEW_EMPTY_CELLS, NOWHERE } from '../board-snapshot';
import { defineBotFeature, type Move } from '../feature';
import { declareMoves } from '../move-names';
import { NotShownError } from '../touch';
import { visibleNode, visibleNodes } from '../visible-nodes';

const named = declareMoves('board', { all: ['claim an item'] });

const mainBox = () => PlayerManager.instance.userData.unclaimedData.unclaimedItemData;

/** The box of items that wait for an empty cell. */
export const feature = defineBotFeature(() => ({
  holdings: () => mainBox().datas.map(({ itemId, count }) => [itemId, count]),
  tactics: { unpack: claimWaitingItem },
}));

export function claimWaitingItem({
  emptyCells,
  data: { boardType },
}: BoardSnapshot): Move | undefined {
  const box = unclaimedItemBoxes[boardType]?.();
  return box?.firstItemId && emptyCells > FEW_EMPTY_CELLS
    ? claim(boardType, box, box.firstItemId)
    : undefined;
}

const claim = (boardType: BoardType, box: UnclaimedData, itemId: string): Move => ({
  name: named('claim an item'),
  byRules: () => claimUnclaimedItem(boardType, itemId, NOWHERE),
  async byTouch(touch) {
    const count = box.countOf(itemId);
    // An unchanged count means that the claim hasn't happened: if 3 were waiting, a successful tap
    // leaves 2. A dead touch counts as not waiting, so it causes neither another tap nor the error
    // below.
    const isWaiting = () => !touch.isDead && box.countOf(itemId) === count;
    await touch.tap('unclaimed_item_btn');
    touch.wait(0.5);
    const row = box.datas.findIndex((one) => one.itemId === itemId);
    if (isWaiting()) await touch.tap(() => visibleNodes('unclaimed_item')[row]);
    await touch.handleWindowsUntil(() => {
      // Runs repeatedly: while the list is still visible, it taps a fixed point and returns false.
      if (!visibleNode('unclaimed_item_list_view')) return true;
      touch.tapNow({ x: 375, y: 40 });
      return false;
    });
    // A reward may have opened on top of the list and taken the tap.
    if (isWaiting())
      throw new NotShownError(`Item ${itemId} is still in its box after a tap on it.`);
  },
});
