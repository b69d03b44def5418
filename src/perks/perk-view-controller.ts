import { EventManager } from '../core/event-manager';
import { EventName } from '../core/event-name';
import { FunctionsUtils } from '../player/functions-utils';
import type { GetType } from '../player/resource-type';
import { rewardsOfProps } from '../player/reward-tables';
import type { pbMsg } from '../protocol/messages';
import { BaseViewController } from '../ui';
import type { PerkView } from './perk-view';

/** What the window's only button does at the moment. */
export interface ButtonAction {
  /** Key of the button's text. */
  readonly text: string;
  run(): unknown;
}

/** Window with a reward for something that the player does at the host. */
export abstract class PerkViewController<
  V extends PerkView = PerkView,
> extends BaseViewController<V> {
  /** Id of the table row with the rewards. */
  protected abstract readonly propsId: string;
  protected abstract readonly getType: GetType;

  abstract get hasRewardLeft(): boolean;
  abstract get buttonAction(): ButtonAction;
  protected abstract markRewardTaken(): void;

  get rewards(): pbMsg.RewardItem[] {
    return rewardsOfProps(this.propsId);
  }

  protected readonly claim: ButtonAction = {
    text: 'perk_claim',
    run: () => this.grantRewardOnceAndClose(),
  };

  /** Pays the reward only once, however often the host answers or the player taps. */
  grantRewardOnceAndClose(): void {
    if (!this.hasRewardLeft) return;
    const { rewards } = this;
    this.markRewardTaken();
    FunctionsUtils.takeAndSyncPbRewards(rewards, this.getType);
    this.hideView();
    FunctionsUtils.showFullScreenRewardViewWithPbData(rewards);
    EventManager.dispatch(EventName.UPDATE_BUTTONS);
  }

  protected refreshView(): void {
    if (this.view?.isActive()) this.view.refresh();
  }
}
