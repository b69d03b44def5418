import { tunables } from '../config/tunables';
import { Entry } from '../core/entry';
import { PlayerManager } from '../player/player-manager';
import type { CheckerName } from './guide-defines';
import { GuideManager } from './guide-manager';

/*
 * What pop-ups, offers and entrances ask before they take the player's attention. These work also
 * where no guides run, as without a screen.
 */

const manager = () => Entry.getManager(GuideManager);

const tabGuides = ['ClickCardTabChecker', 'ClickCupTabChecker', 'ClickRankTabChecker'] as const;

/** Also while a hint only points at something, for as long as the player does nothing. */
export const isGuideRunning = (): boolean => manager()?.isExecuting() ?? false;

/** It waits for the player to do what it shows. */
export const isLessonRunning = (): boolean => manager()?.isExecuteForceGuide() ?? false;

export const isGuideDue = (checker: CheckerName): boolean =>
  manager()?.isCheckerSatisfied(checker) ?? false;

/** A tab has opened, and is to be shown to the player. */
export const isTabGuideDue = (): boolean => tabGuides.some(isGuideDue);

/** Below the level at which the guides of the basics end. */
export const isBeginner = (): boolean =>
  PlayerManager.instance.userData.level < tunables.guideLevelLimit;

/** The player has learnt the game, and no lesson runs or is about to show a new tab. */
export const areGuidesDone = (): boolean =>
  !isBeginner() && !isLessonRunning() && !isTabGuideDue() && !isGuideDue('RookieGuideChecker');
