import { isInBoard } from '../../activities/pages';
import { PopupJudge } from '../../activities/popups/popup-judge';
import { preloadWindows } from '../../activities/popups/show-view-task';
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

/** How the player opened the task pass. The numbers appear in analytics reports. */
export enum BpPassCardViewTriggerType {
  /** From the window with the rewards, which has already reported that it was opened. */
  NONE = 0,
  CLICKICON = 1,
  POP = 2,
  CLICKFLOATING = 4,
}

/**
 * Opens the window that fits the player's progress: the offer to start the run, the day's tasks, or
 * the rewards if there are no more tasks.
 */
export function openTaskPass(trigger: BpPassCardViewTriggerType): void {
  const tasks = MainBPController.instance;
  if (tasks.canStartRun()) Entry.require(MainLineOpenPanelViewController).showView(undefined);
  else if (tasks.canEarnPoints()) Entry.require(MainBpTaskViewController).showView(trigger);
  else passWindowOf('mainLine').showView();
}

@registered('MainBpTaskViewController')
export class MainBpTaskViewController extends BaseViewController<MainBpTaskView> {}

/** Lets the player start a run of the task pass. */
@registered('MainLineOpenPanelViewController')
export class MainLineOpenPanelViewController extends BaseViewController<AnnouncementView> {
  override readonly sounds = [AudioPath.PB_LEVEL_SHOW];
}

export abstract class NewTasksViewController extends BaseViewController<AnnouncementView> {
  override readonly sounds = [AudioPath.PB_LEVEL_SHOW];
  HasPopUp = false;
  /**
   * Whether a window with the previous tasks or rewards was open when they were replaced. The news
   * of the new tasks is then more urgent.
   */
  isAwaited = false;
}

/** Announces a catch-up set, which pays more points than a normal one. */
@registered('MainLineWelcomeBackViewController')
export class MainLineWelcomeBackViewController extends NewTasksViewController {}

/** Announces new tasks that pay the usual number of points, unlike a catch-up set. */
@registered('MainLineUnlockViewController')
export class MainLineUnlockViewController extends NewTasksViewController {
  protected override onGameStart(): void {
    this.scope.add(tasksRenewed, () => this.replaceWindowsWithNews());
  }

  /**
   * Closes windows that still show the previous tasks, and requests the pop-ups that announce the
   * new tasks. Otherwise, players who never close the game wouldn't learn of the new tasks.
   */
  private replaceWindowsWithNews(): void {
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

/** Shows over the board which tasks have just made progress. */
@registered('MainBpAchieveTaskViewController')
export class MainBpAchieveTaskViewController extends BaseViewController<MainBpAchieveTaskView> {
  protected override onGameStart(): void {
    const event = EventName.MAIN_BP_ACHIEVE_TASK_VALUE_UPDATE;
    EventManager.instance.addListener(event, ({ datas }) => void this.tryShowTaskProgress(datas));
  }

  /**
   * Shows a task's progress once the window is loaded. It loads in the background, because the
   * player hasn't asked for it and shouldn't have to wait.
   */
  private async tryShowTaskProgress(entry: pbMsg.BpTaskData): Promise<void> {
    if (!(await preloadWindows(this)) || !isInBoard()) return;
    if (isGuideRunning() || Entry.require(MaskManager).hasAnyMask) return;
    if (!this.isViewVisible) this.showView(entry);
    else if (this.view?.isActive()) this.view.popUpTaskProgress(entry);
  }
}
