import { label, node, sprite } from '../../../../kit';

const frames = 'gameassets/-views/board-2/game_board#bubble';
const ring = { frame: { $frame: `${frames}/ring` }, type: 'filled', fillType: 'radial' };

/**
 * A bubble that floats above the board with an item in it. The ring shows how much time is left,
 * and a label counts the last seconds.
 */
export const gameBoardBubble = node(
  'game_board_bubble',
  { width: 124, height: 124 },
  sprite(
    'bubble',
    `${frames}/back`,
    {},
    node('ring', {
      width: 124,
      height: 124,
      components: [['Sprite', { ...ring, fillStart: 0.25 }]],
    }),
    node('sprite', { width: 80, height: 80, components: [['Sprite']] }),
    sprite('shine', `${frames}/shine`),
    label('time', { size: 28, look: 'number', y: -52 }),
  ),
);
