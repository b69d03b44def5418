import type { NodeData } from '../../../../../src/engine/assets/format';
import { RedDotType } from '../../../../../src/ui/red-dot-type';
import type { RoleName } from '../../../../art/palette';
import { full, icon, label, node, prefab, pressable, speechBubble, sprite } from '../../../../kit';

/** A square button at the left end of the strip. Its picture can jump to attract attention. */
const lead = (
  name: string,
  role: RoleName,
  [text, picture, pictureName]: readonly [text: string, picture: string, pictureName: string],
  ...badge: NodeData[]
): NodeData =>
  sprite(
    name,
    `lead/${role}`,
    { ...pressable({}), active: false },
    icon(pictureName, picture, 66, { y: 8, components: [['JumpAnimation']] }),
    label('label', { text, size: 26, look: role, y: -32, width: 86 }),
    ...badge,
  );

/** The strip of order cards above a board. It is as wide as its parent. */
export const orderStrip = node(
  'task_view',
  {
    pin: { left: 0, right: 0 },
    width: 750,
    height: 288,
    components: [
      ['ScrollView', { horizontal: true, vertical: false }],
      [
        'AssetHolder',
        {
          assets: {
            task_bottom: prefab('gameassets/-views/task-3/task_bottom'),
            event_pile: prefab('gameassets/-views/task-3/event_pile'),
          },
        },
      ],
    ],
  },
  node(
    'view',
    { pin: full },
    node(
      'content',
      { anchorX: 0, height: 288 },
      // The cards come first, so that their light is behind everything else and doesn't make other
      // parts of the strip paler.
      node('cards'),
      node(
        'change',
        { width: 92, height: 100, active: false },
        lead('cup', 'sky', ['task_to_cup', 'trophy', 'trophy']),
        lead('chef', 'honey', ['task_to_chef', 'cooking', 'pan']),
      ),
      lead(
        'unclaimed_item_btn',
        'rose',
        ['task_unclaimed', 'wrapped-gift', 'item_icon'],
        sprite(
          'badge',
          'badge/number',
          // The badge itself doesn't jump, because the item below it does.
          {
            x: 38,
            y: 42,
            components: [['RedDot', { types: [RedDotType.Unclaimed], isShow: false }]],
          },
          label('unclaimed_count', { size: 22, look: 'pale', width: 33 }),
        ),
      ),
      lead(
        'magic_view',
        'jade',
        ['task_build', 'hammer', 'icon_build'],
        sprite('red_dot_magic', 'badge/dot', { x: 38, y: 42 }),
      ),
      speechBubble(
        'task_no_tasks',
        { text: 'task_no_tasks' },
        { x: 375, width: 420, height: 112, active: false },
      ),
    ),
  ),
);
