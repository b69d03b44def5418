import { hook, slot } from '../../core/port';
import { type Point, stage } from '../../engine';
import type { ResourceType } from '../../player/resource-type';
import type { ChildView } from '../child-view';

/** What the status bar needs from higher layers. */
export const statusPorts = slot('statusPorts', {
  /** Opens the window in which the player can get more energy. */
  buyEnergy: (): void => {},
  buyDiamonds: (): void => {},
  openStore: (): void => {},
  /**
   * Creates the part that draws and handles the switch for the double bet, which lies over the
   * energy icon. Returns null if there is no such switch.
   */
  createDoubleBetSwitch: (): ChildView | null => null,
  /** Whether the store button may show a red dot. Only some hosts want that. */
  hasStoreDot: (): boolean => false,

  /**
   * Scale of the status bar. It is smaller on hosts that have buttons of their own at the top of
   * the screen.
   */
  scale: (): number => 1,

  /** Whether the bar counts the stars of a cup, instead of those of the main module. */
  isInCup: (): boolean => false,
  /** Whether nothing is left to build with the stars that the bar counts. */
  isAllBuilt: (): boolean => false,

  /**
   * World positions to which items for a board fly. `boardEntry` is the button that leads to the
   * board. `waitingBox` is the board's box for waiting items, or null if the player isn't at the
   * board.
   */
  boardEntry: (_itemId: string): Point => ({ x: stage.size.width / 2, y: 60 }),
  waitingBox: (_itemId: string): Point | null => null,
  /**
   * Keeps these items out of the number on the box for waiting items until the returned function is
   * called, although the box already contains them.
   */
  excludeFromCount: (_itemId: string, _amount: number): (() => void) | undefined => undefined,
  /**
   * Called when an item for a board has arrived at the button that leads to the board, or at the
   * box for waiting items.
   */
  itemArrived: (_itemId: string): void => {},
});

/**
 * For a page that covers the usual button to the board, and has its own: returns the world position
 * of the page's button, so that items for the board fly there.
 */
export const pageBoardButtonPosition = hook<() => Point | undefined>(
  'status.pageBoardButtonPosition',
);

/**
 * Called when the status bar has been created, which means that the main screen will soon be
 * visible.
 */
export const statusBarStarted = hook('status.started');

/** Called when a number in the status bar has changed. */
export const counterChanged = hook<(type: ResourceType) => void>('status.counterChanged');
