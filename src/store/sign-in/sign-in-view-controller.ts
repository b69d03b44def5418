/*
 * Stands between the sign-in window and the rules. It asks `SignInController` to claim a day and
 * passes the returned rewards to the reward window on the top layer.
 */
import { Entry } from '../../core/entry';
import { ViewLayer } from '../../core/framework-enum';
import { registered } from '../../engine';
import type { pbMsg } from '../../protocol/messages';
import { BaseViewController, RedDotManager, RedDotType } from '../../ui';
import { RewardViewController } from '../../ui/reward/reward-view-controller';
import { SignInController } from './sign-in-controller';
import type { SignInView } from './sign-in-view';

/** How the window was opened, as reported to analytics. */
export enum SignOpenType {
  NONE = 0,
  Button = 1,
  /** The game opened the window without a tap. */
  BeiDong = 2,
}

@registered('SignInViewController')
export class SignInViewController extends BaseViewController<SignInView> {
  signToday(): void {
    showRewards(SignInController.instance.signToday());
  }

  async claimMissedDayByVideo(day: number): Promise<void> {
    // The rewards are already granted when the promise resolves; this only displays them.
    showRewards(await SignInController.instance.claimMissedDayByVideo(day));
  }

  override viewDidDisappear(): void {
    // Signing or claiming a day may have left nothing to collect, so the dot is checked again once
    // the window is gone.
    RedDotManager.sendRedDotRefresh([RedDotType.SignIn]);
  }
}

function showRewards(rewards: readonly pbMsg.RewardItem[]): void {
  Entry.require(RewardViewController).showCommonRewardViewWithReorder(rewards, ViewLayer.Top);
}
