import { registered } from '../../../engine';
import { PromptAnswerViewController } from '../../../ui';
import type { VideoEnd } from '../../ads/ad-define';
import type { StandInVideoView } from './stand-in-video-view';

@registered('StandInVideoViewController')
export class StandInVideoViewController extends PromptAnswerViewController<
  StandInVideoView,
  VideoEnd
> {
  protected override onGameStart(): void {
    this.preloadAfterStart();
  }
}
