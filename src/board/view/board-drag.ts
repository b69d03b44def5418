import { Entry } from '../../core/entry';
import { GameUtils } from '../../core/game-utils';
import { clock, distance, type Point } from '../../engine';
import type { BaseItem } from '../model/base-item';
import { canDrag, dropItem, predictDragResult, unlockedBoxLostByMerge } from '../model/drag-items';
import { DragResult } from '../model/item-define';
import { MachineItem, PropItem } from '../model/item-kinds';
import type { BoardCell } from './board-cell';
import { BoardDrop } from './drop-animations';
import type { GameBoardView } from './game-board-view';
import type { ItemView } from './item-view';
import { SalePromptViewController } from './panel/sale-prompt-view-controller';
import { boardViewHooks, dropTargets } from './ports';

/** The item being dragged. Until it is dropped, the board still has it in its old cell. */
interface DraggedItem {
  readonly from: BoardCell;
  readonly item: BaseItem;
  readonly view: ItemView;
  /** Whether the item was already chosen before the finger touched it. */
  readonly wasChosen: boolean;
  readonly finger: Point;
  /**
   * Distance from the finger to the item's centre. It shrinks to 0 during the drag, so that the
   * item ends up under the finger.
   */
  readonly offset: Point;
  lastX: number;
}

/**
 * Results of a drop that use both items, such as a merge. If one of them is possible, the item
 * under the finger leans towards the dragged item.
 */
const USES: ReadonlySet<DragResult> = new Set([
  DragResult.Merge,
  DragResult.Universal,
  DragResult.Slice,
  DragResult.Boost,
  DragResult.Process,
]);

/** How close the finger must come to an equal item to merge with it, in cell widths. */
const MERGE_REACH = 0.64;
/** Greatest distance that the target leans towards the dragged item, in design units. */
const MAX_LEAN = 12;

/**
 * A thumb may slip during a tap. A touch that moves no further and takes no longer than this still
 * counts as a tap.
 */
const TAP_DISTANCE = 30;
const TAP_SECONDS = 0.2;

/**
 * A dragged item tilts against the movement: by at most this many degrees. `TILT_PER_SPEED` is the
 * tilt for each unit per second.
 */
const MAX_TILT = 9;
const TILT_PER_SPEED = 0.012;

/** Returns which share of the remaining distance an item covers in a frame of `delta` seconds. */
const followShare = (speed: number, delta: number): number => 1 - Math.exp(-speed * delta);
const clampMagnitude = (value: number, most: number): number => GameUtils.clamp(value, -most, most);

/** Moves items with the finger, and drops them. */
export class BoardDrag {
  private readonly drop: BoardDrop;
  private pressed: BoardCell | null = null;
  private touchdown = { x: 0, y: 0, time: 0 };
  private held: DraggedItem | null = null;
  private target: BoardCell | null = null;
  /**
   * Whether dropping the item now would use it together with the item on `target`, for example to
   * merge them.
   */
  private invites = false;

  constructor(private readonly board: GameBoardView) {
    this.drop = new BoardDrop(board);
  }

  startPressAt(point: Readonly<Point>): void {
    const { board } = this;
    // Another finger may still be pressing a cell.
    this.releasePressed();
    this.touchdown = { x: point.x, y: point.y, time: clock.realSeconds };
    board.hints.stop();
    const cell = board.bubbleLayer.hitTest(point) ? null : board.cellAt(point);
    if (!cell) return;
    // An item that is still flying to the cell arrives now, so that it can be dragged.
    board.animationLayer.finishFlight(cell);
    if (!canDrag(cell.grid)) {
      cell.bounce();
      return;
    }
    this.pressed = cell;
    cell.itemView.play('press');
  }

  /** Releases the cell that a finger has pressed without dragging its item. */
  releasePressed(): void {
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
    const view = board.animationLayer.createItemView(item, center);
    view.setPose(from.itemView.pose);
    view.play('lift');
    from.itemView.play('rest');
    from.pauseUpdates(true);
    const offset = { x: center.x - start.x, y: center.y - start.y };
    const wasChosen = board.chosen === item;
    this.held = { from, item, view, wasChosen, finger: { ...start }, offset, lastX: start.x };
    board.resetSelectBoardGrid();
    this.showPartners(this.held);
    boardViewHooks.dragging.emit(board, item);
    clock.on('update', this.followFinger, this);
  }

