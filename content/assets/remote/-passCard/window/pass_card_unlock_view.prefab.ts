/*
 * Offers a pass level for gems; the question has no text here, while the note has a fixed one.
 */
import { questionWindow } from '../../../../kit';

export const buyPassLevelPrompt = questionWindow('pass_card_unlock_view', {
  title: 'pass_unlock_title',
  icon: 'rocket',
  question: {},
  note: { text: 'pass_unlock_note' },
  buttons: [
    { name: 'buy_btn', role: 'honey', icon: 'gem-stone', labelName: 'price', string: '300' },
  ],
});
