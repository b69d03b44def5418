import type { ShownChange } from '../../ui/status/status-bar-view-controller';

/** The state of the player's contest. The numbers are saved in the record. */
export enum HalloweenStatus {
  NONE = 0,
  WAIT_FOR_MATCHING = 1,
  MATCHING = 2,
  FIGHTING = 3,
}

/** How the pinata screen was opened. The numbers go into reports. */
export enum PinataTrigger {
  Tap = 1,
  Automatic = 2,
}

export const HALLOWEEN_ASSETS = 'remote/-activity/-halloween';

export const pinataSkins = ['Pumpkin', 'Bat', 'Ghost', 'GreenGhost', 'Horse'] as const;

/**
 * The first pinata and the second have their own lists of rank rewards, and all later ones share
 * one.
 */
export const pinataRewardListId = (pinataIndex: number): number => [11, 12][pinataIndex] ?? 10;

export interface HammerChange extends Partial<ShownChange> {
  /** The merged item that has earned the hammer. */
  readonly itemId?: string;
}

declare module '../../core/event-name' {
  interface EventPayloads {
    [EventName.HALLOWEEN_RES_CHANGE]: [change: HammerChange];
  }
}
