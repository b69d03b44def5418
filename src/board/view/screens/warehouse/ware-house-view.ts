import { Entry } from '../../../../core/entry';
import { EventName } from '../../../../core/event-name';
import { i18nLabel } from '../../../../core/i18n-label';
import { tip } from '../../../../core/tips-manager';
import { Layout, Node, type Point, Prefab, type Rect, registered } from '../../../../engine';
import type { WareHouseGrid } from '../../../../player/user-unclaimed-item-model';
import { BaseView, PLButton, pulseOnce } from '../../../../ui';
import { StatusBarViewController } from '../../../../ui/status/status-bar-view-controller';
import { BoardEvent } from '../../../model/item-define';
import { boardHooks, membership } from '../../../model/ports';
import { wareHouse } from '../../../model/ware-house';
import type { GameBoardView } from '../../game-board-view';
import { boardPorts } from '../../ports';
import { resizePanel } from '../resize-panel';
import { type SlotState, WareGrid } from './ware-grid';

const COLUMNS = 5;
/** At least this many rows are shown, so that the player sees which slots can be bought later. */
const MIN_ROWS = 3;
/** Height of the window without its slots. `ROW_HEIGHT` includes the gap below the row. */
const FRAME_HEIGHT = 268;
const ROW_HEIGHT = 122;
const MAX_SHOWN_ROWS = 6;

/** The place at which items leave the warehouse for the board. */
export interface WareHouseOrigin {
  readonly board: GameBoardView;
  /** Position of the warehouse's button on the screen. */
  readonly from: Point;
}

/**
 * The window of the warehouse, which stores items of the main board. A tap marks an item. Marked
 * items stay in their slots until the window closes, and then fly to the board.
 */
@registered('WareHouseView')
export class WareHouseView extends BaseView<WareHouseOrigin> {
  private readonly parts = this.needs({
    panel: Node,
    shelves: Layout,
    vip_shelf: Node,
    vip_row: Node,
    vip_cover: Node,
    shelf: Node,
    sort_btn: PLButton,
    vip_unlock_btn: PLButton,
    room: i18nLabel,
    ware_grid: Prefab,
  });
  private readonly vipGrids: WareGrid[] = [];
  private readonly grids: WareGrid[] = [];
  private leaving = new Set<WareHouseGrid>();
  /** The slots that keep their lock until the diamonds that were paid for them have landed. */
  private readonly paid = new Set<WareHouseGrid>();

  override viewPrefabDirectory(): string {
    return 'remote/warehouse/prefab';
  }

  protected override onInit(): void {
    const { sort_btn, vip_unlock_btn } = this.parts;
    sort_btn.onTouchEnd = () => {
      this.leaving = wareHouse.sortItemsMarkedLast(this.leaving);
      this.updateView();
    };
    vip_unlock_btn.onTouchEnd = () => this.closeAndOfferMembership();
    this.addEventListener(EventName.TRY_CARD_OVERDUE, this.updateViewIfActive);
    this.addEventListener(EventName.HOT_SALE_UPDATE, this.updateViewIfActive);
    this.addEventListener(BoardEvent.RecycleItemEvent, this.updateViewIfActive);
    // The board can change while the window is open: bubbles burst, and automatic producers such as
    // the mailbox add items.
    this.scope.add(boardHooks.changed, () => this.updateViewIfActive());
  }

  protected override onOpen(): void {
    this.leaving.clear();
    this.paid.clear();
    this.updateView();
  }

  protected override onClose(): void {
    const { leaving } = this;
    this.leaving = new Set();
    if (leaving.size === 0) return;
    const { board } = this.param;
    const from = board.toBoard(this.param.from);
    // The items return in the order of their slots, not in that of the taps.
    const slots = [...wareHouse.vipSlots, ...wareHouse.slots].filter((slot) => leaving.has(slot));
    const putGrids = wareHouse.returnToBoard(board.boardData, slots, from);
    for (const putGrid of putGrids) {
      if (putGrid.item) board.moves.flyToPlace({ item: putGrid.item, putGrid }, from);
    }
    // An automatic producer may have filled the board since the items were marked.
    if (putGrids.length < leaving.size) tip('tishi_qpfull');
    board.showChanges();
  }

  // ---- showing the slots ----

  private updateViewIfActive(): void {
    if (this.isActive()) this.updateView();
  }

  private updateView(): void {
    const { panel, shelves, vip_shelf, vip_row, vip_cover, shelf, vip_unlock_btn, room } =
      this.parts;
    const hasVip = this.shouldShowVipRow;
    const slots = this.shownRegularSlots;
    this.showSlots(this.vipGrids, vip_row, hasVip ? wareHouse.vipSlots : []);
    this.showSlots(this.grids, shelf, slots);
    vip_shelf.active = hasVip;
    vip_cover.active = !membership.hasRights() && wareHouse.vipSlots.every(isEmpty);
    vip_unlock_btn.node.active = boardPorts.canBuyMembership();
    room.params = [Math.max(0, this.freeBoardCells - this.leaving.size)];
    const rows = Math.ceil(slots.length / COLUMNS) + (hasVip ? 1.4 : 0);
    resizePanel(panel, FRAME_HEIGHT + Math.min(rows, MAX_SHOWN_ROWS) * ROW_HEIGHT);
    // The layout is updated at once, because a guide may point at an item in the frame in which the
    // window opens.
    shelves.updateLayout();
  }

