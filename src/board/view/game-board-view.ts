import { BoardThemeModel } from '../../config/models';
import { withoutCountingAsPlay } from '../../core/acts';
import { AudioPath } from '../../core/audio-path';
import { EventName } from '../../core/event-name';
import {
  Atlas,
  type Color,
  Node,
  type Point,
  Prefab,
  Sprite,
  stage,
  tween,
  tweens,
} from '../../engine';
import { ChildView, playSoundIfPageUncovered } from '../../ui';
import type { BaseItem } from '../model/base-item';
import { announceChangeAndDiscoveries, markWantedItems } from '../model/board-change';
import { BoardController } from '../model/board-controller';
import type { BoardData } from '../model/board-data';
import type { BubbleBreak } from '../model/board-time';
import type { BornResult } from '../model/born-result';
import type { GameBoardBubble } from '../model/game-board-bubble';
import { BoardType } from '../model/game-board-define';
import type { GameBoardGrid } from '../model/game-board-grid';
import { BoardEvent } from '../model/item-define';
import { MachineItem } from '../model/item-kinds';
import { boardHooks, player } from '../model/ports';
import { TouchItemHandler } from '../model/touch-item-handler';
import { BoardCell, CELL_SIZE, type CellPiece } from './board-cell';
import { BoardDrag } from './board-drag';
import { BoardHints } from './board-hints';
import { boardLookFor, type CoverLook, type CustomBGType, coverLookFor } from './board-looks';
import { BoardMarks } from './board-marks';
import { BoardMoves } from './board-moves';
import { BoardOperations } from './board-operations';
import { BoardTaps } from './board-taps';
import { GameBoardAnimationLayer } from './game-board-animation-layer';
import { GameBoardBubbleLayer } from './game-board-bubble-layer';
import { OrdersChangedEvent } from './orders-changed';
import { boardViewHooks } from './ports';
import { TouchEventHandler } from './touch-event-handler';

/** The screen that contains a board. */
export interface BoardDelegate {
  readonly viewController?: object;
  /** Points out that another box is already being opened. */
  btnFlash(): void;
  /** Returns the screen position to which an item flies when it has to wait for a free cell. */
  receiveWorldPositionForAnimation(itemId: string): Point | null;
  /**
   * Call this before items fly to the box of unclaimed items. The box scrolls into sight, and
   * doesn't count the items until the returned function is called. Does nothing for an item that
   * belongs to another board.
   */
  scrollToBoxAndDelayCount(itemId: string, amount: number): (() => void) | undefined;
}

/**
 * Layers of the board, from the bottom to the top. In each, positions are measured from the board's
 * lower left corner.
 */
const layers = {
  bg: Node,
  status: Node,
  hover: Node,
  item: Node,
  cover: Node,
  prompt: Node,
  activity_icon: Node,
  machine: Node,
  selection: Node,
  touch: Node,
  animation: Node,
  bubble: Node,
};

/**
 * Shows a board and handles its touches. Any change of `boardData` is shown by the next frame. Code
 * that starts animations for a change calls `showChanges` to show it at once.
 */
export class GameBoardView extends ChildView {
  private static readonly views = new Set<GameBoardView>();

  /** Must be set before the node is bound. */
  boardData!: BoardData;
  delegate: BoardDelegate | null = null;

  readonly touchItemHandler = new TouchItemHandler();
  animationLayer!: GameBoardAnimationLayer;
  bubbleLayer!: GameBoardBubbleLayer;
  marks!: BoardMarks;
  readonly taps = new BoardTaps(this);
  readonly drag = new BoardDrag(this);
  readonly moves = new BoardMoves(this);
  readonly operations = new BoardOperations(this);
  readonly hints = new BoardHints(this);

