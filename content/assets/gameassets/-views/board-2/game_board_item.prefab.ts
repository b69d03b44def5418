import { node, sprite } from '../../../../kit';

/** An item on the board, with its shadow. */
export const gameBoardItem = node(
  'game_board_item',
  { width: 99, height: 99 },
  sprite('shade', 'shade', { y: -35, width: 72, height: 19 }),
  node('sprite', { width: 82, height: 82, components: [['Sprite']] }),
);
