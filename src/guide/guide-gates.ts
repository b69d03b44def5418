import { tunables } from '../config/tunables';
import { Entry } from '../core/entry';
import { PlayerManager } from '../player/player-manager';
import type { CheckerName } from './guide-defines';
import { GuideManager } from './guide-manager';

/*
 * Pop-ups, offers and entrances ask these functions before they demand the player's attention. The
 * functions also work where there are no guides, for example without a screen.
 */

const manager = () => Entry.getManager(GuideManager);

const tabGuides = ['ClickCardTabChecker', 'ClickCupTabChecker', 'ClickRankTabChecker'] as const;

/** Whether a lesson or a hint is running. A hint runs until the player does something. */
export const isGuideRunning = (): boolean => manager()?.isExecuting() ?? false;

/** Whether a lesson is running. A lesson waits until the player has done what it shows. */
export const isLessonRunning = (): boolean => manager()?.isExecuteForceGuide() ?? false;

export const isGuideDue = (checker: CheckerName): boolean =>
  manager()?.isCheckerSatisfied(checker) ?? false;

/** Whether a new tab has opened that a guide still has to show to the player. */
export const isTabGuideDue = (): boolean => tabGuides.some(isGuideDue);

export const isBeginner = (): boolean =>
  PlayerManager.instance.userData.level < tunables.guideLevelLimit;

/**
 * Whether the player is still learning the basics, a lesson is running, or the game's first guide
 * or the guide of a new tab still has to start.
 */
export const isLessonRunningOrDue = (): boolean =>
  isBeginner() || isLessonRunning() || isTabGuideDue() || isGuideDue('RookieGuideChecker');
