import { icon, label, node, pressable, progressBar, sprite } from '../../../../kit';

const ground = { y: 26, width: 124, height: 124 };

/**
 * Button for a chapter of the map. It shows the NPC who looks after that part of the lane.
 * Neighbouring chapters have grounds of different colours.
 */
export const chapterButton = node(
  'chapter_item',
  { width: 200, height: 200 },
  node(
    'select_btn',
    pressable({ width: 180, height: 190 }),
    sprite('even_bg', 'round/jade', ground),
    sprite('odd_bg', 'round/sky', ground),
    sprite('character', 'npc1/head', { y: 2, width: 96, height: 144 }),
    icon('icon_lock', 'locked', 66, { y: 28 }),
    sprite('build_complete', 'badge/tick', { x: 50, y: 74, scale: 1.15 }),
    label('name', { key: 'chapter_1050001', size: 29, width: 180, y: -52 }),
    progressBar('progress', { width: 130, string: '1/3', y: -90 }),
  ),
);
