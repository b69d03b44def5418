import { question } from '../../../../kit';

/** It has no way out but its two answers: the order waits for one. */
export const cardTaskKeepView = question('card_task_keep_view', {
  title: 'card_keep_title',
  role: 'grape',
  close: false,
  icon: 'alarm-clock',
  question: { text: 'card_keep_question' },
  buttons: [
    { name: 'cancel_btn', text: 'card_keep_cancel', role: 'sky' },
    { name: 'keep_btn', string: '10', role: 'honey', icon: 'gem-stone', labelName: 'price' },
  ],
});