  /**
   * Whether to show the upper row. It is hidden if the player can neither use nor buy it, and has
   * no items there.
   */
  private get shouldShowVipRow(): boolean {
    const isOffered = boardPorts.canBuyMembership();
    return membership.hasRights() || isOffered || !wareHouse.vipSlots.every(isEmpty);
  }

  /** The slots to be shown: all open ones, and some of those that the player can buy later. */
  private get shownRegularSlots(): readonly WareHouseGrid[] {
    const open = wareHouse.slots.findLastIndex(({ unlocked }) => unlocked) + 1;
    const rows = Math.max(MIN_ROWS, Math.ceil((open + 1) / COLUMNS));
    return wareHouse.slots.slice(0, rows * COLUMNS);
  }

  private get freeBoardCells(): number {
    return this.param.board.boardData.gameBoard.validGridCount;
  }

  private showSlots(grids: WareGrid[], row: Node, slots: readonly WareHouseGrid[]): void {
    const next = wareHouse.nextSlotForSale;
    for (const [index, slot] of slots.entries()) {
      const grid = grids[index] ?? this.makeGrid(grids, row);
      grid.show();
      grid.update(slot, this.slotState(slot), next?.slot === slot ? next.price : 0);
    }
    for (const grid of grids.slice(slots.length)) grid.hide();
    row.component(Layout).updateLayout();
  }

  private slotState(slot: WareHouseGrid): SlotState {
    if (this.leaving.has(slot)) return 'leaving';
    // Without the membership card, an empty slot of the upper row is locked. A slot with an item
    // stays open, so that the player can take the item out.
    if (slot.isVip) return isEmpty(slot) && !membership.hasRights() ? 'locked' : 'open';
    // Sorting may already have put an item into the slot.
    if (this.paid.has(slot) && isEmpty(slot)) return 'paid';
    if (slot.unlocked) return 'open';
    return wareHouse.nextSlotForSale?.slot === slot ? 'next' : 'locked';
  }

  private makeGrid(grids: WareGrid[], row: Node): WareGrid {
    const grid = this.addChildView(new WareGrid((one) => this.createTapAction(one)));
    const node = this.parts.ware_grid.instantiate();
    row.addChild(node);
    grid.bindNode(node);
    grids.push(grid);
    return grid;
  }

  /** Returns where the first stored item is on the screen, for the guide. */
  getFirstItemRect(): Rect | null {
    const first = [...this.vipGrids, ...this.grids].find(({ isShowingItem }) => isShowingItem);
    return first?.node.worldBounds ?? null;
  }

  // ---- taps ----

  /**
   * Returns the function that runs when the finger is lifted from the slot. This function checks
   * the slot again, because another finger may have sorted the warehouse or bought a slot
   * meanwhile.
   */
  private createTapAction(grid: WareGrid): () => void {
    const { slot } = grid;
    const { itemData } = slot;
    const isForSale = wareHouse.nextSlotForSale?.slot === slot;
    return () => {
      if (isForSale && !slot.unlocked) this.buyNextSlot(grid);
      // Tapping a marked item again changes nothing, as on the board.
      else if (itemData && slot.itemData === itemData && !this.leaving.has(slot))
        this.tryToMarkAsLeaving(grid);
      else if (this.slotState(slot) === 'locked') {
        // The upper row is unlocked by a membership card. The other slots are bought one after the
        // other.
        if (!slot.isVip) this.bounceNextSlotForSale();
        else if (boardPorts.canBuyMembership()) this.closeAndOfferMembership();
      }
      this.updateView();
    };
  }

  private bounceNextSlotForSale(): void {
    const next = this.grids.find(({ slot }) => slot === wareHouse.nextSlotForSale?.slot);
    if (next) pulseOnce(next.node);
  }

  private closeAndOfferMembership(): void {
    this.close();
    boardPorts.openMembershipOffer();
  }

  private tryToMarkAsLeaving(grid: WareGrid): void {
    if (this.freeBoardCells > this.leaving.size) {
      this.leaving.add(grid.slot);
      grid.bounceItem();
    } else {
      tip('tishi_qpfull');
      grid.playRockAnim();
    }
  }

  private buyNextSlot(grid: WareGrid): void {
    const bought = wareHouse.buyNextSlotOrExplain();
    if (!bought) return;
    const { slot, resource: resourceType, price: addValue } = bought;
    const targetWorldPoint = grid.node.worldPosition;
    this.paid.add(slot);
    Entry.require(StatusBarViewController).showUseResAnimation({
      upResModel: { resourceType, addValue, targetWorldPoint },
      call: () => {
        this.paid.delete(slot);
        this.updateViewIfActive();
      },
    });
  }
}

const isEmpty = ({ itemData }: WareHouseGrid): boolean => !itemData;
