import { ViewLayer } from '../../../../../src/core/framework-enum';
import { question } from '../../../../kit';

/** A message with one button: for what can't go on without an answer, be it the start of the game. */
export const commonView = question('common_view', {
  title: 'ui_tip_title',
  icon: 'bell',
  question: {},
  buttons: [{ name: 'green_btn', text: 'ui_ok', labelName: 'green_label' }],
  view: { viewLayer: ViewLayer.Supreme },
});
