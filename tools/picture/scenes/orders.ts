import { BoardController } from '../../../src/board/model/board-controller';
import { BoardType } from '../../../src/board/model/game-board-define';
import { ItemFactory } from '../../../src/board/model/item-factory';
import { loadItemSprite } from '../../../src/board/model/item-sprites';
import { GameBoardView } from '../../../src/board/view/game-board-view';
import { override } from '../../../src/core/port';
import { Mask, Node, Sprite, takeSnapshot } from '../../../src/engine/index';
import { PlayerManager } from '../../../src/player/player-manager';
import { GetType } from '../../../src/player/resource-type';
import { eventBoards, taskPorts } from '../../../src/tasks/ports';
import { TaskState, TaskType } from '../../../src/tasks/task-interface';
import { TaskManager } from '../../../src/tasks/task-manager';
import { TaskView } from '../../../src/tasks/task-view';
import { startGame } from '../open-game';
import type { Scene, Stand } from '../scene';

/** Stalls over a board; --state: start, full, lead (with the buttons at the left), served (a film). */
export const scene: Scene = async (stand) => {
  const { screen, state } = stand;
  await startGame(stand);
  if (state && state !== 'start') openOrders();
  if (state === 'lead') {
    override(taskPorts, { canBuild: () => true });
    override(eventBoards, { cup: { isOpen: () => true, enter: () => {} } });
    const { unclaimedData } = PlayerManager.instance.userData;
    for (const id of ['10182', '10182', '10221']) unclaimedData.addItem(id, GetType.Task);
  }
  const strip = await openScreen(stand);
  await screen.until(loadItemSprite('10051'));
  screen.wait(1.2);
  if (state === 'served') await film(strip, stand);
};

/** Some orders far into the game; all that the first one wants is there, and parts of the others. */
export function openOrders(): void {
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

export async function openScreen({ root, load }: Pick<Stand, 'root' | 'load'>): Promise<TaskView> {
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

/** What the player sees of a delivery: ten pictures a second. */
async function film(strip: TaskView, { root, screen }: Stand): Promise<void> {
  const shots = [takeSnapshot(root)];
  strip.noviceCompleteFirstTask();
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
