import type { BoardType } from '../../board/model/game-board-define';
import { BoardEvent } from '../../board/model/item-define';
import { showItem } from '../../board/model/item-sprites';
import { GameUtils } from '../../core/game-utils';
import {
  Label,
  Layout,
  Node,
  type Point,
  Prefab,
  registered,
  ScrollView,
  Sprite,
  stage,
  type Tween,
  tween,
  tweens,
} from '../../engine';
import { BaseView, PLButton } from '../../ui';
import { shortNumber } from '../../ui/status/counter-faces';
import { unclaimedItemsFor, type WaitingItem } from '../claim-item';
import { takeUnclaimedOrExplain } from './bring-to-board';

interface Place {
  readonly boardType: BoardType;
  /**
   * Returns the screen position for the middle of the list's top edge. Near the sides of the screen,
   * the list moves inwards.
   */
  at(): Point;
}

/** Height of a row with the gap below it, and of the frame around all rows. */
const ROW = 104;
const FRAME = 16;
/**
 * The most rows that are visible at once. The half row at the bottom shows that the list can be
 * scrolled.
 */
const MOST_ROWS = 3.5;
/** Smallest distance between the list and the sides of the screen. */
const MARGIN = 8;
/** Seconds in which the rows below move up when an item is gone. */
const CLOSING = 0.15;

@registered('UnclaimedItemListView')
export class UnclaimedItemListView extends BaseView<Place> {
  private readonly parts = this.needs({
    panel: Node,
    scroll: ScrollView,
    unclaimed_item: Prefab,
  });
  /** Ids of the items in the rows. */
  private shown: readonly string[] = [];
  private shrinking: Tween | null = null;

  override viewPrefabDirectory(): string {
    return 'gameassets/-views/task-3/unclaimed';
  }

  protected override onInit(): void {
    // The box may also change without a tap, for example when an event ends.
    this.addEventListener(BoardEvent.UpdateUnclaimedDisplayItem, this.refillOrClose);
    this.addEventListener(BoardEvent.RecycleItemEvent, this.refillOrClose);
    // The list hangs below a button, which moves when the size of the screen changes.
    stage.on('resize', () => this.isActive() && this.moveToPlace(), this);
  }

  protected override onDestroy(): void {
    stage.offOwner(this);
  }

  protected override onOpen(): void {
    this.moveToPlace();
    this.fillRows();
    this.parts.scroll.scrollToTop();
  }

  /** If the phone was turned while the list opened, the animation has ended at the old place. */
  protected override onOpenAnimationComplete(): void {
    this.moveToPlace();
  }

  private moveToPlace(): void {
    const { panel } = this.parts;
    const most = (stage.size.width - panel.width) / 2 - MARGIN;
    const { x, y } = this.node.toLocal(this.param.at());
    panel.setPosition(GameUtils.clamp(x, -most, most), y);
  }

  /**
   * Closes the list if only one kind of item is left, because the button in the strip is enough for
   * that.
   */
  private refillOrClose(): void {
    // A closing list keeps its rows.
    if (!this.viewController.isViewVisible) return;
    if (unclaimedItemsFor(this.param.boardType).length > 1) this.fillRows();
    else this.close();
  }

  private fillRows(): void {
    const { panel, scroll, unclaimed_item: prefab } = this.parts;
    const content = scroll.content as Node;
    const waiting = unclaimedItemsFor(this.param.boardType);
    const faces = content.children.map((row) => row.child('face'));
    const places = new Map(this.shown.map((item, index) => [item, faces[index]?.worldPosition]));
    this.shown = waiting.map(({ itemId }) => itemId);
    const height = Math.min(waiting.length, MOST_ROWS) * ROW + FRAME;
    this.shrinking?.stop();
    if (panel.wasVisibleLastFrame) this.shrinking = tween(panel).to(CLOSING, { height }).start();
    else panel.height = height;
    while (content.children.length < waiting.length) content.addChild(prefab.instantiate());
    for (const [index, row] of content.children.entries()) {
      const record = waiting[index];
      row.active = record !== undefined;
      if (record) this.showItem(row, record);
    }
    if (!panel.wasVisibleLastFrame) return;
    content.component(Layout).updateLayout();
    for (const [index, row] of content.children.entries()) {
      const place = places.get(this.shown[index] ?? '');
      if (place) glideFrom(row, place);
    }
  }

  private showItem(row: Node, { itemId, count }: WaitingItem): void {
    showItem(row.child('face/item').component(Sprite), itemId);
    row.child('face/badge/count').component(Label).string = shortNumber(count, 3);
    // The item is chosen when the finger comes down, because the rows may move before it is lifted.
    row
      .component(PLButton)
      .chooseActionOnPress(() => () => this.takeToBoard(itemId, row.worldPosition));
  }

  /** Moves an item of this row to the board. Returns false if there is no item or no free cell. */
  takeTargetUnclaimed(rowIndex: number): boolean {
    const record = unclaimedItemsFor(this.param.boardType)[rowIndex];
    const from = this.getTargetItemWorldPos(rowIndex);
    return !!record && !!from && this.takeToBoard(record.itemId, from);
  }

  private takeToBoard(itemId: string, from: Point): boolean {
    // While the list is closing, its rows may no longer match the box, so nothing is taken.
    return (
      this.viewController.isViewVisible &&
      takeUnclaimedOrExplain(this.param.boardType, itemId, from)
    );
  }

  scrollToRow(index: number): void {
    const { scroll } = this.parts;
    const row = scroll.content?.children[index];
    if (row) scroll.scrollToNode(row);
  }

  getTargetItemWorldPos(index: number): Point | null {
    const row = this.parts.scroll.content?.children[index];
    return row?.active ? row.worldPosition : null;
  }
}

/**
 * Moves only the picture of the row. If the row itself moved, it would slip away from under a
 * second thumb that is already pressing it.
 */
function glideFrom(row: Node, place: Point): void {
  const face = row.child('face');
  const { y } = row.toLocal(place);
  tweens.stopAllOf(face);
  face.y = y;
  if (Math.abs(y) > 1) tween(face).to(CLOSING, { y: 0 }).start();
}
