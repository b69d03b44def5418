/*
 * Builds the notice window from a greeting banner, a card with a headline and scrolling rich text,
 * and one button below them.
 */
import { ViewLayer } from '../../../../../src/core/framework-enum';
import { button, card, greetingBanner, label, node, scrollArea, window } from '../../../../kit';
import { prose } from '../../../../kit/text';

/**
 * Shared by the headline, the scroll area and its text, so that their edges line up. In the card
 * of 622 it leaves (622 - 558) / 2 = 32 on each side.
 */
const width = 558;

/** Shows notices from the server before the game begins. */
export const loginNotice = window(
  'login_notice_view',
  {
    title: 'login_notice_title',
    width: 690,
    height: 900,
    close: false,
    view: { viewLayer: ViewLayer.Supreme },
  },
  greetingBanner({
    role: 'honey',
    npcs: ['npc6'],
    prop: 'loudspeaker',
    text: 'notice_crier',
    width: 622,
    y: 280,
  }),
  card(
    'sheet',
    { width: 622, height: 432, y: -64 },
    label('headline', { size: 36, width, y: 168 }),
    scrollArea(
      'scroll',
      { width, height: 316, y: -32 },
      node('words', { width, components: [['RichText', prose]] }),
    ),
  ),
  button('ok_btn', { text: 'login_notice_ok', y: -352 }),
);
