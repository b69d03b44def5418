import { BaseBoardViewController } from '../../board/view/screens/board-page';
import { AudioPath } from '../../core/audio-path';
import { Entry } from '../../core/entry';
import { tip } from '../../core/tips-manager';
import { type Rect, registered } from '../../engine';
import { GuideManager } from '../../guide/guide-manager';
import { passWindowOf } from '../../passcard/window/pass-card-view-controller';
import { BaseViewController } from '../../ui';
import { EventPosterViewController } from '../common/event-poster-view-controller';
import { EventViewController } from '../common/event-view-controller';
import { ChefController } from './chef-controller';
import { reportKitchenAnalytics } from './chef-pass';
import type { ChefBoardView } from './views/chef-board-view';
import type { ChefDescView } from './views/chef-desc-view';
import type { ChefPassCardRuleView } from './views/chef-pass-card-rule-view';

export const CHEF_ASSETS = 'remote/-activity/-chef';

@registered('ChefBoardViewController')
export class ChefBoardViewController extends BaseBoardViewController<ChefBoardView> {
  override readonly sounds = [AudioPath.DING, AudioPath.EAT];

  /**
   * Also loads the recipe window, because a tap on any dish opens it, and so does the first step of
   * the lesson.
   */
  override preloadView(): void {
    super.preloadView();
    Entry.require(ChefDescViewController).preloadView();
  }

  /**
   * Closes the kitchen after its run has ended. The view is destroyed, because it shows the board
   * of that run.
   */
  closeAfterRun(): void {
    if (this.isViewVisible) {
      // The guide would otherwise continue on the board below the kitchen.
      Entry.getManager(GuideManager)?.interruptGuide('the kitchen has closed');
      tip('activity_offline');
    }
    Entry.require(ChefDescViewController).hideView();
    this.hideView(() => this.destroyView());
  }

  override viewDidAppear(): void {
    // The run may have ended while the curtain (the picture that covers the screen during loading)
    // was closing.
    if (ChefController.instance.canPlay()) super.viewDidAppear();
    else this.closeAfterRun();
  }

  getAtlasBtnRect(): Rect | undefined {
    return this.view?.isActive() ? this.view.bottomView.getAtlasBtnRect() : undefined;
  }
}

/** Opens the kitchen, or says why the player can't enter. Every way into the kitchen uses this. */
export function enterKitchenOrExplain(): void {
  const chef = ChefController.instance;
  const kitchen = Entry.require(ChefBoardViewController);
  if (kitchen.isViewVisible || !chef.checkCanPlayAndShowTipsIfNot()) return;
  if (chef.canPlay()) kitchen.showView();
  else tip('activity_offline');
}

/** Shows the recipe of a dish. Pass the dish's item id to `showView`. */
@registered('ChefDescViewController')
export class ChefDescViewController extends BaseViewController<ChefDescView> {
  getCloseBtnRect(): Rect | undefined {
    return this.view?.isActive() ? this.view.getCloseBtnRect() : undefined;
  }
}

/** Explains what the kitchen is. Its button leads there. */
@registered('ChefRuleViewController')
export class ChefRuleViewController extends EventPosterViewController {
  readonly prefab = `${CHEF_ASSETS}/rule/chef_rule_view`;
  readonly event = ChefController.instance;

  override viewDidAppear(): void {
    reportKitchenAnalytics('activity_rule_open');
    Entry.require(ChefBoardViewController).preloadView();
  }

  override onConfirm(): void {
    reportKitchenAnalytics('activity_join_btn');
    enterKitchenOrExplain();
  }
}

/** Explains how to earn points of the chef's pass. */
@registered('ChefPassCardRuleViewController')
export class ChefPassCardRuleViewController extends EventViewController<ChefPassCardRuleView> {
  readonly prefab = `${CHEF_ASSETS}/rule/chef_pass_card_rule_view`;
  readonly event = ChefController.instance;

  /** The explanation can still be read after play has closed, like the pass that it explains. */
  override get canStayOpen(): boolean {
    return this.event.isActivityOnline;
  }

  /** Closes this window and the pass, and opens the kitchen, where points are earned. */
  goToCollect(): void {
    this.hideView();
    passWindowOf('chef').hideView(enterKitchenOrExplain);
  }
}
