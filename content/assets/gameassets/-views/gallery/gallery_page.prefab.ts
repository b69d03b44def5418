import type { NodeData } from '../../../../../src/engine/assets/format';
import {
  chest,
  column,
  goodsCard,
  heading,
  page,
  priceMarker,
  row,
  sampleBoardCell,
  sampleEntranceButton,
  scrollArea,
  stillNpc,
  tabs,
} from '../../../../kit';

/**
 * Shows the parts of the kit that are used on boards, in rooms and in the store, for developers.
 */
export const kitGalleryPage: NodeData = page(
  'gallery_page',
  { title: 'ui_tip_title' },
  column(
    'all',
    { pin: { top: 24, left: 0, right: 0, bottom: 0 }, gap: 24 },
    tabs(
      'tabs',
      { width: 690 },
      { name: 'offers', icon: 'wrapped-gift', string: '优惠' },
      { name: 'energy', icon: 'high-voltage', string: '体力' },
      { name: 'gems', icon: 'gem-stone', string: '钻石' },
    ),
    row(
      'cells',
      { width: 694, height: 104, gap: 0 },
      sampleBoardCell('free', { icon: 'basket' }),
      sampleBoardCell('chosen', { icon: 'toolbox', tint: 'dark', chosen: true }),
      sampleBoardCell('wanted', { icon: 'jar', state: 'wanted' }),
      sampleBoardCell('sealed', { icon: 'balloon', state: 'sealed' }),
      sampleBoardCell('covered', { state: 'covered' }),
      sampleBoardCell('empty', { tint: 'dark' }),
    ),
    row(
      'lane',
      { width: 694, height: 190, gap: 16 },
      stillNpc('panda', 'npc1'),
      stillNpc('fox', 'npc2'),
      sampleEntranceButton('event', 'balloon', { string: '02:14:08' }),
      priceMarker('marker', { string: '8' }),
      priceMarker('dear', { string: '99', payable: false, scale: 0.9 }),
    ),
    heading('heading', 'basket', { width: 694, string: '今日好物' }),
    scrollArea(
      'goods',
      { width: 694, height: 500, columns: 3 },
      ...['star', 'gem-stone', 'hammer', 'key', 'ticket', 'magnet'].map((icon, index) =>
        goodsCard(`goods_${icon}`, {
          icon,
          title: { string: ['星星', '钻石', '锤子', '钥匙', '票', '磁铁'][index] },
          amount: `×${index + 1}`,
          price: { string: `${index * 10 + 5}` },
        }),
      ),
    ),
    row(
      'chests',
      { width: 694, height: 260, gap: 30 },
      chest('closed'),
      chest('open', { role: 'jade', open: true }),
    ),
  ),
);
