import { PopupJudge } from '../../activities/popups/popup-judge';
import { AudioPath } from '../../core/audio-path';
import { Entry } from '../../core/entry';
import { registered } from '../../engine';
import { PlayerPrefs } from '../../player/player-prefs';
import { BaseViewController } from '../../ui';
import { TabStage } from '../../ui/tabs/tab-stage';
import { TabViewController } from '../../ui/tabs/tab-view-controller';
import { EventQuestionViewController } from '../common/event-question-view-controller';
import { CupController } from './cup-controller';
import type { CupData } from './cup-data';
import type { CupIntroSelectType } from './cup-define';
import type { CupIntroView } from './views/cup-intro-view';
import type { CupListView } from './views/cup-list-view';
import type { GetCupView } from './views/get-cup-view';
import type { RestartTipsView } from './views/restart-tips-view';

/** The list of all cups, which the cup tab opens. */
@registered('CupListViewController')
export class CupListViewController extends BaseViewController<CupListView> {
  /** Whether the player has been reminded of a cup's pass since the game started. */
  isShowRemindView = false;

  /**
   * Starts the guide that leads the player to the unlocked cup tab, if the guide is due. Returns
   * whether it will start.
   */
  tryStartUnlockGuide(): boolean {
    const tabs = Entry.require(TabViewController);
    return tabs.tryExecuteTabUnlockGuide(TabStage.Cup, 'ClickCupTabChecker');
  }

  override viewWillDisappear(): void {
    const tabs = Entry.require(TabViewController);
    if (tabs.isInTabBarStage(TabStage.Cup)) tabs.selectPreviousTab();
  }
}

/** The window that explains how a cup is won, and shows its achievements. */
@registered('CupIntroViewController')
export class CupIntroViewController extends BaseViewController<CupIntroView> {
  showViewWithType(type: CupIntroSelectType): void {
    this.showView({ type });
  }
}

@registered('RestartTipsViewController')
export class RestartTipsViewController extends EventQuestionViewController<
  RestartTipsView,
  'restart'
> {
  protected get isQuestionStillValid(): boolean {
    // `view.param` contains the cup only after the view has opened.
    return !this.view?.isActive() || this.view.param.canRestart();
  }

  /**
   * Asks the player for confirmation, because a new challenge removes the tokens (the items for the
   * great order) of the lost one. Returns whether the new challenge has begun.
   */
  async askAndRestart(cup: CupData): Promise<boolean> {
    if (this.isViewVisible || (await this.ask(cup)) !== 'restart') return false;
    return CupController.instance.startCupActivity(cup.cupId);
  }
}

const UNSEEN_TROPHY = 'unseen_trophy';

@registered('GetCupViewController')
export class GetCupViewController extends BaseViewController<GetCupView> {
  override readonly sounds = [AudioPath.CUP_UP, AudioPath.HID_TAI, AudioPath.TITLE_SHOW];

  /**
   * Id of the cup whose trophy the player has won but not seen yet, or empty. It is saved, because
   * the game may be closed in between.
   */
  get unseenTrophyCupId(): string {
    return PlayerPrefs.getString(UNSEEN_TROPHY, '');
  }
  set unseenTrophyCupId(cupId: string) {
    PlayerPrefs.setString(UNSEEN_TROPHY, cupId);
  }

  protected override onGameStart(): void {
    PopupJudge.request('CupTrophyTask');
  }
}
