import type { Node, Point } from '../../../engine';
import type { BoardType } from '../../model/game-board-define';

/** The stalls above a board: the class that is registered as "TaskView". */
export interface OrderStrip {
  boardType: BoardType;
  bindNode(node: Node): void;
  onOpen(): void;
  /** Of the box of things that found no free cell, on the screen. */
  getUnclaimedBtnWorldPos(): Point;
  vm_destroy(): void;
}

/** What the screens round the boards ask of the floors above them. */
export const screenPorts = {
  /** The player has come to a board's page, or left it; `toBuild`: on the way to build something. */
  onPageChange: (_board: BoardType, _isThere: boolean, _toBuild: boolean): void => {},
  /** Tells about a dish of the chef's board; answers whether it did. */
  explainDish: (_itemId: string): boolean => false,
  /** How much less the store takes for the thing today, as it is written on it; or nothing. */
  bargainFor: (_itemId: string): string | null => null,
  /** The player holds the card that opens the warehouse's upper row. */
  hasRights: (): boolean => false,
  /** Where such a card is sold; nothing while there is none to buy. */
  offerRights: null as (() => void) | null,
};
