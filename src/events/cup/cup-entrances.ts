import type { Activity } from '../../activities/activity';
import { centerButtons, featureButtons } from '../../activities/entrances/ports';
import { tunables } from '../../config/tunables';
import { ClientButtonType } from '../../core/button-types';
import { Entry } from '../../core/entry';
import { GameModule } from '../../core/game-enum';
import type { Scope } from '../../core/port';
import { userLevel } from '../../guide/conditions';
import { isGuideDue } from '../../guide/guide-gates';
import { passOf } from '../../passcard/model/pass-card-controller';
import { PassCardRemindViewController } from '../../passcard/reminder/remind-view-controllers';
import { shouldOfferAfterEnd } from '../../passcard/reminder/reminders';
import { passWindowOf } from '../../passcard/window/pass-card-view-controller';
import { SDKManager } from '../../platform/sdk-manager';
import { playerPorts } from '../../player/ports';
import { pbMsg } from '../../protocol/messages';
import { eventBoards } from '../../tasks/ports';
import { RedDotType } from '../../ui/red-dot-type';
import { tabPorts } from '../../ui/tabs/ports';
import { TabBarManager } from '../../ui/tabs/tab-bar-manager';
import { TabStage } from '../../ui/tabs/tab-stage';
import { CupController } from './cup-controller';
import type { CupData } from './cup-data';
import { CUP_ACTIVITY_NAME } from './cup-define';
import {
  CupIntroViewController,
  CupListViewController,
  RestartTipsViewController,
} from './cup-windows';

const cups = () => CupController.instance;
const modules = () => Entry.require(TabBarManager);

/**
 * The switch between the main game and a cup, while it is under way. A double tap or a second
 * finger then doesn't start another switch.
 */
let currentSwitch: Promise<void> | null = null;

/**
 * Takes the player to a cup. If the cup is new, its first challenge begins on the way. Settles when
 * the curtain has opened again, even if the cup couldn't be loaded.
 */
export function startOrResumeCup(cupId: string, stage: TabStage): Promise<void> {
  const cup = cups().userCupData.getCupData(cupId);
  if (currentSwitch || !cup?.canEnter) return currentSwitch ?? Promise.resolve();
  if (cup.state === 'new') cups().startCupActivity(cupId);
  currentSwitch = modules()
    .switchBetween(GameModule.Main, GameModule.Cup, cupId, stage)
    .then(() => remindOfPass(cup))
    .finally(() => {
      currentSwitch = null;
    });
  return currentSwitch;
}

/**
 * On the day after a run, reminds the player that the cup's pass can still be bought. Does so at
 * most once until the game is restarted.
 */
function remindOfPass({ activity }: CupData): void {
  const list = Entry.getController(CupListViewController);
  if (!list || list.isShowRemindView || !activity?.isOnlineButClose()) return;
  if (!shouldOfferAfterEnd(passOf('cup'))) return;
  list.isShowRemindView = true;
  Entry.require(PassCardRemindViewController).showView({ name: 'cup' });
}

export function showBoardTab(): void {
  modules().currentTabViewController?.showViewController(TabStage.Board);
}

/**
 * Called when the player taps the event's button. Leads to the cup's room, or from there to its
 * board.
 */
async function cupActivityJoin(activity: Activity): Promise<void> {
  const cupId = activity.activityParam;
  const about = { activity_name: CUP_ACTIVITY_NAME, cup_id: cupId };
  if (modules().isInCupModule) {
    playerPorts.report('big_button_join_board', about);
    return showBoardTab();
  }
  if (!cupId) return;
  playerPorts.report('big_button_join_activity', about);
  const cup = cups().userCupData.getCupData(cupId);
  if (cup?.canRestart()) await Entry.require(RestartTipsViewController).askAndRestart(cup);
  await startOrResumeCup(cupId, TabStage.Room);
}

/** Adds all buttons that lead to a cup, and the buttons next to its room. */
export function installEntrances(scope: Scope): void {
  scope.defer(() => {
    currentSwitch = null;
  });
  scope.provide(tabPorts, {
    cupList: () => Entry.require(CupListViewController),
    currentCupSeconds() {
      const { userCupData, limitCupId, doingLevelCupId } = cups();
      const secondsOf = (cupId: string) => userCupData.getCupData(cupId)?.interval ?? 0;
      return secondsOf(limitCupId) || secondsOf(doingLevelCupId);
    },
  });
  scope.provide(eventBoards, {
    cup: {
      isOpen: () => cups().limitCupId !== '',
      enter: () => void startOrResumeCup(cups().limitCupId, TabStage.Board),
    },
  });
  scope.provide(centerButtons, {
    [pbMsg.EnActivityType.ACTIVITY_TYPE_CHALLENGE_CUP]: {
      canShow({ activityParam }) {
        const { userCupData } = cups();
        // The button shows the time of its own cup, so it would be misleading in another cup.
        const isInAnother = modules().isInCupModule && userCupData.curCupId !== activityParam;
        return (
          !isInAnother &&
          (userCupData.getCupData(activityParam)?.canEnter ?? false) &&
          userLevel() >= tunables.cupLevel &&
          !isGuideDue('ClickCupTabChecker')
        );
      },
      onClickHandle: cupActivityJoin,
    },
  });
  scope.provide(featureButtons, {
    [ClientButtonType.CUP_PASS]: {
      canShow: () => SDKManager.Pay.hasPay,
      onClickHandle: () => passWindowOf('cup').showView(),
      redDotType: RedDotType.SummerPasscard,
    },
    [ClientButtonType.CUP_TASK]: {
      canShow: () => true,
      onClickHandle: () => Entry.require(CupIntroViewController).showView({}),
      redDotType: RedDotType.CupAchieve,
    },
  });
}
