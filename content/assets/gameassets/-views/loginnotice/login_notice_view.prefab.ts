import { ViewLayer } from '../../../../../src/core/framework-enum';
import { button, label, node, scroll, window } from '../../../../kit';
import { prose } from '../../../../kit/text';

const width = 570;

/** News from the server, before the game begins. */
export const loginNotice = window(
  'login_notice_view',
  {
    title: 'login_notice_title',
    width: 690,
    height: 860,
    close: false,
    view: { viewLayer: ViewLayer.Supreme },
  },
  label('headline', { size: 38, width, y: 334 }),
  scroll(
    'scroll',
    { width, height: 520, y: 40 },
    node('words', {
      width,
      components: [['RichText', prose]],
    }),
  ),
  button('ok_btn', { text: 'login_notice_ok', y: -332 }),
);
