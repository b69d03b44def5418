/*
 * Shows the campaign gift with a short celebration and grants it when the player presses the
 * button. The rewards are laid out and the animations started once, on init, while `campaignGift`
 * decides whether the gift may still be granted.
 */
import { AudioPath } from '../../core/audio-path';
import { Node, Prefab, registered, tween, uiSound } from '../../engine';
import { BaseView, PLButton } from '../../ui';
import { popUpAndPulseTween, throwConfetti, turnRaysTween } from '../../ui/reward/celebration';
import { lineUpRewards } from '../../ui/reward/reward-line';
import { campaignGift } from './campaign-gift';

/** A window with a red envelope, from which the gift slides up. */
@registered('NewYearGiftView')
export class NewYearGiftView extends BaseView {
  private readonly parts = this.needs({
    rays: Node,
    confetti: Node,
    letter: Node,
    rewards: Node,
    reward: Prefab,
    invitation: Node,
    get_btn: PLButton,
  });

  override viewPrefabDirectory(): string {
    return 'remote/-views/launchgift';
  }

  protected override onInit(): void {
    const { rays, confetti, letter, rewards, reward, invitation, get_btn } = this.parts;
    lineUpRewards(rewards, reward, campaignGift.rewards);
    get_btn.onTouchEnd = () => {
      // A repeated tap grants nothing, because `grantAndShow` returns early once the gift is
      // taken.
      campaignGift.grantAndShow();
      this.close();
    };
    // Lowered first, so that the relative tween ends where the prefab put the letter: from y 50 it
    // drops to -150, then rises back to 50.
    letter.y -= 200;
    const slide = tween(letter).delay(0.1).by(0.4, { y: 200 }, { easing: 'backOut' });
    this.play(slide, turnRaysTween(rays), popUpAndPulseTween(invitation, 0.2));
    throwConfetti(confetti);
    uiSound.play(AudioPath.PB_LEVEL_SHOW);
  }
}
