import { hook, slot } from '../core/port';
import type { GuideAim, GuideData } from './guide-data';
import type { CheckerName } from './guide-defines';
import type { Shape, TutorialTouches } from './tutorial-defines';

/** Whether its guide may start now. An aim means yes, and says how it starts. */
export type GuideChecker = (guide: { readonly notRun: boolean }) => boolean | GuideAim;

/** A checker that no feature provides never fires. */
export const guideCheckers = slot<Partial<Record<CheckerName, GuideChecker>>>('guideCheckers', {});

/** Finds its targets on the screen; nothing while they are not there. Asked ten times a second. */
export type GuideLocation = (...args: string[]) => Shape | readonly Shape[] | null | undefined;

/** The step text "BoardGrid_3_5" calls `BoardGridLocation('3', '5')`. */
export const guideLocations = slot<Partial<Record<`${string}Location`, GuideLocation>>>(
  'guideLocations',
  {},
);

/** Gets the touches of one step, and calls `guide.execute` for the right one. */
export interface GuideAction extends TutorialTouches {
  /** Whether it can be done. A step does not start without, and ends when it no longer can. */
  satisfy?(): boolean;
  /** The overlay waits for it. */
  beforeShowTutorialPromise?(): Promise<unknown> | undefined;
  /** A picture that the npc shows in place of words. */
  readonly imageName?: string;
}

export type GuideActionKind = (guide: GuideData, ...args: string[]) => GuideAction;

/** The step text "BoardBorn_10001" calls `BoardBornAction(guide, '10001')`. */
export const guideActions = slot<Partial<Record<`${string}Action`, GuideActionKind>>>(
  'guideActions',
  {},
);

/** Moments at which one guide at most begins. A listener returns whether its own does. */
export const guideMoments = {
  /** The player has come to the board, and no guide of the basics is due. */
  boardFocused: hook<() => boolean>('guide.boardFocused'),
  /** Nobody touches the board, and there is no hint of the basics. */
  boardIdle: hook<() => boolean>('guide.boardIdle'),
};
