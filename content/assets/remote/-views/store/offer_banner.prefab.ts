import { colors } from '../../../../art/palette';
import { button, icon, label, node, plate, row, sprite } from '../../../../kit';
import { bannerScene, bannerTiles, STORE } from '../../../../kit/store';

/** Banner for a gift pack or a store card, with its price. */
export const offerBanner = node(
  'offer_banner',
  { width: 694, height: 270 },
  bannerScene({ components: [['PLButton', { pressedScale: 1, greyWhenOff: false }]] }),
  label('offer_title', {
    string: '礼包',
    size: 44,
    look: 'number',
    align: 'left',
    x: 26,
    y: 98,
    width: 272,
  }),
  plate(
    'clock',
    'pill/dark',
    { x: 248, y: 100, width: 164, height: 44 },
    icon('clock_icon', 'alarm-clock', 34, { x: -58 }),
    label('time', { string: '23:41:08', size: 25, look: 'pale', x: 16, width: 112 }),
  ),
  plate(
    'renewal',
    'pill/dark',
    { x: 248, y: 100, width: 164, height: 44, active: false },
    label('renewal_text', { string: '5小时后补货', size: 25, look: 'pale', width: 140 }),
  ),
  bannerTiles({ y: 14 }),
  label('note', {
    string: '',
    size: 25,
    look: 'number',
    align: 'left',
    x: -36,
    y: -84,
    width: 148,
  }),
  node(
    'former',
    { x: 90, y: -84 },
    label('old_price', { string: '￥30', size: 29, look: 'number', width: 96 }),
    sprite('stroke', 'plain', { width: 84, height: 3, angle: 10, color: colors.alert }),
  ),
  button('buy_btn', {
    role: 'honey',
    height: 74,
    labelName: 'price',
    string: '￥6',
    x: 237,
    y: -82,
  }),
  row(
    'owned',
    { gap: 8, x: 237, y: -82, active: false },
    sprite('tick', 'badge/tick'),
    label('owned_text', { text: 'card_owned', size: 31, look: 'number' }),
  ),
  sprite(
    'seal',
    `${STORE}/store#seal`,
    { x: -302, y: 92, angle: 12 },
    label('seal_word', { text: 'store_worth', size: 24, look: 'pale', y: 14 }),
    label('seal_text', { string: '3折', size: 27, look: 'pale', y: -14, width: 70 }),
  ),
);