  onDragMove(point: Readonly<Point>): void {
    const { held } = this;
    if (this.board.bubbleLayer.onDragBubbleMove(point) || !held) return;
    held.finger.x = point.x;
    held.finger.y = point.y;
    held.view.node.setPosition(point.x + held.offset.x, point.y + held.offset.y);
    this.setTarget(this.findTarget(held, point));
  }

  /** Drops the dragged item or bubble. A short and quick drag counts as a tap instead. */
  onDragEnd(point: Readonly<Point>): void {
    const { board, touchdown } = this;
    board.hints.restart();
    board.bubbleLayer.onDragBubbleEnd();
    const held = this.endDrag();
    if (
      distance(touchdown, point) < TAP_DISTANCE &&
      clock.realSeconds - touchdown.time < TAP_SECONDS
    ) {
      if (held) this.undoDrag(held);
      board.taps.onTouch(touchdown);
      return;
    }
    if (!held || this.dropOutsideCells(held, point)) return;
    const { from, view } = held;
    const target = this.findTarget(held, point);
    const lostBox = unlockedBoxLostByMerge(from.grid, target?.grid);
    if (target && lostBox) {
      board.animationLayer.flyToCell(view, from, 'return');
      this.askThenMerge(held, target, lostBox);
      return;
    }
    this.drop.playDropAndSelectItem(
      view,
      from,
      target,
      dropItem(board.boardData, from.grid, target?.grid),
    );
  }

  /**
   * Offers the item to the targets outside the cells, such as the warehouse. Returns whether one of
   * these targets has taken the item.
   */
  private dropOutsideCells({ from, view }: DraggedItem, point: Readonly<Point>): boolean {
    const { board } = this;
    const screenPoint = board.toScreen(point);
    for (const place of dropTargets.all) {
      const into = place.storeDroppedItem(board, from.grid, screenPoint);
      if (!into) continue;
      from.resumeUpdates();
      void board.animationLayer.flyToPointAndRecycle(view, board.toBoard(into), 0.2, 0);
      board.showChanges();
      return true;
    }
    return false;
  }

  /**
   * Asks before a drop merges an opened box. The game continues meanwhile, so one of the two items
   * may have moved or gone when the player answers.
   */
  private askThenMerge({ from, item }: DraggedItem, target: BoardCell, lostBox: BaseItem): void {
    const { board } = this;
    const { item: partner } = target.grid;
    const answer = (isSure: boolean): void => {
      const isThere = from.grid.item === item && target.grid.item === partner;
      if (!isSure || !isThere || !board.isValid()) return;
      const view = board.animationLayer.createItemView(item, from.grid.center);
      from.pauseUpdates(true);
      this.drop.playDropAndSelectItem(
        view,
        from,
        target,
        dropItem(board.boardData, from.grid, target.grid),
      );
    };
    Entry.require(SalePromptViewController).askAboutItem({
      item: lostBox,
      title: 'merge_wait_title',
      message: 'merge_wait_remind',
      answer,
    });
  }

  /** Ends the drag if the item has left the board, for example because an order has taken it. */
  cancelIfItemGone(): void {
    if (!this.held || this.held.from.grid.item === this.held.item) return;
    const { view, from } = this.held;
    this.endDrag();
    this.board.animationLayer.recycleItemView(view);
    from.resumeUpdates();
  }

  /**
   * Called when the system cancels the touch. The player didn't mean to drop the item, so it
   * returns to its cell.
   */
  onTouchLost(): void {
    this.releasePressed();
    this.board.bubbleLayer.onDragBubbleEnd();
    const held = this.endDrag();
    if (held) this.board.animationLayer.flyToCell(held.view, held.from, 'return');
    this.board.hints.restart();
  }