  cells: readonly BoardCell[] = [];
  /** Whether the board has changed since the cells were last updated. */
  private isStale = false;
  /** Products that producers have made on their own since the cells were last updated. */
  private readonly automaticResults: BornResult[] = [];
  private readonly layers = this.needs(layers);
  private readonly pictures = this.needs({
    board: Atlas,
    game_board: Atlas,
    frame: Sprite,
    field: Sprite,
  });
  private readonly prefabs = this.needs({
    game_board_grid: Prefab,
    game_board_status: Prefab,
    game_board_item: Prefab,
    game_board_cover: Prefab,
    game_board_prompt: Prefab,
    game_board_bubble: Prefab,
    game_board_effect: Prefab,
  });

  /** Returns the view of a board, even if it is hidden. */
  static findByType(type: BoardType | undefined): GameBoardView | undefined {
    return [...GameBoardView.views].find(({ boardData }) => boardData.boardType === type);
  }

  static getCurBoard(): GameBoardView | undefined {
    return GameBoardView.findByType(BoardController.curBoardType);
  }

  /** Returns where a cell is on the screen. The cell may belong to any board that has a view. */
  static worldPointOf(grid: GameBoardGrid): Point | undefined {
    for (const view of GameBoardView.views) {
      if (view.boardData.gameBoard.gridAt(grid.vector) === grid) return view.toScreen(grid.center);
    }
    return undefined;
  }

  get isMainBoard(): boolean {
    return this.boardData.boardType === BoardType.MAIN;
  }
  get coverLook(): CoverLook {
    return coverLookFor(this.boardData.kind);
  }
  /** Layer in which the chef event shows its cooking machines. */
  get machineLayer(): Node {
    return this.layers.machine;
  }
  /** The chosen item, in a cell or in a bubble. */
  get chosen(): BaseItem | null {
    return this.touchItemHandler.selected;
  }
  /** Cell of the chosen item. Null if no item is chosen, or if it is in a bubble. */
  get selectItem(): GameBoardGrid | null {
    return this.chosen && this.boardData.gameBoard.gridOf(this.chosen);
  }

  // ---- building ----

  protected override onInit(): void {
    const { node, boardData, layers, prefabs } = this;
    const { width, height } = boardData.gameBoard.initBoardSize(node.width);
    node.setSize(width, height);
    for (const layer of Object.values(layers)) {
      layer.setAnchor(0, 0).setSize(width, height);
      layer.setPosition(-node.anchorX * width, -node.anchorY * height);
    }
    const side = boardData.gameBoard.boardGrids[0]?.rect.width ?? CELL_SIZE;
    const scale = side / CELL_SIZE;
    this.animationLayer = new GameBoardAnimationLayer(layers.animation, prefabs, scale);
    this.bubbleLayer = new GameBoardBubbleLayer(
      boardData,
      layers.bubble,
      prefabs.game_board_bubble,
      scale,
    );
    this.marks = new BoardMarks(layers.hover, layers.selection, this.pictures.game_board);
    this.cells = boardData.gameBoard.boardGrids.map((grid) => this.makeCell(grid));
    this.listenToEvents();
    GameBoardView.views.add(this);
    const theme = BoardThemeModel.getModelById(player.themeData().currentBoardTheme);
    this.onChangeItemBg(theme?.GridType);
    this.markWantedItemsAndRefresh();
  }

  private makeCell(grid: GameBoardGrid): BoardCell {
    const { bg, ...others } = this.layers;
    const layers = { grid: bg, ...others };
    const make = (piece: CellPiece): Node => {
      const node =
        piece === 'activity_icon' ? new Node() : this.prefabs[`game_board_${piece}`].instantiate();
      node.name = `${piece}_${grid.vector.x + 1}_${grid.vector.y + 1}`;
      layers[piece].addChild(node);
      return node;
    };
    return new BoardCell(grid, make, this.pictures, this.coverLook);
  }

