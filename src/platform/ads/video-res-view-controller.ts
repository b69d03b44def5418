import { registered } from '../../engine';
import { PromptAnswerViewController } from '../../ui';
import type { RewardAdSpot } from './ad-define';
import type { CouponAnswer } from './ports';
import type { VideoResView } from './video-res-view';

@registered('VideoResViewController')
export class VideoResViewController extends PromptAnswerViewController<VideoResView, CouponAnswer> {
  /**
   * If the question can't be shown, the answer is "video", because the player has tapped for a
   * video. But if the player has turned to something else meanwhile, there is no answer.
   */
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
