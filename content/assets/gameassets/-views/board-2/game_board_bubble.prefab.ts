import { label, node, sprite } from '../../../../kit';

/** Floats over the board with a thing in it; the time shows when little is left. */
export const gameBoardBubble = node(
  'game_board_bubble',
  { width: 124, height: 124 },
  node('thing', { width: 76, height: 76, components: [['Sprite']] }),
  sprite('bubble', 'gameassets/-views/board-2/game_board#bubble'),
  label('time', { size: 26, look: 'number', y: -50 }),
);
