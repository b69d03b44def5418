import { isInBoard } from '../../activities/pages';
import { PopupJudge } from '../../activities/popups/popup-judge';
import { popups } from '../../activities/popups/ports';
import { ShowViewTask } from '../../activities/popups/show-view-task';
import { withoutCountingAsPlay } from '../../core/acts';
import { Entry } from '../../core/entry';
import type { Scope } from '../../core/port';
import { timers } from '../../engine';
import { isMainBoardTop } from '../../guide/conditions';
import { GuideTrigger } from '../../guide/guide-trigger';
import { requestSucceeded } from '../../protocol/ports';
import { TaskView } from '../../tasks/task-view';
import { firstShowTask } from '../common/popup-tasks';
import { FireflyController } from './firefly-controller';
import { FireflyViewOpenType } from './firefly-define';
import { isRulesPopupDone } from './firefly-guides';
import { FireflyMatchController } from './firefly-match-controller';
import {
  FireflyCloseViewController,
  FireflyMatchViewController,
  FireflyRuleViewController,
} from './firefly-windows';
import { fireflyHooks } from './ports';

/** Seconds in which the last firefly flies to its bottle. */
const LAST_FLIGHT = 1;

const match = () => FireflyMatchController.instance;
const record = () => FireflyController.instance.fireflyData;
const isOpen = () => FireflyController.instance.isActivityOpen;
const isOver = () => isOpen() && match().getIsGameOver();

const matchTask = (openType: FireflyViewOpenType, isDue: () => boolean, fits?: () => boolean) =>
  new ShowViewTask(FireflyMatchViewController, {
    urgency: 'owed',
    isDue,
    fits,
    open: (window) => window.open(openType),
  });

export function installPopups(scope: Scope): void {
  scope.provide(popups, {
    // A player who has already opened the match screen needs no pop-up with the rules.
    FireflyRuleViewTask: firstShowTask(
      FireflyRuleViewController,
      () => Entry.require(FireflyMatchViewController).isFirstShow,
    ),
    FireflyViewTask: matchTask(FireflyViewOpenType.WindUpFormOpenGame, isOver),
    FireflyMatchFoundTask: matchTask(
      FireflyViewOpenType.MatchFound,
      () => isOpen() && record().inMatching(),
      isInBoard,
    ),
    FireflyMatchOverTask: matchTask(FireflyViewOpenType.CheckOver, isOver, isInBoard),
    FireflyMailTask: new ShowViewTask(FireflyCloseViewController, {
      urgency: 'owed',
      isDue: (window) => match().isPrizeMailed && window.isFirstShow,
    }),
    // A player's very first match begins without a tap, while the guide explains it.
    FireflyMatchIntroTask: {
      urgency: 'owed',
      predicate: () => record().awaitsFirstMatch,
      fits: () => isMainBoardTop() && isRulesPopupDone(),
      async execute(onSeen) {
        onSeen();
        TaskView.instantiate?.tryScrollToLeft();
        const isTold = GuideTrigger.run('FireflyMatchAppearChecker');
        if (isTold) void withoutCountingAsPlay(() => match().matchBegin());
      },
    },
  });
  scope.add(fireflyHooks.leftUnclaimed, () => PopupJudge.request('FireflyMailTask'));
  scope.add(fireflyHooks.matchFound, () => PopupJudge.request('FireflyMatchFoundTask'));
  // The window that shows the result of a match also claims the prize. It opens only after the
  // server has replied again, so that a player without a network doesn't have to wait for the
  // claim.
  let isAwaitingServer = false;
  scope.add(fireflyHooks.matchOver, () => {
    isAwaitingServer = true;
  });
  scope.add(requestSucceeded, () => {
    if (!isAwaitingServer) return;
    isAwaitingServer = false;
    timers.delay(LAST_FLIGHT, () => PopupJudge.request('FireflyMatchOverTask'));
  });
}
