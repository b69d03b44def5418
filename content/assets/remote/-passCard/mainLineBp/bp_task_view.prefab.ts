/*
 * Builds a tall card that is one large button, with a clipboard, a level disc and a progress bar.
 * Only the name has its text here; the level and the progress have no value yet. The dot has the
 * same red dot type as the rewards button of the task window.
 */
import { RedDotType } from '../../../../../src/ui/red-dot-type';
import { badge, card, icon, label, node, pressable, progressBar, sprite } from '../../../../kit';

/**
 * The outer node and click_btn share this size, so the press area covers the whole card.
 */
const size = { width: 172, height: 244 };

/** The card of the task pass at the end of the order strip. */
export const taskPassCard = node(
  'bp_task_view',
  size,
  card(
    'click_btn',
    { ...pressable({ ...size, deliberate: true }), tint: 'honey' },
    sprite('disc', 'disc', { y: 8, color: '#FFF8E8' }),
    label('name', { text: 'pass_daily', y: 96 }),
    icon('board', 'clipboard', 104, { x: -4, y: 12, angle: 8 }),
    icon('points_icon', 'ribbon', 64, { x: 40, y: -20, angle: -12 }),
    sprite(
      'level_bg',
      'level',
      { x: -48, y: -36, scale: 0.74 },
      label('level', { size: 36, look: 'sky', width: 56 }),
    ),
    progressBar('progress', { role: 'honey', width: 140, y: -84 }),
    badge('dot', { x: 74, y: 110, components: [['RedDot', { types: [RedDotType.MainLineBp] }]] }),
  ),
);
