/*
 * Builds the question window for swapping an order, where the player either cancels or confirms
 * with the clapper board button.
 */
import { questionWindow } from '../../../../kit';

export const swapOrderPrompt = questionWindow('card_task_refresh_view', {
  title: 'card_refresh_title',
  role: 'sky',
  icon: 'flower-playing-cards',
  question: { text: 'card_refresh_question' },
  buttons: [
    { name: 'cancel_btn', text: 'card_refresh_cancel', role: 'sky' },
    { name: 'refresh_btn', text: 'card_refresh', role: 'jade', icon: 'clapper-board' },
  ],
});
