import { ClientConfigManager, gameConfigAsset } from '../../../src/config/client-config-manager';
import { AssetsManager } from '../../../src/core/assets/assets-manager';
import { Entry } from '../../../src/core/entry';
import '../../../src/core/event-manager';
import '../../../src/core/recycle-pool-manager';
import '../../../src/core/tick-manager';
import '../../../src/core/timer-manager';
import { BoardData } from '../../../src/board/model/board-data';
import { BoardType } from '../../../src/board/model/game-board-define';
import type { GameBoardGrid } from '../../../src/board/model/game-board-grid';
import { ItemState } from '../../../src/board/model/item-define';
import { ItemFactory } from '../../../src/board/model/item-factory';
import { loadItemSprite } from '../../../src/board/model/item-sprites';
import { orders } from '../../../src/board/model/ports';
import { ProduceItem } from '../../../src/board/model/produce-item';
import { GameBoardView } from '../../../src/board/view/game-board-view';
import { MergeItemModel } from '../../../src/config/models';
import {
  type Frame,
  Mask,
  Node,
  type Point,
  Sprite,
  stage,
  takeSnapshot,
} from '../../../src/engine';
import { Finger } from '../../../src/engine/host/node/finger';
import type { Scene, Stand } from '../scene';

const managers = [
  'AssetsManager',
  'TimerManager',
  'EventManager',
  'RecyclePoolManager',
  'TickManager',
];

/** The board alone, as a new player finds it; --state: dragging, merging, full, prompts. */
export const scene: Scene = async (stand) => {
  const board = await openBoard(stand);
  const finger = new Finger(stand.screen);
  await states[stand.state || 'start']?.(board, finger, stand);
};

export async function openBoard({ root, load, screen }: Stand): Promise<GameBoardView> {
  const entry = stage.root.addComponent(Entry);
  for (const name of managers) entry.createManager(name);
  Object.assign(AssetsManager.instance, { loadAtlasAsync: (path: string) => load('atlas', path) });
  gameConfigAsset.read = () => load('bytes', 'game_config');
  await ClientConfigManager.loadBytes();

  const view = new GameBoardView();
  view.boardData = new BoardData(BoardType.MAIN);
  const node = (await load('prefab', 'board-2/game_board')).instantiate();
  root.addChild(node);
  view.bindNode(node);
  view.onOpen();
  await screen.until(Promise.all(MergeItemModel.modelsArray.map(({ id }) => loadItemSprite(id))));
  return view;
}

type Play = (board: GameBoardView, finger: Finger, stand: Stand) => void;

/** Things on a board far into the game, row by row from above: "~" is sealed, "?" covered. */
const busy = `
  ?            ?            ?          ?           ?           ?            ?
  ?            ~flower3     ?          ~dessert1   ?           ~meal1       ?
  ~tree2       flower2      ~flower4   dessert1    dessert2    ~dessert3    ?
  ?            flower2      tree4      dessert1    dessert1    tea4         ~clothes2
  ~fruit1      fruit2       power2     kitchen4    wood3       fruit5       meal2
  ?            ~fruit3      fruit1     star3       fruit1      dessert7     ~clothes1
  ?            fruit4       ~tools3    tools6      power1      ~tea6        ?
  ?            ?            ~fruit2    gift2       ~tools2     ?            ?
  ?            ?            ?          ~tools4     ?           ?            ?
`;

const states: Readonly<Record<string, Play>> = {
  start: () => {},
  full: (board) => {
    orders.getAllNeedItemIds = () => ['tea4', 'fruit2', 'dessert7'].map(idOf);
    fill(board, busy);
    const toolbox = gridAt(board, 3, 2);
    if (toolbox.item instanceof ProduceItem) {
      toolbox.item.produceCount = 0;
      toolbox.item.recover();
    }
    board.changed();
    board.selectBoardGrid(toolbox);
  },
  dragging: (board, finger, { screen }) => {
    states.full?.(board, finger, { screen } as Stand);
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
  merging: (board, finger, { screen }) => {
    states.dragging?.(board, finger, { screen } as Stand);
    finger.moveTo(pointOf(board, 4, 3)).release();
    screen.wait(0.18);
  },
  /** What the player sees of a merge, a frame each. */
  strip: (board, finger, { screen, root }) => {
    states.dragging?.(board, finger, { screen } as Stand);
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
  prompts: (board, finger, { screen }) => {
    states.full?.(board, finger, { screen } as Stand);
    screen.wait(3.28);
  },
};

function gridAt({ boardData }: GameBoardView, x: number, y: number): GameBoardGrid {
  const grid = boardData.gameBoard.gridAt({ x, y });
  if (!grid) throw new Error(`There is no cell ${x}, ${y}.`);
  return grid;
}

const pointOf = (board: GameBoardView, x: number, y: number): Point =>
  board.toScreen(gridAt(board, x, y).center);

/** "flower3" is the third thing of the flowers. */
function idOf(name: string): string {
  const [, chain, level] = /^([a-z]+)(\d+)$/.exec(name) ?? [];
  const row = MergeItemModel.modelsArray.find(({ iconRes }) =>
    iconRes.endsWith(`_${chain}_${level}`),
  );
  if (!row) throw new Error(`No table has "${name}".`);
  return row.id;
}

function fill(board: GameBoardView, rows: string): void {
  const lines = rows.trim().split('\n').reverse();
  for (const [y, line] of lines.entries()) {
    for (const [x, entry] of line.trim().split(/\s+/).entries()) {
      const [, mark, name] = /^([?~]?)(\w*)$/.exec(entry) ?? [];
      const item = ItemFactory.createItem(idOf(name || 'flower1'));
      if (!item) throw new Error(`"${entry}" can't be made.`);
      if (mark) item.state = mark === '?' ? ItemState.Invisible : ItemState.Sealed;
      gridAt(board, x, y).item = item;
    }
  }
}
