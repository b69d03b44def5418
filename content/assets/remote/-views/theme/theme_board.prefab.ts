import { card, label, node, pressable, sprite } from '../../../../kit';

/** Small preview of a board theme. */
export const themeBoard = card(
  'theme_board',
  pressable({ width: 192, height: 214 }),
  node(
    'window',
    { y: 22, width: 150, height: 150, components: [['Mask', { shape: 'ellipse' }]] },
    sprite('lane', 'gameassets/-views/boardpage/board_backdrop', {
      ...{ y: -118, width: 900, height: 1760, scale: 0.25 },
    }),
    node('picture', { y: -118, scale: 0.25 }),
  ),
  label('name', { key: '', size: 26, y: -78, width: 170 }),
  sprite('tick', 'badge/tick', { x: 74, y: 88, scale: 1.3 }),
);
