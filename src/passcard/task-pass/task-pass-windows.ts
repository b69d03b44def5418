import { isInBoard } from '../../activities/pages';
import { PopupJudge } from '../../activities/popups/popup-judge';
import { loadWindows } from '../../activities/popups/show-view-task';
import { AudioPath } from '../../core/audio-path';
import { Entry } from '../../core/entry';
import { EventManager } from '../../core/event-manager';
import { EventName } from '../../core/event-name';
import { registered } from '../../engine';
import { isGuideRunning } from '../../guide/guide-gates';
import type { pbMsg } from '../../protocol/messages';
import { BaseViewController } from '../../ui';
import { MaskManager } from '../../ui/mask-manager';
import { passWindowOf } from '../window/pass-card-view-controller';
import type { AnnouncementView } from './announcements';
import type { MainBpAchieveTaskView } from './main-bp-achieve-task-view';
import { MainBPController } from './main-bp-controller';
import type { MainBpTaskView } from './main-bp-task-view';
import { tasksRenewed } from './ports';

/** How the pass was opened. The numbers go into reports. */
export enum BpPassCardViewTriggerType {
  /** From its page of rewards, which has reported already. */
  NONE = 0,
  CLICKICON = 1,
  POP = 2,
  CLICKFLOATING = 4,
}

/** Offers the run, or opens the day's tasks or, when there are none any more, the rewards. */
export function showTaskPass(trigger: BpPassCardViewTriggerType): void {
  const tasks = MainBPController.instance;
  if (tasks.canStart()) Entry.require(MainLineOpenPanelViewController).showView(undefined);
  else if (tasks.hasTasks()) Entry.require(MainBpTaskViewController).showView(trigger);
  else passWindowOf('mainLine').showView();
}

@registered('MainBpTaskViewController')
export class MainBpTaskViewController extends BaseViewController<MainBpTaskView> {}

/** Offers the run. */
@registered('MainLineOpenPanelViewController')
export class MainLineOpenPanelViewController extends BaseViewController<AnnouncementView> {
  override readonly sounds = [AudioPath.PB_LEVEL_SHOW];
}

export abstract class NewTasksViewController extends BaseViewController<AnnouncementView> {
  override readonly sounds = [AudioPath.PB_LEVEL_SHOW];
  HasPopUp = false;
  /** The player was looking at the last set, or at its rewards, when that ended. */
  isAwaited = false;
}

/** Tells that a new set pays more. */
@registered('MainLineWelcomeBackViewController')
export class MainLineWelcomeBackViewController extends NewTasksViewController {}

/** Tells of a new set. */
@registered('MainLineUnlockViewController')
export class MainLineUnlockViewController extends NewTasksViewController {
  protected override onGameStart(): void {
    this.scope.add(tasksRenewed, () => this.announceNewTasks());
  }

  /** Also to a player who never closes the game. What still tells of the last set goes. */
  private announceNewTasks(): void {
    const welcome = Entry.require(MainLineWelcomeBackViewController);
    const tasks = Entry.require(MainBpTaskViewController);
    const outdated = [passWindowOf('mainLine'), tasks, welcome, this].filter(
      (window) => window.isViewVisible,
    );
    for (const window of outdated) window.hideView();
    for (const news of [welcome, this]) {
      news.HasPopUp = false;
      news.isAwaited = outdated.length > 0;
    }
    PopupJudge.request('MainLineWelcomeViewTask', 'MainLineUnlockViewTask');
  }
}

/** Shows over the board which tasks are counting. */
@registered('MainBpAchieveTaskViewController')
export class MainBpAchieveTaskViewController extends BaseViewController<MainBpAchieveTaskView> {
  protected override onGameStart(): void {
    const event = EventName.MAIN_BP_ACHIEVE_TASK_VALUE_UPDATE;
    EventManager.instance.addListener(event, ({ datas }) => void this.showTask(datas));
  }

  /** Nobody has asked for it, so nobody waits for its files. */
  private async showTask(entry: pbMsg.BpTaskData): Promise<void> {
    if (!(await loadWindows(this)) || !isInBoard()) return;
    if (isGuideRunning() || Entry.require(MaskManager).hasAnyMask) return;
    if (!this.isViewVisible) this.showView(entry);
    else if (this.view?.isActive()) this.view.showTask(entry);
  }
}
