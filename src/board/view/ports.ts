import { hook, slot } from '../../core/port';
import type { Node, Point } from '../../engine';
import type { BaseItem } from '../model/base-item';
import type { BoardType } from '../model/game-board-define';
import type { GameBoardGrid } from '../model/game-board-grid';
import type { CustomBoxItem, ResourceItem } from '../model/item-kinds';
import type { CardBox } from '../model/use-items';
import type { GameBoardView } from './game-board-view';

/** What happens on the boards on the screen, for guides and for what live events show. */
export const boardViewHooks = {
  /** The player has come to the board's page. */
  opened: hook<(board: GameBoardView) => void>('boardView.opened'),
  /** The player left it; `toBuild`: to build something, so that nothing may come between. */
  closed: hook<(board: GameBoardView, toBuild: boolean) => void>('boardView.closed'),
  /** No other view stands above it any more. */
  focused: hook<(board: GameBoardView) => void>('boardView.focused'),
  /** The cells show a change now. Rules listen to `boardHooks.changed` instead. */
  changed: hook<(board: GameBoardView) => void>('boardView.changed'),
  /** Returns whether the listener takes this tap from the cells, as a machine does. In the board's space. */
  tapped: hook<(board: GameBoardView, point: Readonly<Point>) => boolean>('boardView.tapped'),
  /** The player has chosen an item, or no longer has: `board.chosen`. */
  chosen: hook<(board: GameBoardView) => void>('boardView.chosen'),
  /** The finger has lifted this item; null when it lets go. */
  dragging: hook<(board: GameBoardView, item: BaseItem | null) => void>('boardView.dragging'),
  /** Nobody touched the board for a while. Returns whether the listener shows a next step. */
  showNextStep: hook<(board: GameBoardView) => boolean>('boardView.showNextStep'),
  /** The energy is gone. Returns whether the listener explains or offers something, instead of a tip. */
  offerEnergy: hook<() => boolean>('boardView.offerEnergy'),
  /** Asks the player about an item for which `boardHooks.asksBeforeUse` spoke up. */
  confirmUse: hook<(item: ResourceItem) => Promise<boolean> | null>('boardView.confirmUse'),
  /** Whether an event lights this item, in place of a ready producer's glow. */
  hasOwnLight: hook<(item: BaseItem) => boolean>('boardView.hasOwnLight'),
  /** Whether the panel is to hide the button that leads to the item's chain. */
  hidesDetail: hook<(item: BaseItem) => boolean>('boardView.hidesDetail'),
};

/** The order cards above a board. */
export interface OrderStrip {
  boardType: BoardType;
  bindNode(node: Node): void;
  onOpen(): void;
  /** Settles when all that stands in it has come, and is in its place. */
  loadEverything(): Promise<void>;
  /** Of the box of items that found no free cell, on the screen. */
  getUnclaimedBtnWorldPos(): Point;
  /** The box doesn't count so many of its items until the result is called. */
  excludeFromCount(amount: number): () => void;
  vm_destroy(): void;
}

/** What boards, and the screens round them, ask the features above them. */
export const boardPorts = slot('boardPorts', {
  createOrderStrip: (): OrderStrip | null => null,
  /** Lets the player choose what a box gives; nothing when the player leaves it closed. */
  chooseFromBox: async (_box: CustomBoxItem): Promise<string | null> => null,
  /** Draws a card for a box, by the server; nothing when that failed. */
  drawCard: async (_box: CardBox): Promise<string | null> => null,
  /** The player has begun to open a box: offers a notice for when it is open. */
  offerBoxReminder: (): void => {},

  /** Whether what the item was for is over. */
  isLeftOver: (_item: BaseItem): boolean => false,
  /** Tells about a dish of the chef's board; returns whether it did. */
  openDishDetails: (_itemId: string): boolean => false,
  /** How much less the store takes for the item today, as it is written on it; or nothing. */
  bargainLabelFor: (_itemId: string): string | null => null,
  /** Until the store draws other bargains. */
  bargainSecondsLeft: (): number => Number.POSITIVE_INFINITY,
  openBargains: (): void => {},
  /** The player has left the board to build, and will be in the room in so many seconds. */
  openBuildList: (_seconds: number): void => {},
  /** Opens the collection at the chef board's dishes. */
  openChefAtlas: (): void => {},
  /** Whether the card for the warehouse's upper row can be bought here. */
  canBuyMembership: (): boolean => false,
  openMembershipOffer: (): void => {},
  /** The player could use the double bet, and has never met it: tells of it at a pause. */
  requestDoubleBetPopup: (): void => {},
});

/** What a live event shows on the cells whose items concern it: a butterfly, a bottle's level. */
export interface CellIcon {
  isShownOn(item: BaseItem): boolean;
  /** A node for a cell of 99 × 99, whose middle is at 0, 0. It is kept for that cell. */
  create(): Node;
  /** Called while it is shown: at each change of the board, and once a second. */
  update?(node: Node, item: BaseItem): void;
  /** It has gone from an item that stays: the node may play how, and then destroys itself. */
  playRemoval?(node: Node): void;
}

/** They hide while their item is dragged or on its way. */
export const cellIcons = hook<CellIcon>('boardView.cellIcons');

/** Something beside the cells that takes dragged items: the warehouse, a machine. */
export interface DropTarget {
  /**
   * `point` is on the screen. Takes the item out of its cell and returns into which point of the
   * screen it goes, or leaves it and returns nothing.
   */
  takeDroppedItem(board: GameBoardView, grid: GameBoardGrid, point: Readonly<Point>): Point | null;
}

/** They are asked in this order before the item is dropped on a cell. */
export const dropTargets = hook<DropTarget>('boardView.dropTargets');
