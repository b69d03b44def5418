import { ViewLayer } from '../../../../../src/core/framework-enum';
import { button, card, icon, label, sentence, window } from '../../../../kit';

const player = (name: string, picture: string, text: string, x: number) =>
  card(
    `${name}_card`,
    { width: 264, height: 248, x, y: 24 },
    icon('icon', picture, 100, { y: 58 }),
    label(`${name}_level`, { size: 46, width: 236, y: -34 }),
    label('where', { text, size: 27, width: 236, y: -88 }),
  );

/**
 * Appears if a guest logs in with an account that already has a player. The guest must choose which
 * of the two to keep.
 */
export const playerToKeepChoice = window(
  'player_choice_view',
  {
    title: 'player_choice_title',
    height: 660,
    close: false,
    view: { viewLayer: ViewLayer.Supreme },
  },
  label('question', { text: 'player_choice_question', size: 36, width: 560, y: 202 }),
  player('guest', 'mobile-phone', 'player_choice_here', -138),
  player('account', 'house-with-garden', 'player_choice_there', 138),
  sentence('note', { text: 'player_choice_note', look: 'soft', width: 560, y: -140 }),
  button('stay_btn', { text: 'player_choice_stay', role: 'sky', x: -138, y: -238 }),
  button('account_btn', { text: 'player_choice_account', deliberate: true, x: 138, y: -238 }),
);
