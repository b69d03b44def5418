import { popups } from '../../activities/popups/ports';
import { isInBoard, isScreenFree } from '../../activities/popups/screen-state';
import { ShowViewTask, until } from '../../activities/popups/show-view-task';
import { Entry } from '../../core/entry';
import type { Scope } from '../../core/port';
import { timers } from '../../engine';
import { firstShowTask } from '../common/popup-tasks';
import { FireflyViewOpenType } from './firefly-define';
import { FireflyMatchController } from './firefly-match-controller';
import { FireflyMatchViewController, FireflyRuleViewController } from './firefly-windows';
import { fireflyHooks } from './ports';

/** Seconds in which the last firefly reaches its bottle. */
const LAST_FLIGHT = 1;

const match = () => FireflyMatchController.instance;
const screen = () => Entry.require(FireflyMatchViewController);
const isOver = () => screen().event.isActivityOpen && match().getIsGameOver();

export function installPopups(scope: Scope): void {
  scope.provide(popups, {
    FireflyRuleViewTask: firstShowTask(FireflyRuleViewController),
    FireflyViewTask: new ShowViewTask(FireflyMatchViewController, {
      isDue: isOver,
      open: (window) => window.open(FireflyViewOpenType.WindUpFormOpenGame),
    }),
  });
  scope.add(fireflyHooks.matchFound, () => {
    const isRunning = () => screen().event.fireflyData.inMatching();
    void showOverBoard(FireflyViewOpenType.MatchFound, isRunning);
  });
  scope.add(fireflyHooks.matchOver, () => {
    timers.delay(LAST_FLIGHT, () => void showOverBoard(FireflyViewOpenType.CheckOver, isOver));
  });
}

/** Waits for a finger, a guide or a window to go. Who leaves the board finds it behind the entrance. */
async function showOverBoard(openType: FireflyViewOpenType, holds: () => boolean): Promise<void> {
  const isDue = () => holds() && isInBoard() && !screen().isViewVisible;
  await until(() => !isDue() || isScreenFree());
  if (isDue()) screen().open(openType);
}
