import { Entry } from '../../core/entry';
import type { Scope } from '../../core/port';
import { tapAction } from '../../guide/actions/tap-action';
import { isMainBoardTop, onlyOnce } from '../../guide/conditions';
import { GuideManager } from '../../guide/guide-manager';
import { GuideTrigger } from '../../guide/guide-trigger';
import { revealAndMeasureNode } from '../../guide/locations/screen-locations';
import { type GuideChecker, guideActions, guideCheckers, guideLocations } from '../../guide/ports';
import { TaskView } from '../../tasks/task-view';
import { CandyPopRewardViewController } from './candy-windows';
import { candyHooks } from './ports';

const onMainBoard: GuideChecker = ({ notRun }) => notRun && isMainBoardTop();

/**
 * Scrolls the row of order cards to the event's card, and then starts the guide there, unless it
 * has already run. Returns whether it will start.
 */
function startEntranceGuide(checker: 'CandyGetChecker' | 'CandyEntranceChecker'): boolean {
  if (GuideManager.instance.isGuideCheckerExecuted(checker) || !isMainBoardTop()) return false;
  void TaskView.instantiate?.srollToLeft().then(() => GuideTrigger.run(checker));
  return true;
}

/**
 * Adds the guides about the first candy, the first time that the store of candy is full, the first
 * step on the road, and the two rewards of the first room.
 */
export function installGuides(scope: Scope): void {
  scope.provide(guideCheckers, {
    CandyGetChecker: onMainBoard,
    CandyEntranceChecker: onMainBoard,
    CandyMatchChecker: onlyOnce,
    CandyFirstCheckPointChecker: onlyOnce,
    CandyWelFreeRewardChecker: onlyOnce,
  });
  scope.provide(guideLocations, {
    CandyWelFreeRewardLocation: () => revealAndMeasureNode('CandyPopRewardView', 'freeItem'),
    CandyWelBigRewardLocation: () => revealAndMeasureNode('CandyPopRewardView', 'expensiveItem'),
  });
  scope.provide(guideActions, {
    AutoReceiveFreeAction: tapAction(() => {
      void Entry.require(CandyPopRewardViewController).view?.claimAndShowFreeReward();
      return true;
    }),
  });
  scope.add(candyHooks.candyEarned, () => startEntranceGuide('CandyGetChecker'));
  scope.add(candyHooks.guidesToFullStore, () => startEntranceGuide('CandyEntranceChecker'));
}
