import { BoardType } from '../../../board/model/game-board-define';
import type { GameBoardGrid } from '../../../board/model/game-board-grid';
import { boardHooks } from '../../../board/model/ports';
import type { BoardCell } from '../../../board/view/board-cell';
import { GameBoardView } from '../../../board/view/game-board-view';
import { AudioPath } from '../../../core/audio-path';
import { Entry } from '../../../core/entry';
import type { Scope } from '../../../core/port';
import { tip } from '../../../core/tips-manager';
import {
  type Node,
  type Point,
  type Prefab,
  random,
  timers,
  tween,
  uiSound,
} from '../../../engine';
import type { CheckerName } from '../../../guide/guide-defines';
import { GuideTrigger } from '../../../guide/guide-trigger';
import { playSoundIfPageUncovered, preloadSounds } from '../../../ui';
import { listen } from '../../common/listen';
import { eventPorts } from '../../common/ports';
import type { BoardPresence } from '../../common/show-while-open';
import { STARTER_BOTTLE } from '../bottles';
import { FireflyEventOverEvent, FireflyEventStartEvent } from '../firefly-define';
import { FireflyEventAnimViewController } from '../firefly-windows';
import { fireflyHooks } from '../ports';

/**
 * Seconds that a firefly flies into the bottle (FLIGHT) or away from the board (ESCAPE), and that a
 * new item needs to land (LANDING).
 */
const FLIGHT = 0.7;
const ESCAPE = 1.1;
const LANDING = 0.5;
/** Seconds for which a bottle shows its full count before the full bottle replaces it. */
const FULL_COUNT = 0.3;
/** After this many fireflies have flown away, a tip reminds the player of the full bottle. */
const LOST_FOR_TIP = 5;
const SWARM_SIZE = 14;

function shownBoard(): GameBoardView | undefined {
  const view = GameBoardView.findByType(BoardType.MAIN);
  return view?.isActive() ? view : undefined;
}

function runGuideSoon(view: GameBoardView, checker: CheckerName, seconds = 0.3): void {
  view.delayCall(seconds, () => GuideTrigger.run(checker));
}

/**
 * Keeps a cell as it looks now until the returned function is called, or until the player touches
 * the cell. Does nothing while the cell's item is dragged or still flies there.
 */
function holdBackChanges({ animationLayer: layer }: GameBoardView, cell: BoardCell): () => void {
  if (!cell.itemView.shownItem) return () => {};
  let isHeldBack = true;
  layer.finishThenRegisterFlight(cell, () => {
    isHeldBack = false;
    cell.resumeUpdates();
  });
  cell.pauseUpdates();
  return () => {
    if (isHeldBack) layer.finishFlight(cell);
  };
}

/** Shows fireflies in the air above the board. They never block a touch. */
export class FireflyFlights implements BoardPresence {
  private prefab!: Prefab;
  private readonly resting: Node[] = [];
  private readonly flying = new Set<Node>();
  private disappearCount = 0;

  install(scope: Scope, prefab: Prefab): void {
    this.prefab = prefab;
    preloadSounds(AudioPath.FIREFLY_FLY, AudioPath.FIREFLY_LIGHT, AudioPath.FIREFLY_LOSE);
    scope.defer(() => {
      for (const node of [...this.resting, ...this.flying]) node.destroy();
    });
    scope.add(fireflyHooks.caught, ({ from, bottle, hasFilled }) => {
      const view = shownBoard();
      if (view && bottle) void this.flyIntoBottle(view, from, bottle, hasFilled);
      else if (view) void this.flyAway(view, from).then(() => this.remindOfFullBottle(view));
    });
    scope.add(boardHooks.produced, (_, { bornItem }) => {
      const view = bornItem?.itemId === STARTER_BOTTLE && shownBoard();
      if (view) runGuideSoon(view, 'FireflyBottleGetChecker', LANDING);
    });
    listen(scope, FireflyEventStartEvent, (vector) => void this.showSwarmArrival(vector));
    listen(scope, FireflyEventOverEvent, () => {
      shownBoard()?.refresh();
      if (eventPorts.isBoardWatched()) tip('tips_firefly05');
    });
  }

