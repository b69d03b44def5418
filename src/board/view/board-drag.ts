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
interface DraggedItem {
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
const MERGE_REACH = 0.64;
/** How far such a one leans towards the item being dragged. */
const MAX_LEAN = 12;

/** A thumb slips while it taps: what moves no further and takes no longer is still a tap. */
const TAP_DISTANCE = 30;
const TAP_SECONDS = 0.2;

/** In degrees, and degrees for each unit a second: an item being dragged trails behind it. */
const MAX_TILT = 9;
const TILT_PER_SPEED = 0.012;

/** How fast items follow, as a share of the way that is left in each second. */
const followShare = (speed: number, delta: number): number => 1 - Math.exp(-speed * delta);
const clampMagnitude = (value: number, most: number): number => GameUtils.clamp(value, -most, most);

/** What a finger that moves does to the board. */
export class BoardDrag {
  private readonly drop: BoardDrop;
  private pressed: BoardCell | null = null;
  private touchdown = { x: 0, y: 0, time: 0 };
  private held: DraggedItem | null = null;
  private target: BoardCell | null = null;
  /** The target can be used with what is being dragged. */
  private invites = false;

  constructor(private readonly board: GameBoardView) {
    this.drop = new BoardDrop(board);
  }

  onPress(point: Readonly<Point>): void {
    const { board } = this;
    // Another finger may rest on a cell.
    this.releasePressed();
    this.touchdown = { x: point.x, y: point.y, time: clock.now };
    board.hints.stop();
    const cell = board.bubbleLayer.hitTest(point) ? null : board.cellAt(point);
    if (!cell) return;
    // Whatever was still on its way there is there now, and can be taken.
    board.animationLayer.finishFlight(cell);
    if (!canDrag(cell.grid)) {
      cell.bounce();
      return;
    }
    this.pressed = cell;
    cell.itemView.play('press');
  }

  /** The finger was lifted without having moved. */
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

  onDragEnd(point: Readonly<Point>): void {
    const { board, touchdown } = this;
    board.hints.restartTimer();
    board.bubbleLayer.onDragBubbleEnd();
    const held = this.endDrag();
    if (distance(touchdown, point) < TAP_DISTANCE && clock.now - touchdown.time < TAP_SECONDS) {
      if (held) this.undoDrag(held);
      board.taps.onTouch(touchdown);
      return;
    }
    if (!held || this.dropOutsideCells(held, point)) return;
    const { from, view } = held;
    const target = this.findTarget(held, point);
    const box = boxLostByMerge(from.grid, target?.grid);
    if (target && box) {
      board.animationLayer.flyToCell(view, from, 'return');
      this.askBeforeMerge(held, target, box);
      return;
    }
    this.drop.playResult(view, from, target, dropItem(board.boardData, from.grid, target?.grid));
  }

  /** Returns whether something beside the cells has taken the item. */
  private dropOutsideCells({ from, view }: DraggedItem, point: Readonly<Point>): boolean {
    const { board } = this;
    const screenPoint = board.toScreen(point);
    for (const place of dropTargets.all) {
      const into = place.takeDroppedItem(board, from.grid, screenPoint);
      if (!into) continue;
      from.resumeUpdates();
      void board.animationLayer.flyToPoint(view, board.toBoard(into), 0.2, 0);
      board.showChanges();
      return true;
    }
    return false;
  }

  /** The board goes on meanwhile: one of the two may have moved, or gone. */
  private askBeforeMerge({ from, item }: DraggedItem, target: BoardCell, box: BaseItem): void {
    const { board } = this;
    const { item: partner } = target.grid;
    const answer = (isSure: boolean): void => {
      const isThere = from.grid.item === item && target.grid.item === partner;
      if (!isSure || !isThere || !board.isValid()) return;
      const view = board.animationLayer.createItemView(item, from.grid.center);
      from.pauseUpdates(true);
      this.drop.playResult(view, from, target, dropItem(board.boardData, from.grid, target.grid));
    };
    Entry.require(SalePromptViewController).ask({
      item: box,
      title: 'merge_wait_title',
      message: 'merge_wait_remind',
      answer,
    });
  }

  /** The board has changed: an order may have taken the dragged item. */
  cancelIfItemGone(): void {
    if (!this.held || this.held.from.grid.item === this.held.item) return;
    const { view, from } = this.held;
    this.endDrag();
    this.board.animationLayer.recycleItemView(view);
    from.resumeUpdates();
  }

  /** Nobody meant to drop it: it goes back. */
  onTouchLost(): void {
    this.releasePressed();
    this.board.bubbleLayer.onDragBubbleEnd();
    const held = this.endDrag();
    if (held) this.board.animationLayer.flyToCell(held.view, held.from, 'return');
    this.board.hints.restartTimer();
  }

  /** As if the finger had never taken it. */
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
   * The cell under the finger, or an equal item close by. Props are used up, so they work only on what
   * lies right under the finger.
   */
  private findTarget({ from }: DraggedItem, point: Readonly<Point>): BoardCell | null {
    const resultOn = ({ grid }: BoardCell): DragResult => predictDragResult(from.grid, grid);
    const under = this.board.cellAt(point);
    // A machine takes what is let go over it.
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

  /** Items that go with the one being dragged say so once. A prop works on many: the rest fades. */
  private showPartners({ from, item }: DraggedItem): void {
    for (const cell of this.board.cells) {
      const fits = USES.has(predictDragResult(from.grid, cell.grid));
      if (item instanceof PropItem) cell.dimmed = !fits && cell !== from && cell.grid.item !== null;
      else if (fits) cell.itemView.play('hop');
    }
  }

  /** Each frame: the item closes up to the finger and trails behind it, the target leans in. */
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
