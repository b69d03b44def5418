import { registered } from '../../../engine';
import { PromptAnswerViewController } from '../../answer-view-controller';
import type { TillAnswer } from '../../pay/ports';
import type { TillView } from './till-view';

@registered('TillViewController')
export class TillViewController extends PromptAnswerViewController<TillView, TillAnswer> {}
