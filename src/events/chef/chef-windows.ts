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
import { reportChef } from './chef-pass';
import type { ChefBoardView } from './views/chef-board-view';
import type { ChefDescView } from './views/chef-desc-view';
import type { ChefPassCardRuleView } from './views/chef-pass-card-rule-view';

export const CHEF_ASSETS = 'remote/-activity/-chef';

@registered('ChefBoardViewController')
export class ChefBoardViewController extends BaseBoardViewController<ChefBoardView> {
  override readonly sounds = [AudioPath.DING, AudioPath.EAT];

  /** The one way into the kitchen. */
  enter(): void {
    const chef = ChefController.instance;
    if (this.isViewVisible || !chef.checkCanPlayAndShowTipsIfNot()) return;
    if (chef.canPlay()) this.showView();
    else tip('activity_offline');
  }

  /** With the recipe: any dish asks for it, and so does the first step of the lesson. */
  override loadAhead(): void {
    super.loadAhead();
    Entry.require(ChefDescViewController).loadAhead();
  }

  /** The view belongs to one run's board, so it goes with that. */
  closeAndDestroy(): void {
    if (this.isViewVisible) {
      // It would go on at the board below.
      Entry.getManager(GuideManager)?.breakOff('the kitchen has closed');
      tip('activity_offline');
    }
    Entry.require(ChefDescViewController).hideView();
    this.hideView(() => this.destroyView());
  }

  override viewDidAppear(): void {
    // The run may have ended while the curtain fell.
    if (ChefController.instance.canPlay()) super.viewDidAppear();
    else this.closeAndDestroy();
  }

  getAtlasBtnRect(): Rect | undefined {
    return this.view?.isActive() ? this.view.bottomView.getAtlasBtnRect() : undefined;
  }
}

export const enterKitchen = (): void => Entry.require(ChefBoardViewController).enter();

/** The recipe of the dish whose id it is shown with. */
@registered('ChefDescViewController')
export class ChefDescViewController extends BaseViewController<ChefDescView> {
  getCloseBtnRect(): Rect | undefined {
    return this.view?.isActive() ? this.view.getCloseBtnRect() : undefined;
  }
}

/** Tells what the kitchen is, and leads into it. */
@registered('ChefRuleViewController')
export class ChefRuleViewController extends EventPosterViewController {
  readonly prefab = `${CHEF_ASSETS}/rule/chef_rule_view`;
  readonly event = ChefController.instance;

  override viewDidAppear(): void {
    reportChef('activity_rule_open');
    Entry.require(ChefBoardViewController).loadAhead();
  }

  override onConfirm(): void {
    reportChef('activity_join_btn');
    enterKitchen();
  }
}

/** How the points of the pass are earned. */
@registered('ChefPassCardRuleViewController')
export class ChefPassCardRuleViewController extends EventViewController<ChefPassCardRuleView> {
  readonly prefab = `${CHEF_ASSETS}/rule/chef_pass_card_rule_view`;
  readonly event = ChefController.instance;
  /** Its steps come one by one only at the first showing of a run. */
  playsSteps = false;

  /** Like the pass, it can be read after play has closed. */
  override get canStayOpen(): boolean {
    return this.event.isActivityOnline;
  }

  open(): void {
    if (this.isViewVisible) return;
    this.playsSteps = this.isFirstShow;
    this.showView();
  }

  goToCollect(): void {
    this.hideView();
    passWindowOf('chef').hideView(enterKitchen);
  }
}
