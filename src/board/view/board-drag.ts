import { Entry } from '../../core/entry';
import { GameUtils } from '../../core/game-utils';
import { clock, distance, type Point } from '../../engine';
import type { BaseItem } from '../model/base-item';
import { boxLostByMerge, canDrag, dropItem, predictDragResult } from '../model/drag-items';
import { DragResult } from '../model/item-define';
import { MachineItem, PropItem } from '../model/item-kinds';
import type { BoardCell } from './board-cell';
import { BoardDrop } from './board-drop';
import type { GameBoardView } from './game-board-view';
import type { ItemView } from './item-view';
import { SalePromptViewController } from './panel/sale-prompt-view-controller';
import { boardViewHooks, dropTargets } from './ports';

/** The item being dragged. Until it is dropped, the board has it where it was. */
interface Held {
  readonly from: BoardCell;
  readonly item: BaseItem;
  readonly view: ItemView;
  /** It was the chosen one before the finger took it. */
  readonly wasChosen: boolean;
  readonly finger: Point;
  /** From the finger to the item's middle; it soon gets to the finger. */
  readonly offset: Point;
  lastX: number;
}

/** Uses that make something of both items; the cell under the finger invites to them. */
const USES: ReadonlySet<DragResult> = new Set([
  DragResult.Merge,
  DragResult.Universal,
  DragResult.Slice,
  DragResult.Boost,
  DragResult.Process,
]);

/** How near, in widths of a cell, the finger must come to the middle of an item that it can merge with. */
const PULL = 0.64;
/** How far such a one leans towards the item being dragged. */
const LEAN = 12;

/** A thumb slips while it taps: what moves no further and takes no longer is still a tap. */
const SLIP = 30;
const TAP_SECONDS = 0.2;

/** In degrees, and degrees for each unit a second: an item being dragged trails behind it. */
const MOST_TILT = 9;
const TILT = 0.012;

/** How fast items follow, as a share of the way that is left in each second. */
const share = (speed: number, delta: number): number => 1 - Math.exp(-speed * delta);
const within = (value: number, most: number): number => GameUtils.clamp(value, -most, most);

/** What a finger that moves does to the board. */
export class BoardDrag {
  private readonly drop: BoardDrop;
  private pressed: BoardCell | null = null;
  private touchdown = { x: 0, y: 0, time: 0 };
  private held: Held | null = null;
  private target: BoardCell | null = null;
  /** The target can be used with what is being dragged. */
  private invites = false;

  constructor(private readonly board: GameBoardView) {
    this.drop = new BoardDrop(board);
  }

  onPress(point: Readonly<Point>): void {
    const { board } = this;
    // Another finger may rest on a cell.
    this.onTap();
    this.touchdown = { x: point.x, y: point.y, time: clock.now };
    board.hints.stop();
    const cell = board.bubbleLayer.hitTest(point) ? null : board.cellAt(point);
    if (!cell) return;
    // Whatever was still on its way there is there now, and can be taken.
    board.animationLayer.finish(cell);
    if (!canDrag(cell.grid)) {
      cell.bounce();
      return;
    }
    this.pressed = cell;
    cell.itemView.play('press');
  }

  /** The finger was lifted without having moved. */
  onTap(): void {
    this.pressed?.bounce();
    this.pressed = null;
  }

  onDragStart(start: Readonly<Point>): void {
    const { board, pressed: from } = this;
    this.pressed = null;
    if (board.bubbleLayer.onDragBubble(start)) return;
    const item = from?.grid.freeItem;
    if (!from || !item || !canDrag(from.grid)) return;
    const { center } = from.grid;
    const view = board.animationLayer.take(item, center);
    view.setPose(from.itemView.pose);
    view.play('lift');
    from.itemView.play('rest');
    from.wait(true);
    const offset = { x: center.x - start.x, y: center.y - start.y };
    const wasChosen = board.chosen === item;
    this.held = { from, item, view, wasChosen, finger: { ...start }, offset, lastX: start.x };
    board.resetSelectBoardGrid();
    this.showPartners(this.held);
    boardViewHooks.dragging.emit(board, item);
    clock.on('update', this.follow, this);
  }

  onDragMove(point: Readonly<Point>): void {
    const { held } = this;
    if (this.board.bubbleLayer.onDragBubbleMove(point) || !held) return;
    held.finger.x = point.x;
    held.finger.y = point.y;
    held.view.node.setPosition(point.x + held.offset.x, point.y + held.offset.y);
    this.aimAt(this.targetAt(held, point));
  }

  onDragEnd(point: Readonly<Point>): void {
    const { board, touchdown } = this;
    board.hints.wait();
    board.bubbleLayer.onDragBubbleEnd();
    const held = this.letGo();
    if (distance(touchdown, point) < SLIP && clock.now - touchdown.time < TAP_SECONDS) {
      if (held) this.putBack(held);
      board.taps.onTouch(touchdown);
      return;
    }
    if (!held || this.dropBeside(held, point)) return;
    const { from, view } = held;
    const target = this.targetAt(held, point);
    const box = boxLostByMerge(from.grid, target?.grid);
    if (target && box) {
      board.animationLayer.bring(view, from, 'return');
      this.askBeforeMerge(held, target, box);
      return;
    }
    this.drop.show(view, from, target, dropItem(board.boardData, from.grid, target?.grid));
  }

