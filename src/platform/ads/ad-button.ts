import { registered } from '../../engine';
import { PLButton } from '../../ui';
import { RewardAdSpot } from './ad-define';
import { GameAdManager } from './game-ad-manager';
import { watchVideo } from './watch-video';

type SpotCall = ((spot: RewardAdSpot) => void) | null;

/** A button that plays a video for its spot. Each `adStart` ends in `success` or `failure`. */
@registered('AdButton')
export class AdButton extends PLButton {
  spot = RewardAdSpot.None;
  hasAd = true;
  takesCoupon = false;

  adStart: SpotCall = null;
  /** Grants the reward, also when the button is gone by then. */
  success: SpotCall = null;
  failure: SpotCall = null;
  /** Pressed while `hasAd` is false. */
  noAdCall: (() => void) | null = null;

  async showVideo(): Promise<void> {
    const { spot, takesCoupon, success, failure } = this;
    if (GameAdManager.instance.isWatching) return;
    this.adStart?.(spot);
    if (!(await watchVideo(spot, () => success?.(spot), { takesCoupon }))) failure?.(spot);
  }

  protected override click(): void {
    super.click();
    if (this.spot === RewardAdSpot.None) return;
    if (this.hasAd) void this.showVideo();
    else this.noAdCall?.();
  }
}
