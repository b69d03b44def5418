import { type RoleName, roles } from '../../../../art/palette';
import {
  card,
  full,
  icon,
  label,
  node,
  plate,
  pressable,
  row,
  sentence,
  sprite,
  withComponent,
} from '../../../../kit';

const decoration = (id: string) => `remote/-views/decorate/decorations#${id}`;
const hidden = { active: false } as const;

/** Line between two zones of a ranking. It is below the row, where the list leaves space for it. */
const divider = (name: string, role: RoleName, text: string) =>
  node(
    name,
    { y: -88, ...hidden },
    plate('stripe', `pill/${role}`, { width: 600, height: 30, scaleY: 0.2, opacity: 150 }),
    plate(
      'plate',
      `entrance/plate-${role}`,
      { width: 190, height: 32, scale: 1.15 },
      label('words', { text, size: 22, look: 'pale', width: 170 }),
    ),
  );

/**
 * The row of one player, which all rankings use. The list sets its width. The player's own row has a
 * mint ground. If a business card covers that ground, a jade rim and a mint plate behind the place
 * mark the row instead.
 */
export const rankItem = node(
  'rank_item',
  { width: 694, height: 112 },
  card('others', { pin: full }),
  card('own', { tint: 'mint', pin: full, ...hidden }),
  plate('own_rim', 'card/white', {
    pin: { top: -6, right: -6, bottom: -6, left: -6 },
    color: roles.jade.base,
    ...hidden,
  }),
  node('card', withComponent({ pin: full, ...hidden }, 'Sprite', { type: 'sliced' })),
  node(
    'left',
    { anchorX: 0, pin: { left: 0, right: 0 } },
    plate('own_place', 'card/mint', { x: 52, y: 3, width: 86, height: 86, ...hidden }),
    ...['1st', '2nd', '3rd'].map((place, index) =>
      icon(`medal_${index + 1}`, `${place}-place-medal`, 76, { x: 52, y: 4, ...hidden }),
    ),
    label('place', { string: '4', size: 38, look: 'soft', x: 52, y: 4, width: 76 }),
    sprite('avatar', decoration('180101'), { x: 144, y: 4, scale: 0.68 }),
    sprite('frame', decoration('180200'), { x: 144, y: 4, scale: 0.68 }),
    icon('badge', 'star', 48, { x: 180, y: -22, ...hidden }),
    label('name', { size: 29, align: 'left', y: 24, width: 182, pin: { left: 208, right: 240 } }),
    sentence('level', { size: 23, look: 'soft', align: 'left', x: 208, y: -16, anchorX: 0 }),
    plate(
      'honor',
      'pill/grape',
      { x: 208, y: -16, anchorX: 0, width: 180, height: 30, ...hidden },
      label('words', { size: 21, look: 'pale', x: 90, width: 168 }),
    ),
  ),
  row(
    'right',
    { gap: 8, align: 'right', y: 4, width: 280, height: 88, pin: { right: 14 } },
    plate(
      'score',
      'pill/dark',
      { width: 128, height: 52, scale: 0.92 },
      icon('icon', 'star', 50, { x: -64 }),
      label('value', { string: '0', size: 30, look: 'number', x: 10, width: 88 }),
    ),
    node('gift', pressable({ width: 76, height: 88 }), icon('icon', 'wrapped-gift', 62)),
  ),
  divider('divider_up', 'jade', 'rank_list_up'),
  divider('divider_down', 'rose', 'rank_list_down'),
  label('divider_gap', { string: '· · ·', size: 38, look: 'soft', y: -86, ...hidden }),
);