  /**
   * Lets a firefly fly into a bottle. The bottle shows its old level until the firefly has arrived,
   * or until the player touches the bottle.
   */
  private async flyIntoBottle(
    view: GameBoardView,
    from: GameBoardGrid,
    bottle: GameBoardGrid,
    hasFilled: boolean,
  ): Promise<void> {
    const cell = view.cellOf(bottle);
    const showLevel = holdBackChanges(view, cell);
    uiSound.play(AudioPath.FIREFLY_FLY);
    await this.fly(view, from.center, bottle.center, FLIGHT);
    if (hasFilled && view.isValid()) {
      cell.redrawShownItem();
      cell.itemView.play('hop');
      await timers.sleep(FULL_COUNT);
    }
    if (!view.isValid()) return;
    showLevel();
    cell.itemView.play('hop');
    view.animationLayer.playEffect(hasFilled ? 'merge' : 'born', bottle.center);
    if (hasFilled) playSoundIfPageUncovered(view, AudioPath.FIREFLY_LIGHT);
    runGuideSoon(view, hasFilled ? 'FireflyBottleAchievedChecker' : 'FireflyCatchChecker');
  }

  private async flyAway(view: GameBoardView, { center }: GameBoardGrid): Promise<void> {
    uiSound.play(AudioPath.FIREFLY_LOSE);
    const away = { x: center.x + random.integerBetween(-140, 140), y: center.y + 260 };
    await this.fly(view, center, away, ESCAPE);
  }

  /** After a firefly has flown away, a tip or a lesson may explain that the bottle is full. */
  private remindOfFullBottle(view: GameBoardView): void {
    if (!view.isValid()) return;
    this.disappearCount = (this.disappearCount + 1) % LOST_FOR_TIP;
    if (this.disappearCount === 0 && view.isActive()) tip('tips_firefly03');
    runGuideSoon(view, 'FireflyCatchWithFullBottleChecker');
  }

  /**
   * Lets the fireflies of a swarm fly from all around the board to their producer, which is lit only
   * when they have arrived. Meanwhile, a banner announces the swarm.
   */
  private async showSwarmArrival(vector: Point): Promise<void> {
    const view = shownBoard();
    const grid = view?.boardData.gameBoard.gridAt(vector);
    if (!view || !grid) return;
    const showLight = holdBackChanges(view, view.cellOf(grid));
    const { width, height } = view.animationLayer.node;
    const flights = Array.from({ length: SWARM_SIZE }, (_, index) => {
      const angle = (2 * Math.PI * index) / SWARM_SIZE;
      const from = {
        x: (width / 2) * (1 + Math.cos(angle)),
        y: (height / 2) * (1 + Math.sin(angle)),
      };
      return this.fly(view, from, grid.center, random.integerBetween(1, 1.7));
    });
    const news = Entry.require(FireflyEventAnimViewController).showStarAnimation();
    await Promise.all(flights);
    if (view.isValid()) {
      showLight();
      view.animationLayer.playEffect('merge', grid.center);
    }
    await news;
    if (view.isValid()) runGuideSoon(view, 'FireflyEventAppearChecker', 0);
  }

  /** Flies one firefly in an arc. It grows at the start and shrinks at the end. */
  private async fly(view: GameBoardView, from: Point, to: Point, seconds: number): Promise<void> {
    const node = this.resting.pop() ?? this.prefab.instantiate();
    this.flying.add(node);
    view.animationLayer.node.addChild(node);
    const bow = {
      x: (from.x + to.x) / 2 + random.integerBetween(-120, 120),
      y: Math.max(from.y, to.y) + random.integerBetween(90, 190),
    };
    const size = tween(node)
      .to(seconds * 0.25, { scale: 1.1 }, { easing: 'backOut' })
      .delay(seconds * 0.5)
      .to(seconds * 0.25, { scale: 0.2 }, { easing: 'sineIn' });
    const way = tween(node).bezierTo(seconds, bow, to, { easing: 'sineInOut' });
    node.setPosition(from.x, from.y).setScale(0.2).angle = to.x > from.x ? -20 : 20;
    const hasArrived = await tween(node).parallel(way, size).start().done;
    this.flying.delete(node);
    if (!hasArrived) return;
    node.removeFromParent();
    this.resting.push(node);
  }
}
