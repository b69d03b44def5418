import { BoardController } from '../board/model/board-controller';
import { BoardType } from '../board/model/game-board-define';
import { Entry } from '../core/entry';
import {
  Label,
  listenersAt,
  type Node,
  type Point,
  reachable,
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

/** What a finger can work now: a button, or a list with more in it than it shows. */
export interface Control extends Point {
  /** The names of the node and its ancestors, without the stage's root. Works wherever a path is expected. */
  readonly path: string;
  readonly scrolls?: 'x' | 'y';
}

export interface PageView {
  /** The middle of the first node that can be seen and has such a path, in the page's units. */
  where(path: string): { x: number; y: number } | null;
  /**
   * The same for the first one that a tap gets to: no window, mask or curtain lies over it, and nothing
   * has come up only now.
   */
  reach(path: string): { x: number; y: number } | null;
  controls(): Control[];
  /** The names of all windows and screens of the game, and of those that are open. */
  views(): { all: string[]; open: string[] };
  /** Opens one of them, also where no way leads to it now. */
  show(name: string, param?: unknown): void;
  hide(name: string): void;
  /** What the label of that node says. */
  text(path: string): string | null;
  playerId(): string;
  /** What can be moved on the current board, by the names of its cells' nodes: { item_4_5: '10004' }. */
  items(): Record<string, string>;
  /** The step of a guide that holds the screen and waits, with the point to tap, or the two of a drag. */
  guideStep(): { id: string; points: Point[] } | null;
}

export function createPageView(canvas: HTMLCanvasElement): PageView {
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
      [...stage.root.walk()].filter(reachable).flatMap((node) => {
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
      if (!step?.configModel.force || step.isExecuting) return null;
      const touched = step.shapes.slice(0, step.option & TutorialOption.Drag ? 2 : 1);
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

/** Several may share a view, but each has a name of its own. */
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
  if (!reachable(node) || strayTaps.isUnseen(node)) return false;
  const listeners = listenersAt(stage.root, centerOf(node.worldBounds));
  const blocker = listeners.find((one) => one.getComponent(TouchBlocker));
  if (!blocker || [...node.walk()].includes(blocker)) return true;
  const order = [...stage.root.walk()];
  return order.indexOf(blocker) < order.indexOf(node);
}
