import { BoardController } from '../board/model/board-controller';
import { BoardType } from '../board/model/game-board-define';
import { Entry } from '../core/entry';
import {
  Button,
  isTouchable,
  Label,
  listenersAt,
  type Node,
  type Point,
  registeredName,
  ScrollView,
  stage,
  strayTaps,
  TouchBlocker,
} from '../engine';
import { GuideManager } from '../guide/guide-manager';
import { centerOf } from '../guide/tutorial-defines';
import { TutorialOption } from '../guide/tutorial-option';
import { LoginTask } from '../platform/login/login-task';
import { type AnyViewController, BaseViewController } from '../ui';

/** Something that a finger can use now: a button, or a list that can be scrolled. */
export interface Control extends Point {
  /**
   * The names of the node and its ancestors, without the stage's root. All functions that take a
   * path accept it.
   */
  readonly path: string;
  readonly scrolls?: 'x' | 'y';
}

export interface GameInspector {
  /** Returns the middle of the first visible node with this path, in the page's pixels. */
  where(path: string): { x: number; y: number } | null;
  /**
   * Like `where`, but only finds nodes that a tap can reach: no window, mask or curtain covers
   * them, and the player has had time to see them. The game ignores earlier taps, and it waits
   * longer for buttons that cost something.
   */
  reach(path: string): { x: number; y: number } | null;
  controls(): Control[];
  /** The names of all windows and pages of the game, and of those that are open. */
  views(): { all: string[]; open: string[] };
  /** Opens a window or page, even if the player couldn't get there now. */
  show(name: string, param?: unknown): void;
  hide(name: string): void;
  /** Returns the text of the label with this path. */
  text(path: string): string | null;
  playerId(): string;
  /**
   * The ids of all items on the current board that can be moved, by the names of their cells'
   * nodes: { item_4_5: '10004' }.
   */
  items(): Record<string, string>;
  /**
   * The step of a guide that blocks the screen and waits for the player. It contains the point to
   * tap, or the start and the end of a drag.
   */
  guideStep(): { id: string; points: Point[] } | null;
}

export function createGameInspector(canvas: HTMLCanvasElement): GameInspector {
  const onPage = ({ x, y }: Point): Point => {
    const page = canvas.getBoundingClientRect();
    return { x: page.left + x * stage.scale, y: page.top + (stage.size.height - y) * stage.scale };
  };
  return {
    where(path) {
      const found = findVisible(path);
      return found && onPage(centerOf(found.worldBounds));
    },
    reach(path) {
      const found = findVisible(path, isUncovered);
      return found && onPage(centerOf(found.worldBounds));
    },
    controls: () =>
      [...stage.root.walk()].filter(isTouchable).flatMap((node) => {
        const middle = centerOf(node.worldBounds);
        const reach = node.getComponent(ScrollView)?.maxOffset;
        const scrolls = reach?.y ? 'y' : reach?.x ? 'x' : undefined;
        const isButton = listensToTaps(node) && !node.getComponent(TouchBlocker);
        const isOnTop = () => listenersAt(stage.root, middle).find(listensToTaps) === node;
        const isControl = scrolls ? isUncovered(node) : isButton && isOnTop();
        return isControl ? { path: pathOf(node), scrolls, ...onPage(middle) } : [];
      }),
    views: () => ({
      all: viewControllers().map(viewNameOf),
      open: viewControllers()
        .filter(({ view }) => view?.isActive())
        .map(viewNameOf),
    }),
    show: (name, param) => controllerOf(name)?.showView(param),
    hide: (name) => controllerOf(name)?.hideView(),
    text: (path) => findVisible(path)?.getComponent(Label)?.string ?? null,
    guideStep() {
      const step = Entry.getManager(GuideManager)?.running;
      if (!step?.configModel.force || step.isOutcomePending) return null;
      const touched = step.shapes.slice(0, step.optionFlags & TutorialOption.Drag ? 2 : 1);
      const points = touched.flatMap((shape) => (shape ? onPage(centerOf(shape)) : []));
      return { id: step.configId, points };
    },
    playerId: () => LoginTask.userData?.playerData.userId ?? '',
    items: () => {
      const board = BoardController.boardDatas.get(BoardController.curBoardType ?? BoardType.MAIN);
      const grids = board?.gameBoard.boardGrids ?? [];
      return Object.fromEntries(
        grids.flatMap(({ freeItem, vector: { x, y } }) =>
          freeItem ? [[`item_${x + 1}_${y + 1}`, freeItem.itemId]] : [],
        ),
      );
    },
  };
}

const viewControllers = (): AnyViewController[] =>
  Entry.instance?.controllersDerivedFrom(BaseViewController) ?? [];

const controllerOf = (name: string): AnyViewController | undefined =>
  viewControllers().find((one) => viewNameOf(one) === name);

/**
 * Returns the controller's name without "Controller". Several controllers may share a view, but
 * each has a name of its own.
 */
const viewNameOf = (controller: AnyViewController): string =>
  (registeredName(controller) ?? '').replace('Controller', '');

const listensToTaps = (node: Node): boolean =>
  node.hasListener('touch-start') || node.hasListener('touch-end');

const pathOf = ({ parent, name }: Node): string =>
  parent && parent !== stage.root ? `${pathOf(parent)}/${name}` : name;

function findVisible(path: string, fits?: (node: Node) => boolean): Node | null {
  for (const node of stage.root.walk()) {
    const found = node.find(path);
    if (found?.activeInHierarchy && (!fits || fits(found))) return found;
  }
  return null;
}

function isUncovered(node: Node): boolean {
  const isDeliberate = node.getComponent(Button)?.deliberate;
  if (!isTouchable(node) || strayTaps.isTooNewToTap(node, isDeliberate)) return false;
  const listeners = listenersAt(stage.root, centerOf(node.worldBounds));
  const blocker = listeners.find((one) => one.getComponent(TouchBlocker));
  if (!blocker || [...node.walk()].includes(blocker)) return true;
  const order = [...stage.root.walk()];
  return order.indexOf(blocker) < order.indexOf(node);
}
