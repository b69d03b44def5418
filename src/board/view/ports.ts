import { hook, slot } from '../../core/port';
import type { Node, Point } from '../../engine';
import type { BaseItem } from '../model/base-item';
import type { BoardType } from '../model/game-board-define';
import type { GameBoardGrid } from '../model/game-board-grid';
import type { CustomBoxItem, ResourceItem } from '../model/item-kinds';
import type { CardBox } from '../model/use-items';
import type { GameBoardView } from './game-board-view';

/**
 * Hooks for what happens on a board that is on the screen. Guides use them, and live events that
 * show something on the board.
 */
export const boardViewHooks = {
  /** Called when the player has opened the board's page. */
  opened: hook<(board: GameBoardView) => void>('boardView.opened'),
  /**
   * Called when the player leaves the board's page. If `isLeavingToBuild` is true, the list of what
   * can be built opens next, so no other window should open now.
   */
  closed: hook<(board: GameBoardView, isLeavingToBuild: boolean) => void>('boardView.closed'),
  /** Called when no other view covers the board any more. */
  focused: hook<(board: GameBoardView) => void>('boardView.focused'),
  /**
   * Called when the cells show a change of the board. Rules listen to `boardHooks.changed` instead,
   * which needs no screen.
   */
  changed: hook<(board: GameBoardView) => void>('boardView.changed'),
  /**
   * Called for each tap on the board. `point` is in the board's coordinates. Returns whether the
   * listener has handled the tap, as cooking machines do. The cells then ignore it.
   */
  tapped: hook<(board: GameBoardView, point: Readonly<Point>) => boolean>('boardView.tapped'),
  /**
   * Called when the chosen item has changed or nothing is chosen any more. `board.chosen` is the
   * item.
   */
  chosen: hook<(board: GameBoardView) => void>('boardView.chosen'),
  /** Called with the item that the player starts to drag, and with null when the drag ends. */
  dragging: hook<(board: GameBoardView, item: BaseItem | null) => void>('boardView.dragging'),
  /**
   * Called when the player hasn't touched the board for a while. Returns whether the listener shows
   * a possible next step.
   */
  showNextStep: hook<(board: GameBoardView) => boolean>('boardView.showNextStep'),
  /**
   * Called when the player has too little energy for a tap. Returns whether the listener explains
   * or offers something; otherwise a tip is shown.
   */
  offerEnergy: hook<() => boolean>('boardView.offerEnergy'),
  /**
   * Asks the player before a resource is used, if a listener of `boardHooks.asksBeforeUse` wants
   * that. Resolves to the player's answer.
   */
  confirmUse: hook<(item: ResourceItem) => Promise<boolean> | null>('boardView.confirmUse'),
  /**
   * Returns whether a live event lights this item itself, so that it doesn't get the usual glow of
   * a ready producer.
   */
  hasOwnLight: hook<(item: BaseItem) => boolean>('boardView.hasOwnLight'),
  /** Returns whether the panel must hide the button that shows the item's chain. */
  hidesDetail: hook<(item: BaseItem) => boolean>('boardView.hidesDetail'),
};

/** The row of order cards above a board. */
export interface OrderStrip {
  boardType: BoardType;
  bindNode(node: Node): void;
  onOpen(): void;
  /** Resolves when the entrances and cards of live events are loaded and in their places. */
  loadEntrancesAndRefresh(): Promise<void>;
  /** Returns where on the screen the box of unclaimed items is. */
  getUnclaimedBtnWorldPos(): Point;
  /**
   * Call this before items fly to the box of unclaimed items. The strip scrolls to the box, and the
   * number on the box leaves out `unclaimedAmount` items until the returned function is called.
   */
  scrollToBoxAndDelayCount(unclaimedAmount: number): () => void;
  vm_destroy(): void;
}

/** Functions that boards and their screens need from features in higher layers. */
export const boardPorts = slot('boardPorts', {
  createOrderStrip: (): OrderStrip | null => null,
  /** Lets the player choose an item from a box. Resolves to null if the player chooses none. */
  chooseFromBox: async (_box: CustomBoxItem): Promise<string | null> => null,
  /** Lets the server draw a card for a box. Resolves to null if that fails. */
  drawCard: async (_box: CardBox): Promise<string | null> => null,
  /**
   * Called when the player has started to open a box. Offers to notify the player when the box is
   * open.
   */
  offerBoxReminder: (): void => {},

  /**
   * Whether the item has become useless, for example because the cup that needed it has been won.
   */
  isLeftOver: (_item: BaseItem): boolean => false,
  /**
   * Opens the window that explains a dish of the chef board. Returns false if the item isn't a
   * dish.
   */
  openDishDetails: (_itemId: string): boolean => false,
  /**
   * Returns the label of today's discount on the item in the store, such as "-30%", or null if
   * there is none.
   */
  bargainLabelFor: (_itemId: string): string | null => null,
  /** Returns the seconds until the store changes its discounts. */
  bargainSecondsLeft: (): number => Number.POSITIVE_INFINITY,
  openBargains: (): void => {},
  /**
   * Opens the list of what can be built. The player has just left the board, and will see the room
   * in `_seconds`.
   */
  openBuildList: (_seconds: number): void => {},
  /** Opens the collection at the dishes of the chef board. */
  openChefAtlas: (): void => {},
  /** Whether the player can buy the card for the upper row of the warehouse on this platform. */
  canBuyMembership: (): boolean => false,
  openMembershipOffer: (): void => {},
  /** Asks for the window that introduces the double bet. It opens at the next pause in the game. */
  requestDoubleBetPopup: (): void => {},
});

/**
 * An icon that a live event shows on the cells of certain items, for example a butterfly or the
 * level of a bottle.
 */
export interface CellIcon {
  isShownOn(item: BaseItem): boolean;
  /**
   * Creates the icon for one cell. The node's centre is the centre of the cell, which measures 99 ×
   * 99. The cell keeps the node while the icon is hidden.
   */
  create(): Node;
  /** Called whenever the board changes, and each second, while the icon is visible. */
  update?(node: Node, item: BaseItem): void;
  /**
   * Called when the icon has to leave an item that stays on the board. May play an animation, and
   * must destroy the node at its end.
   */
  playRemoval?(node: Node): void;
}

/** Icons of live events on the cells. They are hidden while their item is dragged or flies. */
export const cellIcons = hook<CellIcon>('boardView.cellIcons');

/**
 * A place outside the cells on which the player can drop items, such as the warehouse or a machine.
 */
export interface DropTarget {
  /**
   * Called when an item is dropped at a `point` of the screen. If the target accepts the item, it
   * takes the item out of its cell and returns the point of the screen to which the item flies.
   * Otherwise it changes nothing and returns null.
   */
  storeDroppedItem(board: GameBoardView, grid: GameBoardGrid, point: Readonly<Point>): Point | null;
}

/** When the player drops an item, these targets are asked in turn, before the cells. */
export const dropTargets = hook<DropTarget>('boardView.dropTargets');
