import { hook, slot } from '../core/port';
import type { GuideAim, GuideData } from './guide-data';
import type { CheckerName } from './guide-defines';
import type { Shape, TutorialTouches } from './tutorial-defines';

/**
 * Decides whether a guide may start now. `notRun` is true if the player hasn't done this guide yet.
 * A `GuideAim` as the result also means yes, and changes how the guide starts.
 */
export type GuideChecker = (guide: { readonly notRun: boolean }) => boolean | GuideAim;

/** The checkers of all guides. A guide without a checker never starts. */
export const guideCheckers = slot<Partial<Record<CheckerName, GuideChecker>>>('guideCheckers', {});

/**
 * Returns the places of a step's targets on the screen, or nothing while they aren't there. Called
 * ten times a second.
 */
export type GuideLocation = (...args: string[]) => Shape | readonly Shape[] | null | undefined;

/**
 * Functions that return the place at which a step of a guide points. The text "BoardGrid_3_5" of a
 * step calls `BoardGridLocation('3', '5')`.
 */
export const guideLocations = slot<Partial<Record<`${string}Location`, GuideLocation>>>(
  'guideLocations',
  {},
);

/** Gets the touches during a step, and calls `guide.execute` after the right one. */
export interface GuideAction extends TutorialTouches {
  /**
   * Returns whether the player can do now what the step asks for. If not, the step doesn't start.
   * If the step is already on the screen, the guide ends.
   */
  satisfy?(): boolean;
  /** The overlay doesn't show the step before this promise has settled. */
  beforeShowTutorialPromise?(): Promise<unknown> | undefined;
  /** Name of a picture that the NPC shows instead of words. */
  readonly imageName?: string;
}

export type GuideActionKind = (guide: GuideData, ...args: string[]) => GuideAction;

/**
 * Actions for the steps of guides. For example, the text "BoardBorn_10001" in a step calls
 * `BoardBornAction(guide, '10001')`.
 */
export const guideActions = slot<Partial<Record<`${string}Action`, GuideActionKind>>>(
  'guideActions',
  {},
);

/**
 * Moments at which features can start a guide. A listener returns whether it has started one. If
 * so, the next listeners aren't called.
 */
export const guideMoments = {
  /** Called when the player has opened the board, if no guide of the basics has started. */
  boardFocused: hook<() => boolean>('guide.boardFocused'),
  /**
   * Called when the player hasn't touched the board for a while, if no hint about the basics has
   * started.
   */
  boardIdle: hook<() => boolean>('guide.boardIdle'),
};