  private listenToEvents(): void {
    this.layers.touch.component(TouchEventHandler).delegate = {
      onPress: (point) => this.drag.startPressAt(this.toBoard(point)),
      onTouch: (point) => {
        this.drag.releasePressed();
        this.taps.onTouch(this.toBoard(point));
      },
      onDragStart: (start) => this.drag.onDragStart(this.toBoard(start)),
      onDragMove: (_, point) => this.drag.onDragMove(this.toBoard(point)),
      onDragEnd: (_, point) => this.drag.onDragEnd(this.toBoard(point)),
      onTouchLost: () => this.drag.onTouchLost(),
    };
    stage.root.on('capture-end', () => this.hints.restartIfRunning(), this);
    this.scope.defer(() => stage.root.off('capture-end', null, this));
    this.addEventListener(BoardEvent.ItemFillStoreEvent, this.refreshAndHopRefilledItems);
    this.addEventListener(BoardEvent.BubbleBreakEvent, this.showBubbleBreak);
    this.scope.add(
      boardHooks.changed,
      (board) => board === this.boardData && this.showChangesNextFrame(),
    );
    this.scope.add(boardHooks.produced, (board, result) => {
      if (board === this.boardData && !result.byTap) this.automaticResults.push(result);
    });
    this.addEventListener(OrdersChangedEvent, this.onOrdersChange);
    this.addEventListener(EventName.CHANGE_ITEM_BG, this.onChangeItemBg);
    this.scope.add(boardHooks.itemsRetired, (cells) => this.playBurstsOverRetiredItems(cells));
    this.scope.add(boardHooks.doubleBetChanged, () => this.refresh());
    this.eachSecond(() => this.isActive() && this.refresh());
  }

  protected override onDestroy(): void {
    GameBoardView.views.delete(this);
    this.hints.stop();
    // Animations of nodes end with their nodes. Cells aren't nodes, so the animations of cells must
    // be stopped here.
    for (const cell of this.cells) tweens.stopAllOf(cell);
    this.delegate = null;
  }

  // ---- opening and closing ----

  onOpen(): void {
    withoutCountingAsPlay(() => {
      BoardController.enterBoard(this.boardData.boardType);
      announceChangeAndDiscoveries(this.boardData);
    });
    this.hints.restart();
    this.showChanges();
    boardViewHooks.opened.emit(this);
  }

  onClose(isLeavingToBuild = false): void {
    BoardController.exitBoard(this.boardData.boardType);
    this.hints.stop();
    this.animationLayer.finishAllFlights();
    boardViewHooks.closed.emit(this, isLeavingToBuild);
  }

  /** Called when no other view covers the board any more. */
  onFocusEnd(): void {
    boardViewHooks.focused.emit(this);
  }

  // ---- showing changes ----

  /**
   * Shows all changes of the board at once. If the chosen or the dragged item has left the board,
   * also ends the choice or the drag.
   */
  showChanges(): void {
    this.isStale = false;
    this.showAutomaticResults();
    this.deselectIfItemGone();
    this.updateSelectionMark();
    this.drag.cancelIfItemGone();
    this.markWantedItemsAndRefresh();
    boardViewHooks.changed.emit(this);
  }

  /** Updates the cells and bubbles. Cells to which an item is still flying stay as they are. */
  refresh(): void {
    // Producers may have made products on their own since the last `showChanges`. Their flights
    // start here, because the cells would otherwise show them before they have flown there.
    this.showAutomaticResults();
    for (const cell of this.cells) cell.refresh();
    this.bubbleLayer.refresh();
  }

  private showAutomaticResults(): void {
    for (const result of this.automaticResults.splice(0)) this.moves.showItemUse(result);
  }

  /**
   * Waits for the next frame, because the code that made the change may still start an animation.
   * The changed cells must not show the result before that animation.
   */
  private showChangesNextFrame(): void {
    if (this.isStale) return;
    this.isStale = true;
    this.delayCall(0, () => this.isStale && this.showChanges());
  }

  private markWantedItemsAndRefresh(): void {
    markWantedItems(this.boardData);
    this.refresh();
  }

  private onOrdersChange(type: BoardType): void {
    if (type === this.boardData.boardType) this.markWantedItemsAndRefresh();
  }

