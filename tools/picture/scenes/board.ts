import { GameBoardBubble } from '../../../src/board/model/game-board-bubble';
import { BoardType } from '../../../src/board/model/game-board-define';
import { ItemFactory } from '../../../src/board/model/item-factory';
import { orders } from '../../../src/board/model/ports';
import { ProduceItem } from '../../../src/board/model/produce-item';
import type { GameBoardView } from '../../../src/board/view/game-board-view';
import { overrideSlot } from '../../../src/core/port';
import { TickManager } from '../../../src/core/tick-manager';
import { Finger } from '../../../src/engine/host/node/finger';
import {
  type Frame,
  Mask,
  Node,
  type Point,
  Sprite,
  takeSnapshot,
} from '../../../src/engine/index';
import {
  fillWithAdvancedBoard,
  gridAt,
  itemIdNamed,
  openBareBoard,
  screenPointOfCell,
} from '../bare-board';
import { startGame } from '../open-game';
import type { Scene, SceneContext } from '../scene';

/**
 * The board of a new player, without the rest of the screen. `--state` is cup or chef, for the
 * boards of these events, or a key of `states`.
 */
export const scene: Scene = async (context) => {
  await startGame(context);
  const board = await openBareBoard(context.root, context.load, boards[context.state]);
  for (const atlas of ['summer', 'chef']) await context.load('atlas', `${atlas}/icon_merge_items`);
  states[context.state]?.(board, new Finger(context.screen), context);
};

const boards: Readonly<Record<string, BoardType.CUP | BoardType.CHEF>> = {
  cup: BoardType.CUP,
  chef: BoardType.CHEF,
};

type Play = (board: GameBoardView, finger: Finger, context: SceneContext) => void;

const states: Readonly<Record<string, Play>> = {
  full: (board) => {
    overrideSlot(orders, {
      getAllNeedItemIds: () => ['tea4', 'fruit2', 'dessert7'].map(itemIdNamed),
    });
    fillWithAdvancedBoard(board);
    const toolbox = gridAt(board, 3, 2);
    if (toolbox.item instanceof ProduceItem) {
      toolbox.item.produceCount = 0;
      toolbox.item.recover();
    }
    board.showChanges();
    board.selectBoardGrid(toolbox);
  },
  dragging: (board, finger, context) => {
    const { screen } = context;
    states.full?.(board, finger, context);
    const from = screenPointOfCell(board, 2, 3);
    const to = screenPointOfCell(board, 4, 3);
    finger.press(from);
    screen.wait(0.1);
    for (let step = 1; step <= 12; step++) {
      finger.moveTo({ x: from.x + ((to.x - from.x - 30) * step) / 12, y: from.y + 20 });
      screen.wait(0.016);
    }
    screen.wait(0.02);
  },
  /** The moment in which two equal items have met. */
  merging: (board, finger, context) => {
    const { screen } = context;
    states.dragging?.(board, finger, context);
    finger.moveTo(screenPointOfCell(board, 4, 3)).release();
    screen.wait(0.18);
  },
  /** The pictures that a player sees during a merge, frame by frame. */
  'strip-merge': (board, finger, context) => {
    states.dragging?.(board, finger, context);
    const { x, y } = gridAt(board, 4, 3).center;
    finger.moveTo(board.toScreen({ x: x - 38, y: y + 12 }));
    film(board, context, { x, y }, 146, 2, () => finger.release());
  },
  /**
   * A merge on the start board, frame by frame. The ivy releases the merged item, and the cloth
   * flies off the items next to it.
   */
  'strip-free': (board, finger, context) => {
    const flower = ItemFactory.createItem(itemIdNamed('flower1'));
    gridAt(board, 4, 3).item = flower;
    board.showChanges();
    finger.press(screenPointOfCell(board, 4, 3)).moveTo(screenPointOfCell(board, 5, 3));
    context.screen.wait(0.2);
    film(board, context, gridAt(board, 5, 3).center, 240, 3, () => finger.release());
  },
  'strip-produce': (board, finger, context) => {
    finger.tap(screenPointOfCell(board, 3, 4));
    context.screen.wait(0.5);
    const { x, y } = gridAt(board, 3, 4).center;
    film(board, context, { x, y: y + 20 }, 240, 3, () =>
      finger.tap(screenPointOfCell(board, 3, 4)),
    );
  },
  /** Effects that no move on the main board causes, next to each other. */
  bursts: (board, _, { screen }) => {
    const effects = ['sand', 'ice', 'juice', 'open_box', 'open_rare_box'] as const;
    for (const [index, effect] of effects.entries()) {
      board.animationLayer.playEffect(
        effect,
        gridAt(board, 1 + (index % 3) * 2, index < 3 ? 7 : 1).center,
      );
    }
    screen.wait(0.08);
  },
  /** A bubble that bursts in a few seconds. */
  bubble: (board, finger, context) => {
    states.full?.(board, finger, context);
    const cake = ItemFactory.createItem(itemIdNamed('dessert5'));
    if (!cake) return;
    const bubble = new GameBoardBubble(cake);
    bubble.position = gridAt(board, 3, 5).center;
    board.boardData.addBubble(bubble);
    board.bubbleLayer.floatToHarmlessPlace(bubble);
    TickManager.syncTimestamp(TickManager.timestamp + 95);
    board.refresh();
    context.screen.wait(1.2);
  },
  prompts: (board, finger, context) => {
    const { screen } = context;
    states.full?.(board, finger, context);
    screen.wait(3.28);
  },
};

/**
 * Fills the screen with snapshots of the board, each cut to a square around `at`. The first one is
 * taken before `act`, and each later one `frames` frames after the previous one.
 */
function film(
  board: GameBoardView,
  { screen, root }: SceneContext,
  at: Readonly<Point>,
  size: number,
  frames: number,
  act: () => void,
): void {
  const columns = Math.floor(root.width / size);
  const shots: Frame[] = [takeSnapshot(board.node)];
  act();
  while (shots.length < columns * Math.min(5, Math.floor(root.height / size))) {
    screen.wait(frames / 60);
    shots.push(takeSnapshot(board.node));
  }
  board.node.destroy();
  for (const [index, frame] of shots.entries()) {
    const window = new Node('shot').setSize(size - 4, size - 4);
    window.addComponent(Mask);
    const [column, row] = [index % columns, Math.floor(index / columns)];
    window.setPosition(
      (column + 0.5) * size - root.width / 2,
      root.height / 2 - (row + 0.5) * size,
    );
    const shot = new Node('board').setPosition(frame.width / 2 - at.x, frame.height / 2 - at.y);
    shot.addComponent(Sprite).frame = frame;
    window.addChild(shot);
    root.addChild(window);
  }
}

scene.shots = ['', 'full', 'dragging', 'prompts'];
