import { announceChangeAndDiscoveries } from '../board/model/board-change';
import { ItemFactory } from '../board/model/item-factory';
import { putItemInBoard } from '../board/model/move-items';
import { GameBoardView } from '../board/view/game-board-view';
import { AssetsManager } from '../core/assets/assets-manager';
import { PLButton } from '../ui';
import type { TestActions } from '../ui/developer/test-actions';
import type { BaseTask } from './base-task';
import type { BaseTaskBottom } from './order-cards/base-task-bottom';
import { stripHooks } from './ports';
import { TaskView } from './task-view';

const BUTTON = 'gameassets/-views/developer/order_items_btn';

/** Orders need no buttons in the developer panel, because they have theirs on the order cards. */
export const testActions: TestActions = {};

/** The cards that already have a button. */
const equipped = new WeakSet<BaseTaskBottom>();

stripHooks.cardShown.attach((task: BaseTask) => {
  const card = TaskView.instantiate?.cardOf(task);
  if (card && !equipped.has(card)) void addItemsButton(card);
});

/** Adds a button that puts the items of the card's order on the board. */
async function addItemsButton(card: BaseTaskBottom): Promise<void> {
  equipped.add(card);
  const button = (await AssetsManager.instance.loadPrefabAsync(BUTTON)).instantiate();
  if (!card.isValid()) return;
  card.node.addChild(button);
  button.component(PLButton).onTouchEnd = () => putWantedItemsOnBoard(card);
}

function putWantedItemsOnBoard({ task, boardType, node }: BaseTaskBottom): void {
  const board = GameBoardView.findByType(boardType);
  if (!board) return;
  const from = board.toBoard(node.worldPosition);
  for (const { goodId } of task.taskItems) {
    const item = ItemFactory.createItem(goodId);
    if (item) board.moves.flyToPlace(putItemInBoard(board.boardData, item, from), from);
  }
  announceChangeAndDiscoveries(board.boardData);
  board.showChanges();
}
