import { registered } from '../../engine';
import { AnswerViewController } from '../answer-view-controller';
import type { CouponAnswer } from './ports';
import type { VideoResView } from './video-res-view';

@registered('VideoResViewController')
export class VideoResViewController extends AnswerViewController<VideoResView, CouponAnswer> {}
