import { EventName } from '../../../core/event-name';
import { Node, type Point, Prefab, stage, Widget } from '../../../engine';
import { SDKManager } from '../../../platform/sdk-manager';
import { PlayerManager } from '../../../player/player-manager';
import { BaseView } from '../../../ui';
import type { BoardData } from '../../model/board-data';
import { ItemHelper } from '../../model/item-helper';
import { type BoardDelegate, GameBoardView } from '../game-board-view';
import { BoardBottomView } from '../panel/board-bottom-view';
import type { OrderStrip } from '../ports';
import { boardPorts } from '../ports';
import { placeBoard } from './board-places';
import { ThemePicture } from './theme-picture';

/** Width of the board. It leaves a narrow margin at both sides of the screen. */
const BOARD_WIDTH = 730;

/**
 * A page with a board: order cards above it, the panel below it, and a picture behind everything.
 * Subclasses define which board is shown and how it looks.
 */
export abstract class BaseBoardView extends BaseView implements BoardDelegate {
  gameBoardView!: GameBoardView;
  bottomView!: BoardBottomView;
  /** Null if no feature provides orders. */
  taskView: OrderStrip | null = null;
  /** Whether the player is leaving the board for the list of what can be built. */
  isLeavingToBuild = false;

  private readonly parts = this.needs({
    backdrop: Node,
    bg: Node,
    task_view: Prefab,
    board_bottom_view: Prefab,
    game_board: Prefab,
  });
  private strip: Node | null = null;
  private theme!: ThemePicture;

  abstract get boardData(): BoardData;
  /**
   * Name of the picture behind the board. If it is empty, the board shows the default picture, a
   * lane.
   */
  protected get themeName(): string {
    return '';
  }
  /** Called when the player taps the house button. */
  protected abstract onBackButtonHandle(): void;

  override viewPrefabDirectory(): string {
    return 'gameassets/-views/boardpage';
  }

  override get viewPrefabPath(): string {
    return `${this.viewPrefabDirectory()}/board_view`;
  }

  protected override onInit(): void {
    this.initTaskView();
    this.initBottomView();
    // The board is added last, so that dragged items appear above everything else.
    this.initGameBoardView();
    this.bottomView.gameBoardView = this.gameBoardView;
    this.layoutView();
    this.node.on('size-changed', this.layoutView, this);
    this.theme = new ThemePicture(this.parts.bg, this.parts.backdrop);
    this.addEventListener(EventName.CHANGE_BOARD_THEME, () => void this.loadBackgroundTheme());
    void this.loadBackgroundTheme();
    this.onBoardInit();
  }

  /** Called when all parts of the page have been created. */
  protected onBoardInit(): void {}

  protected override onDestroy(): void {
    this.theme.remove();
  }

  private initTaskView(): void {
    const strip = boardPorts.createOrderStrip();
    if (!strip) return;
    this.taskView = strip;
    this.strip = this.parts.task_view.instantiate();
    this.node.addChild(this.strip);
    strip.boardType = this.boardData.boardType;
    this.addChildView(strip).bindNode(this.strip);
  }

  private initBottomView(): void {
    const node = this.parts.board_bottom_view.instantiate();
    this.node.addChild(node);
    this.bottomView = this.addChildView(new BoardBottomView(this.boardData.boardType));
    this.bottomView.bindNode(node);
    this.bottomView.backButtonCallback = () => this.onBackButtonHandle();
  }

  private initGameBoardView(): void {
    const node = this.parts.game_board.instantiate();
    node.width = BOARD_WIDTH;
    this.node.addChild(node);
    this.gameBoardView = this.addChildView(new GameBoardView());
    this.gameBoardView.boardData = this.boardData;
    this.gameBoardView.delegate = this;
    this.gameBoardView.bindNode(node);
  }

  private layoutView(): void {
    const { strip } = this;
    const board = this.gameBoardView.node;
    const places = placeBoard(stage.size, stage.safeArea, board);
    for (const [node, { y, scale }] of [
      [board, places.board],
      [this.bottomView.node, places.bottom],
      ...(strip ? ([[strip, places.strip]] as const) : []),
    ] as const) {
      node.setPosition(0, y).setScale(scale);
    }
    // The strip reaches both edges of the screen, even if it is scaled down.
    const beyond = (stage.size.width - stage.size.width / places.strip.scale) / 2;
    if (strip) Object.assign(strip.component(Widget), { left: beyond, right: beyond });
  }

  // ---- opening and closing ----

  onShow(): void {
    this.gameBoardView.onOpen();
    this.taskView?.onOpen();
    this.bottomView.onOpen();
  }

  protected override onOpen(): void {
    // The page's node is inactive while another board covers it. The page must be able to close in
    // that state, too.
    this.hideViewRegardlessOfVisible = true;
    void SDKManager.Pay.queryOrder(false);
  }

  protected override onClose(): void {
    this.hideViewRegardlessOfVisible = false;
    void SDKManager.Pay.queryOrder(false);
    this.gameBoardView.onClose(this.isLeavingToBuild);
    this.isLeavingToBuild = false;
    PlayerManager.sync();
  }

  /** Called when no transition or other page covers this page any more. */
  onFocusEnd(): void {
    this.gameBoardView.onFocusEnd();
  }

  // ---- BoardDelegate ----

  /** Makes the buttons of the panel pulse. */
  btnFlash(): void {
    this.bottomView.gameItemInfoView.btnFlash();
  }
  /**
   * Returns where an item flies that isn't put on this board yet: to the box of waiting items in
   * the strip, or to the house button if the item belongs to another board.
   */
  receiveWorldPositionForAnimation(itemId: string): Point | null {
    if (!this.isItemOfThisBoard(itemId)) return this.bottomView.homeButtonPosition;
    return this.taskView?.getUnclaimedBtnWorldPos() ?? null;
  }
  scrollToBoxAndDelayCount(itemId: string, amount: number): (() => void) | undefined {
    return this.isItemOfThisBoard(itemId)
      ? this.taskView?.scrollToBoxAndDelayCount(amount)
      : undefined;
  }
  private isItemOfThisBoard(itemId: string): boolean {
    return ItemHelper.isItemOfBoard(this.boardData.boardType, itemId);
  }

  /** Loads the picture of the current theme and shows it behind the board. */
  loadBackgroundTheme(): Promise<void> {
    return this.theme.show(this.themeName);
  }
}
