import { BoardController } from '../../../src/board/model/board-controller';
import { BoardType } from '../../../src/board/model/game-board-define';
import { ItemFactory } from '../../../src/board/model/item-factory';
import { loadItemSprite } from '../../../src/board/model/item-sprites';
import { player } from '../../../src/board/model/ports';
import { GameBoardView } from '../../../src/board/view/game-board-view';
import { boardPorts } from '../../../src/board/view/ports';
import { Entry } from '../../../src/core/entry';
import { overrideSlot } from '../../../src/core/port';
import { Mask, Node, Sprite, takeSnapshot, timers } from '../../../src/engine/index';
import { PlayerManager } from '../../../src/player/player-manager';
import { GetType } from '../../../src/player/resource-type';
import { eventBoards, taskPorts } from '../../../src/tasks/ports';
import { rewardKinds } from '../../../src/tasks/reward-kinds';
import { TaskRewardType, TaskState, TaskType } from '../../../src/tasks/task-interface';
import { TaskManager } from '../../../src/tasks/task-manager';
import { TaskView } from '../../../src/tasks/task-view';
import { BoardOrderViewController } from '../../../src/tasks/warehouse/board-order-view-controller';
import { startGame } from '../open-game';
import type { Scene, SceneContext } from '../scene';

/**
 * The order strip above a board. `--state`:
 *
 * - start: the strip of a new player
 * - full: several orders
 * - lead: also the buttons at the left end
 * - events: also entrances, a sale and many rewards
 * - waiting: the list of items that wait for the board
 * - warehouse: the question whether to take items from the warehouse
 * - served: a delivery in several pictures
 */
export const scene: Scene = async (context) => {
  const { screen, state } = context;
  await startGame(context);
  if (state && state !== 'start') openSampleOrdersWithItems();
  if (state && state !== 'start' && state !== 'served') overrideSlot(player, { level: () => 12 });
  if (['lead', 'events', 'waiting'].includes(state)) {
    overrideSlot(taskPorts, { canBuild: () => true });
    const { unclaimedData } = PlayerManager.instance.userData;
    for (const id of ['10182', '10182', '10221']) unclaimedData.addItem(id, GetType.Task);
  }
  if (state === 'events') addEvents();
  const strip = await openScreen(context);
  await screen.runUntilSettled(loadItemSprite('10051'));
  await screen.runUntilSettled(timers.sleep(1.2));
  if (state === 'served') await film(strip, context);
  if (state === 'waiting') {
    void strip.unclaimedBtn.openUnclaimedList();
    await screen.runUntilSettled(timers.sleep(1));
  }
  if (state === 'warehouse') {
    void Entry.require(BoardOrderViewController).tryTakeItemFromWareHouse(() => [
      '10053',
      '10182',
      '10182',
    ]);
    await screen.runUntilSettled(timers.sleep(1.5));
  }
};

/**
 * Shows what live events change in the strip: an entrance to another board, a sale, and rewards of
 * their own.
 */
function addEvents(): void {
  overrideSlot(eventBoards, { cup: { isOpen: () => true, enter: () => {} } });
  overrideSlot(boardPorts, { bargainLabelFor: () => '-30%' });
  overrideSlot(rewardKinds, {
    [TaskRewardType.RosePassItem]: { itemId: () => '10054', pay: () => {} },
    [TaskRewardType.ChefPassValue]: { picture: () => 'icon/gem-stone', pay: () => {} },
  });
}

/**
 * Opens some orders from late in the game. The board gets all items for the first order, and some
 * of the items for the others.
 */
export function openSampleOrdersWithItems(): void {
  const handler = TaskManager.instance.getTaskHandler(TaskType.MainTask);
  const ids = ['40003', '40018', '40015', '40022'];
  for (const id of ids) handler?.setTaskStateWithId(id, TaskState.DoTasking);
  const grids = BoardController.boardDatas.get(BoardType.MAIN)?.gameBoard.boardGrids ?? [];
  const free = grids.filter(({ isEmpty }) => isEmpty);
  const wanted = ids.flatMap((id) => handler?.getTaskById(id)?.taskItems ?? []);
  for (const [index, { goodId }] of wanted.slice(0, 4).entries()) {
    const grid = free[index];
    if (grid) grid.item = ItemFactory.createItem(goodId);
  }
}

async function openScreen({ root, load }: Pick<SceneContext, 'root' | 'load'>): Promise<TaskView> {
  const stripNode = (await load('prefab', 'task_view')).instantiate();
  const boardNode = (await load('prefab', 'board-2/game_board')).instantiate();
  root.addChild(stripNode).addChild(boardNode);
  const top = root.height / 2;
  stripNode.y = top - 334;
  const board = new GameBoardView();
  board.boardData = BoardController.boardDatas.get(BoardType.MAIN) ?? board.boardData;
  boardNode.setAnchor(0.5, 1).y = top - 486;
  board.bindNode(boardNode);
  const strip = new TaskView();
  strip.bindNode(stripNode);
  board.onOpen();
  strip.onOpen();
  return strip;
}

/** Fills the screen with pictures of a delivery, ten for each second. */
async function film(strip: TaskView, { root, screen }: SceneContext): Promise<void> {
  const shots = [takeSnapshot(root)];
  void strip.noviceCompleteFirstTask();
  for (let shot = 0; shot < 15; shot++) {
    for (let frame = 0; frame < 6; frame++) {
      screen.wait(1 / 60);
      await new Promise((resolve) => setImmediate(resolve));
    }
    shots.push(takeSnapshot(root));
  }
  for (const child of [...root.children]) child.active = false;
  for (const [index, frame] of shots.entries()) {
    const window = new Node('shot').setSize(370, 196);
    window.addComponent(Mask);
    window.setPosition((index % 2) * 374 - 187, 700 - Math.floor(index / 2) * 200);
    const shot = new Node('shot').setPosition(0, -215).setScale(0.5);
    shot.addComponent(Sprite).frame = frame;
    window.addChild(shot);
    root.addChild(window);
  }
}

scene.shots = ['full', 'lead', 'events', 'waiting', 'warehouse'];
