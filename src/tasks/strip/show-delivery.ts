import { ItemFactory } from '../../board/model/item-factory';
import { cellPositions } from '../../board/model/ports';
import { GameBoardView } from '../../board/view/game-board-view';
import type { BaseTaskBottom } from '../order-cards/base-task-bottom';
import type { Delivery } from '../task-manager';

/** The scale of a delivered item when it reaches the order card. */
const ON_CARD = 0.85;

/**
 * Shows how the delivered items fly to the card, and the rewarded items from it. In the model, all
 * of them are already in their places.
 */
export function showDelivery(
  { task, boardType, taken, gifts }: Delivery,
  card: BaseTaskBottom,
): void {
  const board = GameBoardView.findByType(boardType);
  if (!board?.isActive()) return;
  const warehouse = board.toBoard(cellPositions.wareHouseButtonPoint() ?? card.node.worldPosition);
  const arrivals = taken.map(async ({ item, grid }, index) => {
    if (!item) return;
    const slot = card.slotPositionAtRest(index);
    await board.moves.flyToScreenPoint(item, grid?.center ?? warehouse, slot, ON_CARD);
    // The player may have left the board during the flight.
    if (!board.isActive()) return;
    board.animationLayer.playEffect('merge', board.toBoard(slot));
    card.passItemToReceiver(task, index);
  });
  const from = board.toBoard(card.rewardFlightStart);
  for (const { itemId, grid } of gifts) {
    const item = grid?.item ?? ItemFactory.createItem(itemId);
    if (item && grid) board.moves.flyToPlace({ item, putGrid: grid }, from);
    else if (item) void board.moves.flyToWaitingPlace(item, from, Promise.all(arrivals));
  }
  board.showChanges();
}
