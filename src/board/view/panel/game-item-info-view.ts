import { Entry } from '../../../core/entry';
import { i18nLabel } from '../../../core/i18n-label';
import {
  fade,
  Layout,
  Node,
  type Point,
  type Rect,
  Sprite,
  strayTaps,
  tween,
  tweens,
} from '../../../engine';
import { ChildView, PLButton } from '../../../ui';
import type { ItemAction } from '../../model/accept-offer';
import type { BaseItem } from '../../model/base-item';
import { ItemHelper } from '../../model/item-helper';
import { CollectItem, CustomBoxItem, MachineItem } from '../../model/item-kinds';
import { OprType, offersFor } from '../../model/item-offers';
import { showItem } from '../../model/item-sprites';
import type { GameBoardView } from '../game-board-view';
import { boardPorts, boardViewHooks } from '../ports';
import { MergeLineViewController } from '../screens/chain/merge-line-view-controller';
import { CustomBoxDescViewController } from '../screens/custom-box/custom-box-desc-view-controller';
import { confirmActionIfNeeded, confirmAndPerform } from './item-actions';
import { describeItem } from './item-words';
import { OperateButtons } from './operate-buttons';

/**
 * Distance from the left edge of the panel to the text. `TEXT_GAP` is the distance from the text to
 * the buttons.
 */
const TEXT_LEFT = 128;
const TEXT_GAP = 14;
const GAP = 10;
/** Smallest scale at which the name can still be read on a small phone. */
const SMALLEST_NAME = 0.75;
/**
 * If the name and the level together have to be scaled below this, the level is hidden. The limit
 * is higher than for the name, because the level is written in smaller letters.
 */
const SMALLEST_LEVEL = 0.9;

/** The panel that describes the chosen item, and has buttons for what the player can do with it. */
export class GameItemInfoView extends ChildView {
  private readonly parts = this.needs({
    no_data_hint: Node,
    item_info_container: Node,
    item_btn: PLButton,
    item_icon: Sprite,
    name_row: Node,
    name: i18nLabel,
    level: i18nLabel,
    describe: i18nLabel,
    operate_btns: Node,
    mark: Node,
    info: Node,
  });
  private board: GameBoardView | null = null;
  private buttons!: OperateButtons;
  private shownItem = '';
  private isCovered = false;
  private hasHint = true;

  protected override onInit(): void {
    const { parts } = this;
    this.buttons = new OperateButtons(parts.operate_btns, (action) =>
      this.confirmAndPerform(action),
    );
    parts.item_btn.onTouchEnd = () => this.openItemDetails();
    this.eachSecond(() => this.refresh());
    for (const hook of [boardViewHooks.chosen, boardViewHooks.changed]) {
      this.scope.add(hook, (board) => board === this.board && this.refresh());
    }
    this.refresh();
  }

  set gameBoardView(board: GameBoardView) {
    this.board = board;
    this.buttons.saleResource = board.boardData.kind.saleResource;
  }

  private get item(): BaseItem | null {
    return this.board?.chosen ?? null;
  }

  /**
   * Hides the panel while a message covers it, so that a tap on the message can't sell the item
   * below.
   */
  setHiddenByMessage(isCovered: boolean): void {
    if (!isCovered) strayTaps.noteSurprise(this.node);
    this.isCovered = isCovered;
    this.refresh();
  }

  btnFlash(): void {
    this.buttons.pulseButtons();
  }

  /** Opens the window that shows how the item is made, or what a box may contain. */
  openItemDetails(): void {
    const { item } = this;
    if (!item || !hasDetail(item) || boardPorts.openDishDetails(item.itemId)) return;
    if (item instanceof CustomBoxItem) {
      Entry.require(CustomBoxDescViewController).showView(item.itemId);
    } else Entry.require(MergeLineViewController).showView(item.itemId);
  }

