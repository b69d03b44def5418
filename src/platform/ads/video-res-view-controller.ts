import { registered } from '../../engine';
import { PromptAnswerViewController } from '../../ui';
import type { RewardAdSpot } from './ad-define';
import type { CouponAnswer } from './ports';
import type { VideoResView } from './video-res-view';

@registered('VideoResViewController')
export class VideoResViewController extends PromptAnswerViewController<VideoResView, CouponAnswer> {
  /** When the question can't come, the tap was still for a video, unless the player has left. */
  override showView(
    spot: RewardAdSpot,
    callback?: (controller: this, isOpen: boolean) => void,
  ): void {
    super.showView(spot, (_, isOpen) => {
      if (!isOpen && !this.wasDropped) this.givenAnswer = 'video';
      callback?.(this, isOpen);
    });
  }
}
