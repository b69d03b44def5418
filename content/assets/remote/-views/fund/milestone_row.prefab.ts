/*
 * Lays out a fund's milestone with its level on the left, the rewards in the middle and its state
 * on the right. The three cards share one place, as do the lock, gift and tick, so each group
 * offers alternatives for the row's state.
 */
import { colors, roles } from '../../../../art/palette';
import { card, goodsRow, label, node, pressable, sprite } from '../../../../kit';

const sheet = { x: 46, width: 520, height: 114 };
/**
 * Anchored at the top, the line hangs from y = -30 to -94, which is 37 past the row's lower edge.
 * A shorter `way_fill` therefore fills from the top down.
 */
const way = { y: -30, anchorY: 1, width: 14, height: 64 };

/** One milestone of a fund with its rewards, and the line to the next milestone. */
export const milestoneRow = node(
  'milestone_row',
  pressable({ width: 630, height: 114 }),
  card('plain', sheet),
  card('great', { ...sheet, tint: 'honey' }),
  card('ready', { ...sheet, tint: 'mint' }),
  sprite(
    'way',
    'plain',
    { ...way, x: -264, color: colors.crust },
    sprite('way_fill', 'plain', { ...way, y: 0, color: roles.sky.base }),
  ),
  sprite('badge', 'level', { x: -264 }, label('level', { size: 32, look: 'sky', y: 2 })),
  goodsRow({ x: -36, y: 4, width: 324, size: 92, count: 3 }, 'left'),
  sprite('lock', 'badge/lock', { x: 216, y: 24, scale: 1.2 }),
  sprite('gift', 'icon/wrapped-gift', { x: 216, y: 22, width: 48, height: 48 }),
  sprite('tick', 'badge/tick', { x: 216, y: 24, scale: 1.2 }),
  label('state', { size: 25, look: 'soft', x: 216, y: -22, width: 150 }),
);
