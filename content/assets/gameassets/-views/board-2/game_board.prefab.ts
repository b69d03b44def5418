import { node, plate, prefab, sprite } from '../../../../kit';

const folder = 'gameassets/-views/board-2';
const pieces = ['grid', 'status', 'item', 'cover', 'prompt', 'bubble', 'effect'] as const;

/**
 * The layers of a board, from its frame at the bottom to the things that fly above it. Code sets
 * their size and fills them with cells. The width is that of the screen that shows the board.
 */
export const gameBoard = node(
  'game_board',
  {
    width: 700,
    height: 890,
    components: [
      [
        'AssetHolder',
        {
          assets: {
            ...Object.fromEntries(
              pieces.map((piece) => [
                `game_board_${piece}`,
                prefab(`${folder}/game_board_${piece}`),
              ]),
            ),
            board: { $asset: `${folder}/board`, type: 'atlas' },
            game_board: { $asset: `${folder}/game_board`, type: 'atlas' },
          },
        },
      ],
    ],
  },
  // The lower edge of the frame is outside the board.
  plate('frame', 'board/frame', { pin: { top: 0, right: 0, bottom: -8, left: 0 } }),
  plate('field', `${folder}/game_board#field`, {
    pin: { top: 10, right: 10, bottom: 10, left: 10 },
  }),
  node('bg'),
  node('status'),
  node('hover', {}, sprite('hover_mark', `${folder}/game_board#mark/open`, { active: false })),
  node('item'),
  node('cover'),
  node('prompt'),
  node('activity_icon'),
  node('machine'),
  node('selection', {}, sprite('selected', 'cell/chosen', { active: false })),
  node('touch', { components: [['TouchEventHandler']] }),
  node('animation'),
  node('bubble'),
);
