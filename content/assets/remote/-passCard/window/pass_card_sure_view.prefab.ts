/*
 * Asks whether the player really wants to leave the pass offer, with a button for each answer.
 */
import { questionWindow } from '../../../../kit';

export const leavePassOfferPrompt = questionWindow('pass_card_sure_view', {
  title: 'pass_sure_title',
  icon: 'wrapped-gift',
  question: { text: 'pass_sure' },
  buttons: [
    { name: 'leave_btn', role: 'sky', text: 'pass_leave' },
    { name: 'stay_btn', text: 'pass_stay' },
  ],
});
