import { Entry } from '../../../core/entry';
import { i18nLabel } from '../../../core/i18n-label';
import { Layout, Node, type Point, type Rect, Sprite } from '../../../engine';
import { ChildView, PLButton } from '../../../ui';
import { CustomBoxItem } from '../../model/item-kinds';
import { withItemFrame } from '../../model/item-sprites';
import type { BoardChoice, GameBoardView } from '../game-board-view';
import { boardNews, boardPorts } from '../ports';
import { MergeLineItemDetailViewController } from '../screens/chain/merge-line-item-detail-view-controller';
import { MergeLineViewController } from '../screens/chain/merge-line-view-controller';
import { ItemDeals } from './item-deals';
import { offersFor } from './item-offers';
import { wordsFor } from './item-words';
import { OperateButtons } from './operate-buttons';

/** From the panel's left end to the words, and from the words to the buttons. */
const WORDS = 103;
const END = 14;

/** Says what the chosen thing is, and offers what can be done with it. */
export class GameItemInfoView extends ChildView {
  private readonly parts = this.needs({
    ...{ no_data_hint: Node, item_info_container: Node, item_btn: PLButton, item_icon: Sprite },
    ...{ name_row: Node, name: i18nLabel, level: i18nLabel, describe: i18nLabel },
    ...{ operate_btns: Node },
  });
  private board: GameBoardView | null = null;
  private deals: ItemDeals | null = null;
  private buttons!: OperateButtons;
  private choice: BoardChoice | null = null;
  private isFree = false;
  private shownItem = '';

  protected override onInit(): void {
    const { parts } = this;
    this.buttons = new OperateButtons(parts.operate_btns, (offer) => {
      if (this.choice) this.deals?.take(offer, this.choice, this.isFree);
    });
    parts.item_btn.onTouchEnd = () => this.explain();
    this.loopCall(1, 1, () => this.refresh());
    boardNews.on('changed', (board) => board === this.board && this.refresh(), this);
    this.showInitView();
  }

  protected override onDestroy(): void {
    boardNews.offOwner(this);
  }

  /** The board that it speaks of. */
  set gameBoardView(board: GameBoardView) {
    this.board = board;
    this.deals = new ItemDeals(board, () => this.refresh());
  }

  /** `isFree`: what it offers costs nothing this time. */
  showItemInfoView(choice: BoardChoice, isFree = false): void {
    this.choice = choice;
    this.isFree = isFree || (choice.isBubble && choice.isFree);
    this.refresh();
  }

  showInitView(): void {
    this.choice = null;
    this.shownItem = '';
    this.parts.no_data_hint.active = true;
    this.parts.item_info_container.active = false;
  }

  btnFlash(): void {
    this.buttons.flash();
  }

  /** What it is made of, or what it may hold. */
  explain(): void {
    const item = this.choice?.item;
    if (!item || boardPorts.explainDish(item.itemId)) return;
    const isBox = item instanceof CustomBoxItem;
    const screen = isBox ? MergeLineItemDetailViewController : MergeLineViewController;
    Entry.getController<MergeLineItemDetailViewController | MergeLineViewController>(
      screen,
    )?.showView(item.itemId);
  }

  private refresh(): void {
    const { choice, board, parts } = this;
    if (!choice || !board) return;
    const { item } = choice;
    const isGone = choice.isBubble && !board.boardData.gameBubbles.includes(choice);
    if (!item || isGone) {
      this.showInitView();
      return;
    }
    parts.no_data_hint.active = false;
    parts.item_info_container.active = true;
    if (item.itemId !== this.shownItem) this.showItem(item.itemId, item.itemConfig);
    this.buttons.show(offersFor(board.boardData, choice, this.isFree));
    const [key, ...params] = wordsFor(board.boardData, choice);
    if (parts.describe.string !== key) parts.describe.string = key;
    if (parts.describe.params[0] !== params[0]) parts.describe.params = params as string[];
    this.fit();
  }

  private showItem(itemId: string, row: { readonly name: string; readonly lv: number }): void {
    const { name, level, item_icon } = this.parts;
    this.shownItem = itemId;
    name.string = row.name;
    level.params = [row.lv];
    withItemFrame(itemId, (frame) => {
      if (this.shownItem === itemId) item_icon.frame = frame;
    });
  }

  /** Words take what the buttons leave. */
  private fit(): void {
    const { describe, name_row, item_info_container: field } = this.parts;
    const width = field.width - WORDS - this.buttons.width - END;
    name_row.component(Layout).updateLayout();
    describe.node.width = width;
    name_row.scale = Math.min(1, width / name_row.width);
  }

  // ---- for guides ----

  getFirstOperateBtnWorldRect(): Rect | null {
    return this.buttons.firstRect;
  }
  getItemDetailButtonWorldPosition(): Point {
    return this.parts.item_btn.node.worldPosition;
  }
}
