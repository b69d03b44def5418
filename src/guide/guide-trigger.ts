import { Entry } from '../core/entry';
import { completedOrderCount } from './conditions';
import type { CheckerName } from './guide-defines';
import { GuideManager } from './guide-manager';
import { RectMerge } from './tutorial-defines';

/** Returns null if the game runs without a screen, because there are no guides then. */
const manager = () => Entry.getManager(GuideManager);

const run = (checker: CheckerName, merge = RectMerge.None): boolean =>
  manager()?.checkGuideAndExecute(checker, { merge }) ?? false;

const hasRun = (checker: CheckerName): boolean =>
  manager()?.isGuideCheckerExecuted(checker) ?? false;

/**
 * Whether the player has done the first three guides. The second and the third also count as done
 * if the player has delivered the orders that they are about.
 */
function isRookieGuideExecuted(): boolean {
  const orders = completedOrderCount();
  return (
    hasRun('RookieGuideChecker') &&
    (hasRun('FirstCompleteTaskChecker') || orders > 0) &&
    (hasRun('FirstBuildRoomChecker') || orders > 2)
  );
}

/**
 * Starts a guide if the player has done the rookie guide, or if that guide was interrupted, because
 * the player then needs hints most. Doesn't wait for the two guides that follow the rookie guide,
 * because they may never come: a player who reloads the game may deliver the first orders and build
 * the first object without them.
 */
const runAfterRookieGuide = (checker: CheckerName): boolean =>
  (hasRun('RookieGuideChecker') || !!manager()?.wasInterrupted('RookieGuideChecker')) &&
  run(checker);

/**
 * Checks to call at the moments of the game at which guides may start. Each starts its guide if
 * possible, and returns whether it has started.
 */
export const GuideTrigger = {
  /** Starts the guide of the given checker. Other features call this for their own guides. */
  run,
  isRookieGuideExecuted,

  checkRookieGuide: () => run('RookieGuideChecker'),
  checkFirstTaskGuide: () => run('FirstCompleteTaskChecker'),
  checkFirstBuildRoomGuide: () => run('FirstBuildRoomChecker'),
  checkUnclaimedItemGuide: () => run('UnclaimedItemChecker'),
  checkBuyEnergyGuide: () => run('BuyEnergyChecker'),
  checkStoreGuide: () => run('StoreChecker'),
  checkEnergyUseGuide: () => run('EnergyUseChecker'),
  checkBuildRoomGuide: () => run('BuildRoomChecker'),
  checkProduceItemDetailGuide: () => run('ProduceItemDetailChecker'),
  checkProduceItemSpeedUpGuide: () => run('ProduceItemSpeedUpChecker'),
  checkForceWareHouseGuide: () => run('ForceWareHouseChecker', RectMerge.Union),
  checkBubbleGuide: () => runAfterRookieGuide('BubbleChecker'),
  checkThemeGuide: () => run('ThemeChecker'),

  checkBuildRoomPromptGuide: () => runAfterRookieGuide('BuildRoomPromptChecker'),
  checkCompleteTaskGuide: () => runAfterRookieGuide('CompleteTaskChecker'),
  checkWareHouseGuide: () => runAfterRookieGuide('WareHouseChecker'),
  checkBoardMergeGuide: () => runAfterRookieGuide('MergeChecker'),
  checkBoardBornGuide: () => runAfterRookieGuide('BornChecker'),

  checkMainBuildRoomGuide: () => run('MainRoomBuildChecker'),
  checkMainToBoardGuide: () => run('MainRoomToBoardChecker'),
  checkFirstRoomPuzzleGuide: () => run('RoomFirstPuzzleChecker'),
  checkSecondRoomPuzzleGuide: () => run('RoomSecondPuzzleChecker'),
};
