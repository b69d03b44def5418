/*
 * Builds the offer window around two empty nodes: skin, where the upper part of the current pass
 * belongs, and rewards inside the well. The window's own close button is turned off, because the
 * layout adds one named closeButton at the end.
 */
import {
  button,
  closeButton,
  label,
  node,
  offerSceneY,
  sentence,
  sunkenPanel,
  window,
} from '../../../../kit';
import { withPassSkins } from '../../../../kit/pass';

/**
 * The close button follows this height: 1020 / 2 - 14 = 496, which is 14 below the top edge, just
 * as its x of 331 is 14 inside the right edge at 345.
 */
const HEIGHT = 1020;

/** Offers the paid tracks of a pass, and shows all rewards that the player would get at once. */
export const passCardRemindView = withPassSkins(
  window(
    'pass_card_remind_view',
    { width: 690, height: HEIGHT, close: false, view: { destroyWhenClose: true } },
    node('skin', { y: offerSceneY(HEIGHT) }),
    label('last_call', {
      text: 'pass_last_call',
      size: 52,
      look: 'honey',
      x: 130,
      y: 364,
      width: 360,
    }),
    label('reached', { size: 33, look: 'number', x: 130, y: 292, width: 360 }),
    label('remindText', { size: 33, y: 128, width: 610 }),
    sunkenPanel(
      'well',
      { y: -86, width: 642, height: 350 },
      node('rewards', { y: 33, scale: 0.93 }),
    ),
    button('payButton', {
      role: 'honey',
      height: 104,
      y: -346,
      labelName: 'priceLabel',
      string: '￥38',
    }),
    sentence('time_left', { text: 'pass_last_day', look: 'soft', y: -436, width: 600 }),
    closeButton({ x: 331, y: HEIGHT / 2 - 14 }, 'closeButton'),
  ),
  'reward_tile',
);
