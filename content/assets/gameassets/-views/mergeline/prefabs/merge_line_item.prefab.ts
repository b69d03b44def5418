import { label, node, plate, pressable, sprite } from '../../../../../kit';

/** One item in the list of a chain's items. */
export const mergeLineItem = sprite(
  'merge_line_item',
  'cell/dark',
  pressable({ width: 124, height: 124 }),
  sprite('not_found', 'gameassets/-views/board-2/game_board#grid_white', {
    ...{ width: 124, height: 124, color: '#E6DAF5' },
  }),
  sprite('shade', 'shade', { y: -42, width: 84, height: 22 }),
  node('picture', { width: 98, height: 98, y: 2, components: [['Sprite']] }),
  sprite('cloth', 'cell/covered', { width: 124, height: 124 }),
  sprite('chosen', 'cell/chosen', { width: 124, height: 124, active: false }),
  plate(
    'level_mark',
    'pill/white',
    { x: -42, y: 46, width: 44, height: 32 },
    label('level', { key: 'chain_level', size: 22, width: 34 }),
  ),
  sprite('lock', 'badge/lock', { x: 44, y: -42 }),
  sprite('detail', 'round/info', { x: 44, y: -42, width: 48, height: 48 }),
  sprite('producer', 'badge/energy', { x: 44, y: -42 }),
  plate(
    'bargain',
    'pill/rose',
    { x: -18, y: -48, width: 84, height: 32, active: false },
    label('bargain_label', { size: 22, look: 'pale', width: 72 }),
  ),
  sprite('arrow', 'gameassets/-views/mergeline/prefabs/arrow', { x: 76, active: false }),
);
