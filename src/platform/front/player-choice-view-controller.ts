import { registered } from '../../engine';
import { PromptAnswerViewController } from '../../ui';
import type { PlayerChoiceView } from './player-choice-view';

export interface PlayerChoice {
  readonly guestLevel: number;
  readonly accountLevel: number;
}

/** Asks a guest whose account has a player of its own with which of them to go on. */
@registered('PlayerChoiceViewController')
export class PlayerChoiceViewController extends PromptAnswerViewController<
  PlayerChoiceView,
  'guest' | 'account'
> {}
