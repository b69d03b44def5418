import { Entry } from '../core/entry';
import { completedOrders } from './conditions';
import type { CheckerName } from './guide-defines';
import { GuideManager } from './guide-manager';
import { RectMerge } from './tutorial-defines';

/** Rules that run without a screen have no guides. */
const manager = () => Entry.getManager(GuideManager);

const run = (checker: CheckerName, merge = RectMerge.None): boolean =>
  manager()?.checkGuideAndExecute(checker, { merge }) ?? false;

/** Also when the player is past the orders at which these guides come. */
function isRookieGuideExecuted(): boolean {
  const hasRun = (checker: CheckerName) => manager()?.isGuideCheckerExecuted(checker) ?? false;
  const orders = completedOrders();
  return (
    hasRun('RookieGuideChecker') &&
    (hasRun('FirstCompleteTaskChecker') || orders > 0) &&
    (hasRun('FirstBuildRoomChecker') || orders > 2)
  );
}

/** After a rookie guide that broke off, the player needs the hints most. */
const runAfterRookieGuide = (checker: CheckerName): boolean =>
  (isRookieGuideExecuted() || !!manager()?.wasInterrupted('RookieGuideChecker')) && run(checker);

/** Where the moments of the game meet the guides. Each check returns whether its guide has begun. */
export const GuideTrigger = {
  /** For the guides of other features. */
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
