import { ViewAnimation, ViewLayer } from '../../../../../src/core/framework-enum';
import { full, node, prefab, sprite } from '../../../../kit';

/** A page with a board. Its parts are prefabs of their own, and code places them for the screen. */
export const boardView = node(
  'board_view',
  {
    pin: full,
    components: [
      ['TouchBlocker'],
      [
        'ViewOptions',
        { viewLayer: ViewLayer.Root, viewAnimation: ViewAnimation.Default, showMask: false },
      ],
      [
        'AssetHolder',
        {
          assets: {
            task_view: prefab('gameassets/-views/task-3/task_view'),
            board_bottom_view: prefab('gameassets/-views/boardpage/board_bottom_view'),
            game_board: prefab('gameassets/-views/board-2/game_board'),
          },
        },
      ],
    ],
  },
  sprite('backdrop', 'gameassets/-views/boardpage/board_backdrop', {
    width: 900,
    height: 1760,
    components: [['Backdrop']],
  }),
  node('bg'),
);
