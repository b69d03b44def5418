import { registered } from '../../engine';
import { PromptAnswerViewController } from '../answer-view-controller';
import type { CouponAnswer } from './ports';
import type { VideoResView } from './video-res-view';

@registered('VideoResViewController')
export class VideoResViewController extends PromptAnswerViewController<
  VideoResView,
  CouponAnswer
> {}
