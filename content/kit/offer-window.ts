import type { NodeData } from '../../src/engine/assets/format';
import { offerSceneSize } from '../art/offer-scene';
import { type RoleName, roles } from '../art/palette';
import { button, pressable } from './button';
import { node, type Place, withComponent } from './node';
import { rewardTile } from './parts';
import { icon, plate, sprite } from './picture';
import { label } from './text';

const picture = (name: string): string => `remote/-views/offer/${name}`;

/**
 * Returns the `y` of a scene at the top of a window of this height. The window must be 690 wide.
 */
export const offerSceneY = (windowHeight: number): number =>
  windowHeight / 2 - 12 - offerSceneSize.height / 2;

/** A lit stage in one colour. Its children stand behind the clouds at its lower edge. */
export const offerStage = (
  name: string,
  { role, ...place }: Place & { readonly role: RoleName },
  ...children: NodeData[]
): NodeData =>
  sprite(
    name,
    picture('ground'),
    { ...place, color: roles[role].base },
    sprite('light', picture('light')),
    ...children,
    sprite('clouds', picture('clouds'), { y: 32 - offerSceneSize.height / 2 }),
  );

/** An icon in a scene. `floatPropsForever` lets it float up and down. */
export const sceneProp = (name: string, size: number, x: number, y: number, angle = 0): NodeData =>
  icon('prop', name, size, { x, y, angle });

/**
 * Tiles that `GiftBoxGoods` fills. If there are many, it shrinks them to fit `width` and `height`.
 */
export const goodsRow = (
  { size = 136, count = 6, ...place }: Place & { width: number; size?: number; count?: number },
  align?: 'left',
): NodeData =>
  node(
    'goods_layer',
    withComponent({ height: size, ...place }, 'Layout', {
      type: 'grid',
      columns: count,
      spacingX: size * 0.1,
      spacingY: size * 0.1,
      alignX: align,
    }),
    ...Array.from({ length: count }, () => rewardTile('tile', { size, icon: 'gem-stone' })),
  );

/** A dark pill with a clock that shows the time left. */
export const countdown = (
  name: string,
  { labelName = 'time_label', ...place }: Place & { readonly labelName?: string },
): NodeData =>
  plate(
    name,
    'pill/dark',
    { width: 210, height: 52, ...place },
    icon('clock_icon', 'alarm-clock', 56, { x: -96 }),
    label(labelName, { string: '3天12时', size: 29, look: 'pale', x: 14, width: 150 }),
  );

/**
 * The parts of an offer that show time, goods, value, price and limit. They are placed for a window
 * that is 820 high.
 */
export const offerParts = (): NodeData[] => [
  countdown('count_down_bg', { y: 62, labelName: 'count_down' }),
  plate('goods_well', 'window/well', { y: -68, width: 634, height: 176 }),
  goodsRow({ y: -66, width: 610 }),
  label('org_price', { size: 29, look: 'soft', y: -192 }),
  button('buy_btn', { role: 'honey', height: 104, y: -274, labelName: 'price', string: '￥6' }),
  node(
    'buied_btn',
    pressable({ y: -274, width: 340, height: 104, active: false }),
    plate('plate', 'button/mute-104', { width: 340, height: 104 }),
    label('buied_label', { text: 'offer_over', size: 42, look: 'mute', y: 5 }),
  ),
  label('buy_count', { size: 25, look: 'soft', y: -356 }),
];