  private refreshAndHopRefilledItems({ itemId }: { itemId: string }): void {
    this.refresh();
    for (const { grid, itemView } of this.cells) {
      if (grid.freeItem?.itemId === itemId) itemView.play('hop');
    }
  }

  /**
   * Plays a burst on each of these cells, so that the player doesn't see how their items are
   * replaced in the next frame.
   */
  private playBurstsOverRetiredItems(cells: readonly GameBoardGrid[]): void {
    if (!this.isActive()) return;
    for (const grid of cells) {
      const isHere = this.boardData.gameBoard.gridAt(grid.vector) === grid;
      if (isHere && !grid.item?.isInvisible) this.animationLayer.playEffect('merge', grid.center);
    }
  }

  private showBubbleBreak({ board, bubble, put }: BubbleBreak): void {
    if (board !== this.boardData) return;
    this.bubbleLayer.remove(bubble);
    playSoundIfPageUncovered(this, AudioPath.SFX_SPEECHBUBBLE);
    if (put) this.moves.flyToPlace(put, bubble.position);
    this.showChanges();
  }

  /** Colours the board's background and cells. Only the main board uses the colours of themes. */
  private onChangeItemBg(groundType?: CustomBGType): void {
    const { kind } = this.boardData;
    const { field, cells } = boardLookFor(kind, this.isMainBoard ? groundType : undefined);
    // An event can begin or end while the player sees the board. The colours fade then.
    const paint = (part: { color: Color }, color: Color) => {
      if (this.node.wasVisibleLastFrame) tween(part).to(0.3, { color }).start();
      else part.color = color;
    };
    paint(this.pictures.field, field);
    this.pictures.field.enabled = this.pictures.frame.enabled = kind.hasBackground;
    for (const cell of this.cells) {
      const { x, y } = cell.grid.vector;
      paint(cell, cells[(x + y) % 2 ? 1 : 0]);
    }
  }

  // ---- the chosen item ----

  selectBoardGrid({ item }: GameBoardGrid): void {
    this.setChosenItem(item?.isInvisible ? null : item);
  }

  selectBubble({ item }: GameBoardBubble): void {
    this.setChosenItem(item);
  }

  resetSelectBoardGrid(): void {
    if (this.chosen) this.setChosenItem(null);
  }

  private setChosenItem(item: BaseItem | null): void {
    this.touchItemHandler.selected = item;
    this.marks.showSelection(this.markedGrid);
    boardViewHooks.chosen.emit(this);
  }

  /** If another item has taken the cell meanwhile, that item isn't chosen either. */
  private deselectIfItemGone(): void {
    const { chosen } = this;
    if (chosen && !this.selectItem && !this.boardData.findBubble(chosen)) this.setChosenItem(null);
  }

  private updateSelectionMark(): void {
    const { markedGrid } = this;
    if (markedGrid !== this.marks.chosenGrid) this.marks.showSelection(markedGrid);
  }

  /**
   * The cell on which the selection mark is drawn. Null for a machine, which takes several cells
   * and has a mark of its own.
   */
  private get markedGrid(): GameBoardGrid | null {
    return this.chosen instanceof MachineItem ? null : this.selectItem;
  }

  // ---- positions: a point of the board is measured from its lower left corner ----

  cellOf({ vector: { x, y } }: GameBoardGrid): BoardCell {
    return this.cells[x + y * this.boardData.gameBoard.size.width] as BoardCell;
  }

  cellAt(point: Readonly<Point>): BoardCell | null {
    const grid = this.boardData.gameBoard.touchTest(point);
    return grid ? this.cellOf(grid) : null;
  }

  toBoard(screenPoint: Readonly<Point>): Point {
    return this.layers.animation.toLocal(screenPoint);
  }

  toScreen(boardPoint: Readonly<Point>): Point {
    return this.layers.animation.toWorld(boardPoint);
  }
}
