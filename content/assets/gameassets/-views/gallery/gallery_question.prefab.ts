/*
 * Builds a sample question window with two buttons, which mixes text keys such as `ui_cancel` with
 * literal strings given as `string`.
 */
import { questionWindow } from '../../../../kit';

export const sampleQuestionWindow = questionWindow('gallery_question', {
  title: 'ui_tip_title',
  icon: 'high-voltage',
  question: { string: '用钻石补满体力，接着合成？' },
  note: { string: '现在3点，补满后100点' },
  buttons: [
    { name: 'cancel_btn', text: 'ui_cancel', role: 'sky' },
    { name: 'fill_btn', string: '补满 10', role: 'honey', icon: 'gem-stone' },
  ],
});
