import { ViewAnimation, ViewLayer } from '../../../../../src/core/framework-enum';
import type { NodeData } from '../../../../../src/engine/assets/format';
import type { RoleName } from '../../../../art/palette';
import { full, icon, label, node, plate, prefab, pressable, sprite } from '../../../../kit';

/** Twice the energy, for things that are one level higher. */
const bet = (name: string, role: RoleName): NodeData =>
  plate(
    name,
    `pill/${role}`,
    { width: 68, height: 34, y: -4 },
    icon('energy', 'high-voltage', 28, { x: -15 }),
    label('times', { string: '×2', size: 25, look: role, x: 12 }),
  );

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
  node(
    'double_bet',
    pressable({ width: 72, height: 60, pin: { top: 72, centerX: -143, safeArea: true } }),
    bet('bet_on', 'grape'),
    bet('bet_off', 'mute'),
  ),
);
