import { orders } from '../../../src/board/model/ports';
import { ProduceItem } from '../../../src/board/model/produce-item';
import type { GameBoardView } from '../../../src/board/view/game-board-view';
import { Finger } from '../../../src/engine/host/node/finger';
import { type Frame, Mask, Node, Sprite, takeSnapshot } from '../../../src/engine/index';
import { fillBoard, gridAt, idOf, openBoard, pointOf, prepareBoards } from '../board-stand';
import type { Scene, Stand } from '../scene';

/** The board alone, as a new player finds it; --state: full, dragging, merging, strip, prompts. */
export const scene: Scene = async (stand) => {
  await prepareBoards(stand.load);
  const board = await openBoard(stand.root, stand.load);
  states[stand.state]?.(board, new Finger(stand.screen), stand);
};

type Play = (board: GameBoardView, finger: Finger, stand: Stand) => void;

const states: Readonly<Record<string, Play>> = {
  full: (board) => {
    orders.getAllNeedItemIds = () => ['tea4', 'fruit2', 'dessert7'].map(idOf);
    fillBoard(board);
    const toolbox = gridAt(board, 3, 2);
    if (toolbox.item instanceof ProduceItem) {
      toolbox.item.produceCount = 0;
      toolbox.item.recover();
    }
    board.changed();
    board.selectBoardGrid(toolbox);
  },
  dragging: (board, finger, stand) => {
    const { screen } = stand;
    states.full?.(board, finger, stand);
    const from = pointOf(board, 2, 3);
    const to = pointOf(board, 4, 3);
    finger.press(from);
    screen.wait(0.1);
    for (let step = 1; step <= 12; step++) {
      finger.moveTo({ x: from.x + ((to.x - from.x - 30) * step) / 12, y: from.y + 20 });
      screen.wait(0.016);
    }
    screen.wait(0.02);
  },
  /** The moment when two things have met. */
  merging: (board, finger, stand) => {
    const { screen } = stand;
    states.dragging?.(board, finger, stand);
    finger.moveTo(pointOf(board, 4, 3)).release();
    screen.wait(0.18);
  },
  /** What the player sees of a merge, a frame each. */
  strip: (board, finger, stand) => {
    const { screen, root } = stand;
    states.dragging?.(board, finger, stand);
    const at = gridAt(board, 4, 3).center;
    finger.moveTo(board.toScreen({ x: at.x - 38, y: at.y + 12 }));
    const shots: Frame[] = [];
    const shoot = () => shots.push(takeSnapshot(board.node));
    shoot();
    finger.release();
    for (let frame = 0; frame < 29; frame++) {
      shoot();
      screen.wait(1 / 60);
    }
    board.node.destroy();
    for (const [index, frame] of shots.entries()) {
      const window = new Node('shot').setSize(146, 206);
      window.addComponent(Mask);
      const column = index % 5;
      window.setPosition(column * 150 - 300, 690 - Math.floor(index / 5) * 210);
      const shot = new Node('board').setPosition(frame.width / 2 - at.x, frame.height / 2 - at.y);
      shot.addComponent(Sprite).frame = frame;
      window.addChild(shot);
      root.addChild(window);
    }
  },
  prompts: (board, finger, stand) => {
    const { screen } = stand;
    states.full?.(board, finger, stand);
    screen.wait(3.28);
  },
};
