import { registered } from '../../engine';
import { AnswerViewController } from '../answer-view-controller';
import type { VideoEnd } from './ad-define';
import type { StandInVideoView } from './stand-in-video-view';

@registered('StandInVideoViewController')
export class StandInVideoViewController extends AnswerViewController<StandInVideoView, VideoEnd> {}
