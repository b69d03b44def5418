import { registered } from '../../engine';
import { PromptAnswerViewController } from '../../ui';
import type { PlayerChoiceView } from './player-choice-view';

export interface PlayerChoice {
  readonly guestLevel: number;
  readonly accountLevel: number;
}

/**
 * Asks a guest who has logged in with an account that already has a player: do they continue as the
 * guest, or as the account's player?
 */
@registered('PlayerChoiceViewController')
export class PlayerChoiceViewController extends PromptAnswerViewController<
  PlayerChoiceView,
  'guest' | 'account'
> {}
