import { hook, slot } from '../../core/port';
import { type Point, stage } from '../../engine';
import type { ResourceType } from '../../player/resource-type';
import type { ChildView } from '../child-view';

/** What the status bar asks of the floors above it. */
export const statusPorts = slot('statusPorts', {
  /** Where more energy can be had. */
  buyEnergy: (): void => {},
  buyDiamonds: (): void => {},
  openStore: (): void => {},
  /** Draws and handles the double bet's switch, which lies over the energy's icon; without it there is none. */
  createDoubleBetSwitch: (): ChildView | null => null,
  /** Only some hosts want a red dot on the store button. */
  hasStoreDot: (): boolean => false,

  /** Some hosts have buttons of their own at the top, which need room. */
  scale: (): number => 1,

  /** Stars of a cup are counted instead of those of the main module. */
  isInCup: (): boolean => false,
  /** Nothing is left that those stars could build. */
  isAllBuilt: (): boolean => false,

  /** Where items for a board go, in the world: the way to it or, for who is at a board, its box. */
  boardEntry: (_itemId: string): Point => ({ x: stage.size.width / 2, y: 60 }),
  waitingBox: (_itemId: string): Point | null => null,
  /** They are in that box already: it doesn't count them until the result is called. */
  holdItems: (_itemId: string, _amount: number): (() => void) | undefined => undefined,
  /** An item has arrived there. */
  itemArrived: (_itemId: string): void => {},
});

/** A page that covers the way to the board has another, to which items fly there. */
export const wayToBoard = hook<() => Point | undefined>('status.wayToBoard');

/** The bar has been built: the main screen is about to be seen. */
export const statusBarStarted = hook('status.started');

/** A number in the bar has changed. */
export const counterChanged = hook<(type: ResourceType) => void>('status.counterChanged');
