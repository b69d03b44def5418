import { ViewLayer } from '../../../../../src/core/framework-enum';
import { questionWindow } from '../../../../kit';

/**
 * A message with a single button. It appears when the game needs an answer before it can continue,
 * even before the game has started.
 */
export const blockingMessageView = questionWindow('common_view', {
  title: 'ui_tip_title',
  icon: 'bell',
  question: {},
  buttons: [{ name: 'green_btn', text: 'ui_ok', labelName: 'green_label' }],
  view: { viewLayer: ViewLayer.Supreme },
});