  /** Returns whether something beside the cells has taken the item. */
  private dropBeside({ from, view }: Held, point: Readonly<Point>): boolean {
    const { board } = this;
    const screenPoint = board.toScreen(point);
    for (const place of dropTargets.all) {
      const into = place.take(board, from.grid, screenPoint);
      if (!into) continue;
      from.arrive();
      void board.animationLayer.send(view, board.toBoard(into), 0.2, 0);
      board.changed();
      return true;
    }
    return false;
  }

  /** The board goes on meanwhile: one of the two may have moved, or gone. */
  private askBeforeMerge({ from, item }: Held, target: BoardCell, box: BaseItem): void {
    const { board } = this;
    const { item: partner } = target.grid;
    const answer = (isSure: boolean): void => {
      const isThere = from.grid.item === item && target.grid.item === partner;
      if (!isSure || !isThere || !board.isValid()) return;
      const view = board.animationLayer.take(item, from.grid.center);
      from.wait(true);
      this.drop.show(view, from, target, dropItem(board.boardData, from.grid, target.grid));
    };
    Entry.require(SalePromptViewController).ask({
      item: box,
      title: 'merge_wait_title',
      message: 'merge_wait_remind',
      answer,
    });
  }

  /** The board has changed: an order may have taken the dragged item. */
  onBoardChange(): void {
    if (!this.held || this.held.from.grid.item === this.held.item) return;
    const { view, from } = this.held;
    this.letGo();
    this.board.animationLayer.putAway(view);
    from.arrive();
  }

  /** Nobody meant to drop it: it goes back. */
  onTouchLost(): void {
    this.onTap();
    this.board.bubbleLayer.onDragBubbleEnd();
    const held = this.letGo();
    if (held) this.board.animationLayer.bring(held.view, held.from, 'return');
    this.board.hints.wait();
  }

  /** As if the finger had never taken it. */
  private putBack({ from, view, wasChosen }: Held): void {
    this.board.animationLayer.putAway(view);
    from.arrive();
    if (wasChosen) this.board.selectBoardGrid(from.grid);
  }

  private letGo(): Held | null {
    const { held } = this;
    clock.off('update', this.follow, this);
    this.aimAt(null);
    for (const cell of this.board.cells) cell.dimmed = false;
    this.held = null;
    if (held) boardViewHooks.dragging.emit(this.board, null);
    return held;
  }

  // ---- how the board reacts ----

  /**
   * The cell under the finger, or an equal item close by. Props are used up, so they work only on what
   * lies right under the finger.
   */
  private targetAt({ from }: Held, point: Readonly<Point>): BoardCell | null {
    const resultOn = ({ grid }: BoardCell): DragResult => predictDragResult(from.grid, grid);
    const under = this.board.cellAt(point);
    // A machine takes what is let go over it.
    const isMeant = (cell: BoardCell) =>
      cell === from || cell.grid.item instanceof MachineItem || USES.has(resultOn(cell));
    if (under && isMeant(under)) return under;
    let found = under;
    let shortest = from.grid.rect.width * PULL;
    for (const cell of this.board.cells) {
      const length = distance(cell.grid.center, point);
      if (length >= shortest || resultOn(cell) !== DragResult.Merge) continue;
      found = cell;
      shortest = length;
    }
    return found;
  }

  private aimAt(cell: BoardCell | null): void {
    if (cell === this.target) return;
    if (this.invites) this.target?.itemView.play('rest');
    this.target = cell;
    const { held, board } = this;
    const result = held && cell ? predictDragResult(held.from.grid, cell.grid) : DragResult.None;
    this.invites = USES.has(result);
    const isOpen = this.invites || result === DragResult.Switch || cell === held?.from;
    board.marks.hover(isOpen && cell ? cell.grid : null, this.invites ? 'merge' : 'open');
  }

  /** Items that go with the one being dragged say so once. A prop works on many: the rest fades. */
  private showPartners({ from, item }: Held): void {
    for (const cell of this.board.cells) {
      const fits = USES.has(predictDragResult(from.grid, cell.grid));
      if (item instanceof PropItem) cell.dimmed = !fits && cell !== from && cell.grid.item !== null;
      else if (fits) cell.itemView.play('hop');
    }
  }

  /** Each frame: the item closes up to the finger and trails behind it, the target leans in. */
  private follow(delta: number): void {
    const { held, target } = this;
    if (!held) return;
    const { view, finger, offset } = held;
    const close = share(24, delta);
    offset.x = Math.abs(offset.x) < 0.2 ? 0 : offset.x * (1 - close);
    offset.y = Math.abs(offset.y) < 0.2 ? 0 : offset.y * (1 - close);
    view.node.setPosition(finger.x + offset.x, finger.y + offset.y);
    const speed = delta > 0 ? (finger.x - held.lastX) / delta : 0;
    held.lastX = finger.x;
    const tilt = within(-speed * TILT, MOST_TILT);
    const angle = view.node.angle + (tilt - view.node.angle) * share(12, delta);
    view.node.angle = Math.abs(angle) < 0.1 ? 0 : angle;
    if (!target || !this.invites) return;
    const { x, y } = target.grid.center;
    target.itemView.leanTowards(
      within((view.node.x - x) * 0.2, LEAN),
      within((view.node.y - y) * 0.2, LEAN),
      share(18, delta),
    );
  }
}