  /** Restores the board as it was before the touch, because the drag has turned out to be a tap. */
  private undoDrag({ from, view, wasChosen }: DraggedItem): void {
    this.board.animationLayer.recycleItemView(view);
    from.resumeUpdates();
    if (wasChosen) this.board.selectBoardGrid(from.grid);
  }

  private endDrag(): DraggedItem | null {
    const { held } = this;
    clock.off('update', this.followFinger, this);
    this.setTarget(null);
    for (const cell of this.board.cells) cell.dimmed = false;
    this.held = null;
    if (held) boardViewHooks.dragging.emit(this.board, null);
    return held;
  }

  // ---- how the board reacts ----

  /**
   * Returns the cell under the finger, or a close one whose item can merge. Props are used up, so
   * they only work on the item directly under the finger.
   */
  private findTarget({ from }: DraggedItem, point: Readonly<Point>): BoardCell | null {
    const resultOn = ({ grid }: BoardCell): DragResult => predictDragResult(from.grid, grid);
    const under = this.board.cellAt(point);
    // Neighbours must not attract an item that is dropped on a machine.
    const isMeant = (cell: BoardCell) =>
      cell === from || cell.grid.item instanceof MachineItem || USES.has(resultOn(cell));
    if (under && isMeant(under)) return under;
    let found = under;
    let shortest = from.grid.rect.width * MERGE_REACH;
    for (const cell of this.board.cells) {
      const length = distance(cell.grid.center, point);
      if (length >= shortest || resultOn(cell) !== DragResult.Merge) continue;
      found = cell;
      shortest = length;
    }
    return found;
  }

  private setTarget(cell: BoardCell | null): void {
    if (cell === this.target) return;
    if (this.invites) this.target?.itemView.play('rest');
    this.target = cell;
    const { held, board } = this;
    const result = held && cell ? predictDragResult(held.from.grid, cell.grid) : DragResult.None;
    this.invites = USES.has(result);
    const isOpen = this.invites || result === DragResult.Switch || cell === held?.from;
    board.marks.showHover(isOpen && cell ? cell.grid : null, this.invites ? 'merge' : 'open');
  }

  /**
   * Shows which items can be used with the dragged one by letting them hop. A prop can be used on
   * many items, so all the others turn pale instead. If the prop can't be used anywhere, no item
   * turns pale.
   */
  private showPartners({ from, item }: DraggedItem): void {
    const { cells } = this.board;
    const partners = new Set(
      cells.filter(({ grid }) => USES.has(predictDragResult(from.grid, grid))),
    );
    if (!(item instanceof PropItem)) {
      for (const partner of partners) partner.itemView.play('hop');
      return;
    }
    for (const cell of cells) {
      const isOther = cell !== from && cell.grid.item !== null && !partners.has(cell);
      cell.dimmed = isOther && partners.size > 0;
    }
  }

  /**
   * Runs each frame. Moves the dragged item closer to the finger, tilts it against the movement,
   * and lets the target lean towards it.
   */
  private followFinger(delta: number): void {
    const { held, target } = this;
    if (!held) return;
    const { view, finger, offset } = held;
    const close = followShare(24, delta);
    offset.x = Math.abs(offset.x) < 0.2 ? 0 : offset.x * (1 - close);
    offset.y = Math.abs(offset.y) < 0.2 ? 0 : offset.y * (1 - close);
    view.node.setPosition(finger.x + offset.x, finger.y + offset.y);
    const speed = delta > 0 ? (finger.x - held.lastX) / delta : 0;
    held.lastX = finger.x;
    const tilt = clampMagnitude(-speed * TILT_PER_SPEED, MAX_TILT);
    const angle = view.node.angle + (tilt - view.node.angle) * followShare(12, delta);
    view.node.angle = Math.abs(angle) < 0.1 ? 0 : angle;
    if (!target || !this.invites) return;
    const { x, y } = target.grid.center;
    target.itemView.leanTowards(
      clampMagnitude((view.node.x - x) * 0.2, MAX_LEAN),
      clampMagnitude((view.node.y - y) * 0.2, MAX_LEAN),
      followShare(18, delta),
    );
  }
}
