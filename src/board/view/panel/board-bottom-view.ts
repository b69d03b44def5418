import { Node, type Point, type Rect } from '../../../engine';
import { ChildView, PLButton } from '../../../ui';
import { BoardType } from '../../model/game-board-define';
import type { GameBoardView } from '../game-board-view';
import { boardPorts } from '../ports';
import { WareHouseEntry } from '../screens/warehouse/ware-house-entry';
import { GameItemInfoView } from './game-item-info-view';

/**
 * X position of the panel if there is no button at its right. It is then centred in the space next
 * to the house button.
 */
const CENTERED_X = 50;

/** The bar below a board: the house button, the panel of the chosen item, and the warehouse. */
export class BoardBottomView extends ChildView {
  readonly gameItemInfoView = new GameItemInfoView();
  backButtonCallback: () => void = () => {};

  private readonly parts = this.needs({
    back_btn: PLButton,
    ware_house_entry: Node,
    game_item_info_view: Node,
    atlas_btn: PLButton,
  });
  private wareHouse: WareHouseEntry | null = null;

  constructor(private readonly boardType: BoardType) {
    super();
  }

  protected override onInit(): void {
    const { back_btn, ware_house_entry, game_item_info_view, atlas_btn } = this.parts;
    back_btn.onTouchEnd = () => this.backButtonCallback();
    this.addChildView(this.gameItemInfoView).bindNode(game_item_info_view);
    atlas_btn.node.active = this.boardType === BoardType.CHEF;
    atlas_btn.onTouchEnd = () => boardPorts.openChefAtlas();
    // The warehouse stores only items of the main board.
    ware_house_entry.active = this.boardType === BoardType.MAIN;
    if (!atlas_btn.node.active && !ware_house_entry.active) game_item_info_view.x = CENTERED_X;
    if (!ware_house_entry.active) return;
    this.wareHouse = this.addChildView(new WareHouseEntry());
    this.wareHouse.bindNode(ware_house_entry);
  }

  set gameBoardView(board: GameBoardView) {
    this.gameItemInfoView.gameBoardView = board;
    if (this.wareHouse) this.wareHouse.board = board;
  }

  get homeButtonPosition(): Point {
    return this.parts.back_btn.node.worldPosition;
  }

  /**
   * Returns the area of the button that opens the list of dishes. The guide of the chef board
   * points at this button.
   */
  getAtlasBtnRect(): Rect {
    return this.parts.atlas_btn.node.worldBounds;
  }

  getWareHouseRect(): Rect | null {
    return this.wareHouse?.node.worldBounds ?? null;
  }

  /** Called when the board's page opens. Only the button of the warehouse needs an update then. */
  onOpen(): void {
    this.wareHouse?.refresh();
  }
}