  /**
   * Asks the player if the price for speeding up a machine is high, then calls `onConfirmed`, which
   * has to take the diamonds.
   */
  confirmSpeedUpIfNeeded(price: number, onConfirmed: () => void): void {
    const { item } = this;
    if (!item) return;
    confirmActionIfNeeded(
      { item, offer: { type: OprType.SPEED_UP, by: 'diamonds', price } },
      (isSure) => {
        if (isSure) onConfirmed();
      },
    );
  }

  private confirmAndPerform(action: ItemAction | undefined): void {
    if (this.board && action) confirmAndPerform(this.board, action);
  }

  private findAction(wanted: OprType): ItemAction | undefined {
    const { board, item } = this;
    if (!board || !item) return undefined;
    const offer = offersFor(board.boardData, item).find(({ type }) => type === wanted);
    return offer && { item, offer };
  }

  private refresh(): void {
    const { item, board, parts, isCovered } = this;
    this.showHint(!item && !isCovered);
    const isShown = item !== null && !isCovered;
    // During a drag no item is chosen. The panel fades slowly, because it would otherwise blink at
    // each merge.
    fade(parts.item_info_container, isShown, isShown || isCovered ? 0.12 : 0.35);
    if (!board || !item) {
      this.buttons.ignoreTaps();
      return;
    }
    if (item.itemId !== this.shownItem) this.showItem(item.itemId, item.itemConfig);
    parts.info.active = hasDetail(item);
    this.buttons.show(item, offersFor(board.boardData, item));
    if (isCovered) this.buttons.ignoreTaps();
    const [key, time] = describeItem(board.boardData, item);
    parts.describe.string = key;
    if (parts.describe.params[0] !== time) parts.describe.params = time ? [time] : [];
    this.fitNameAndLevel(item);
  }

  /**
   * Shows or hides the hint for players who have chosen no item. The hint appears with a delay:
   * nothing is chosen during a drag either, so it would otherwise flash at each merge.
   */
  private showHint(isShown: boolean): void {
    if (isShown === this.hasHint) return;
    this.hasHint = isShown;
    const { no_data_hint: hint } = this.parts;
    tweens.stopAllOf(hint);
    const way = tween(hint).to(0.1, { opacity: 0 });
    (isShown ? way.delay(0.3).to(0.2, { opacity: 255 }) : way).start();
  }

  private showItem(itemId: string, row: { readonly name: string; readonly lv: number }): void {
    const { name, level, item_icon } = this.parts;
    this.shownItem = itemId;
    name.string = row.name;
    level.params = [row.lv];
    showItem(item_icon, itemId);
  }

  /**
   * Fits the name into the space that the buttons leave. If there is too little, the level
   * disappears first, then the name shrinks, and at last it is hidden.
   */
  private fitNameAndLevel(item: BaseItem): void {
    const { name_row, name, mark, item_info_container: field } = this.parts;
    const width = field.width - TEXT_GAP - TEXT_LEFT - this.buttons.width;
    mark.active = hasLevel(item) && name.node.width + GAP + mark.width <= width / SMALLEST_LEVEL;
    name_row.component(Layout).updateLayout();
    name_row.scale = Math.min(1, width / name_row.width);
    name_row.opacity = name_row.scale < SMALLEST_NAME ? 0 : 255;
  }

  // ---- for guides ----

  /** Frees the chosen item, or opens the chosen box or bubble, as the panel's button does. */
  onNoviceUnlock(): void {
    this.confirmAndPerform(this.findAction(OprType.UNLOCK));
  }
  /** Speeds up the chosen producer, as the panel's button does. */
  onNoviceSpeedUp(): void {
    this.confirmAndPerform(this.findAction(OprType.SPEED_UP));
  }
  getOperateBtnWorldRect(type: OprType): Rect | null {
    return this.item && this.buttons.buttonRect(type);
  }
  getItemDetailButtonWorldPosition(): Point {
    return this.parts.item_btn.node.worldPosition;
  }
}

const hasLevel = (item: BaseItem): boolean =>
  !(item instanceof MachineItem) && !ItemHelper.isItemOnMenu(item.itemId);

const hasDetail = (item: BaseItem): boolean =>
  !(item instanceof CollectItem) && !boardViewHooks.hidesDetail.some(item);
