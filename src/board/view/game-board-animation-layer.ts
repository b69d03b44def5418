import { Entry } from '../../core/entry';
import { RecyclePoolManager } from '../../core/recycle-pool-manager';
import {
  distance,
  type Node,
  type Point,
  type Prefab,
  Skeleton,
  tween,
  tweens,
} from '../../engine';
import type { BaseItem } from '../model/base-item';
import type { BoardCell } from './board-cell';
import { atRest } from './item-motions';
import { ItemView } from './item-view';

/** Names of the bursts in the skeleton "game_board_effects". */
export type BoardEffect =
  | 'merge'
  | 'merge_high'
  | 'born'
  | 'extra_born'
  | 'extra_born_blast'
  | 'speed_up'
  | 'uncover'
  | 'free'
  | 'sand'
  | 'ice'
  | 'juice'
  | 'open_box'
  | 'open_rare_box'
  | 'vanish';

/** How an item flies to its cell. */
export type FlightKind =
  /** Thrown out by another item. */
  | 'arc'
  /** Dropped on the cell by the player. */
  | 'drop'
  /** Back to the cell from which it was dragged. */
  | 'return'
  /** To another cell, to make room for the dropped item. */
  | 'swap';

const ITEM = 'game_board_item';
const EFFECT = 'game_board_effect';

/**
 * Shows moving items and bursts above the board. The board's data has already changed when a flight
 * starts, so the flight can end at any moment: `finishFlight` puts its item in place.
 */
export class GameBoardAnimationLayer {
  /** Callbacks that end the running flights, by the cell to which each flight leads. */
  private readonly arrivals = new Map<BoardCell, () => void>();

  private readonly pool = Entry.require(RecyclePoolManager);

  constructor(
    readonly node: Node,
    prefabs: Readonly<Record<typeof ITEM | typeof EFFECT, Prefab>>,
    /** Scale at which items and bursts are as large as on the cells. */
    private readonly cellScale: number,
  ) {
    for (const key of [ITEM, EFFECT] as const) this.pool.setRecyclePrefab(key, prefabs[key]);
  }

  // ---- flying items ----

  /**
   * Creates the view of an item that flies or is dragged, at a point of the board.
   * `recycleItemView` removes it.
   */
  createItemView(item: BaseItem, at: Readonly<Point>): ItemView {
    const node = this.pool.syncDequeueReuseNode(ITEM);
    if (!node) throw new Error(`There is no prefab "${ITEM}".`);
    const view = new ItemView(node);
    view.setPose(atRest);
    view.show(item);
    node.setPosition(at.x, at.y).setScale(this.cellScale);
    node.opacity = 255;
    node.angle = 0;
    this.node.addChild(node);
    return view;
  }

  recycleItemView(view: ItemView): void {
    tweens.stopAllOf(view.node);
    tweens.stopAllOf(view.pose);
    this.pool.enqueueReuseNode(ITEM, view.node);
  }

  /**
   * Flies an item to a cell, which shows it only on arrival. Calls `then` once, even if the flight
   * is cut short.
   */
  flyToCell(view: ItemView, cell: BoardCell, way: FlightKind, then?: () => void): void {
    const { node } = view;
    const to = cell.grid.center;
    const length = distance(node, to);
    this.finishFlight(cell);
    // The cell of a thrown item must look empty until the item lands. It may already show the item,
    // if it was refreshed before the flight.
    cell.pauseUpdates(way === 'arc');
    this.finishThenRegisterFlight(cell, () => {
      this.recycleItemView(view);
      cell.resumeUpdates();
      cell.itemView.play('land');
      then?.();
    });
    const flight = tween(node);
    switch (way) {
      case 'arc': {
        const top = { x: (node.x + to.x) / 2, y: Math.max(node.y, to.y) + 50 + length * 0.25 };
        view.setPose({ ...atRest, scale: 0.3 });
        view.playSteps([
          [0.2, { scale: 1.14 }, 'sineOut'],
          [0.15, { scale: 1 }, 'sineIn'],
        ]);
        flight.bezierTo(0.35, top, to, { easing: 'sineInOut' });
        break;
      }
      case 'drop':
        view.playSteps([[0.09, atRest, 'sineIn']]);
        flight.to(Math.min(length / 1200, 0.09), { ...to, angle: 0 }, { easing: 'sineOut' });
        break;
      case 'return':
        view.playSteps([[0.2, atRest, 'sineIn']]);
        flight.to(Math.min(0.1 + length / 3000, 0.24), { ...to, angle: 0 }, { easing: 'backOut' });
        break;
      case 'swap':
        flight.to(Math.min(0.12 + length / 4000, 0.2), to, { easing: 'sineInOut' });
        break;
    }
    flight.call(() => this.finishFlight(cell)).start();
  }

  /**
   * Flies an item to a point outside the cells, and removes its view there. Also resolves if the
   * board is destroyed before that.
   */
  async flyToPointAndRecycle(
    view: ItemView,
    to: Readonly<Point>,
    seconds = 0.4,
    scale = 1,
  ): Promise<void> {
    const { node } = view;
    const top = { x: (node.x + to.x) / 2, y: Math.max(node.y, to.y) + 40 };
    view.playSteps([[seconds, { ...atRest, scale }, 'sineIn']]);
    await tween(node).bezierTo(seconds, top, to, { easing: 'sineInOut' }).start().done;
    this.recycleItemView(view);
  }

  /** Lets an item that was used up or sold disappear. */
  playVanishing(item: BaseItem, at: Readonly<Point>): void {
    const view = this.createItemView(item, at);
    view.playSteps([[0.16, { scale: 1.25 }, 'sineOut']]);
    tween(view.node)
      .to(0.16, { opacity: 0 }, { easing: 'sineIn' })
      .call(() => this.recycleItemView(view))
      .start();
    this.playEffect('vanish', at);
  }

  /**
   * Ends the flight to a cell, if there is one, and registers the next. `arrive` is called when the
   * new flight ends, or earlier if the player touches the cell.
   */
  finishThenRegisterFlight(cell: BoardCell, arrive: () => void): void {
    this.finishFlight(cell);
    this.arrivals.set(cell, arrive);
  }

  /** Ends the flight to a cell, if there is one, so that the cell shows its item now. */
  finishFlight(cell: BoardCell): void {
    const arrive = this.arrivals.get(cell);
    this.arrivals.delete(cell);
    arrive?.();
  }

  finishAllFlights(): void {
    for (const cell of [...this.arrivals.keys()]) this.finishFlight(cell);
  }

  // ---- bursts ----

  playEffect(effect: BoardEffect, { x, y }: Readonly<Point>): void {
    const node = this.pool.syncDequeueReuseNode(EFFECT);
    if (!node) return;
    node.setPosition(x, y).setScale(this.cellScale);
    this.node.addChild(node);
    const skeleton = node.component(Skeleton);
    skeleton.events.once('complete', () => this.pool.enqueueReuseNode(EFFECT, node));
    skeleton.play(0, effect);
  }
}
