import { ViewLayer } from '../../../../../src/core/framework-enum';
import { colors } from '../../../../art/palette';
import { button, label, node, scroll, window } from '../../../../kit';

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
      components: [
        [
          'RichText',
          {
            fontFamily: 'Lane Text',
            fontSize: 27,
            lineHeight: 42,
            color: colors.ink,
            align: 'left',
            overflow: 'resizeHeight',
          },
        ],
      ],
    }),
  ),
  button('ok_btn', { text: 'login_notice_ok', y: -332 }),
);
