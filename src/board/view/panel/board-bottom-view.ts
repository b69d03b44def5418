import { Node } from '../../../engine';
import { ChildView, PLButton } from '../../../ui';
import { BoardType } from '../../model/game-board-define';
import type { GameBoardView } from '../game-board-view';
import { WareHouseEntry } from '../screens/warehouse/ware-house-entry';
import { GameItemInfoView } from './game-item-info-view';

/** What stands below a board: the way home, the chosen thing, and the warehouse. */
export class BoardBottomView extends ChildView {
  readonly gameItemInfoView = new GameItemInfoView();
  backButtonCallback: () => void = () => {};

  private readonly parts = this.needs({
    ...{ back_btn: PLButton, ware_house_entry: Node, game_item_info_view: Node },
  });
  private wareHouse: WareHouseEntry | null = null;

  constructor(private readonly boardType: BoardType) {
    super();
  }

  protected override onInit(): void {
    const { back_btn, ware_house_entry, game_item_info_view } = this.parts;
    back_btn.onTouchEnd = () => this.backButtonCallback();
    this.addChildView(this.gameItemInfoView).bindNode(game_item_info_view);
    // It keeps things of the main board only.
    ware_house_entry.active = this.boardType === BoardType.MAIN;
    if (!ware_house_entry.active) return;
    this.wareHouse = this.addChildView(new WareHouseEntry());
    this.wareHouse.bindNode(ware_house_entry);
  }

  /** The board above it. */
  set gameBoardView(board: GameBoardView) {
    this.gameItemInfoView.gameBoardView = board;
    if (this.wareHouse) this.wareHouse.board = board;
  }

  onOpen(): void {
    this.wareHouse?.refresh();
  }
}
