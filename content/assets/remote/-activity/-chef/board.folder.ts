/*
 * Builds the table of assets for the kitchen board: each key is a file name within the folder, and
 * each value is the picture, atlas, skeleton or prefab behind it. The prefabs find their
 * neighbours by path, so a path such as `board/backdrop` has to agree with the key
 * `backdrop.picture`. The machine panel is put together first from a few shared measures, then
 * wrapped with the atlas it draws from and added to the table beside the page, the two machines
 * and the order card.
 */
import { ViewAnimation } from '../../../../../src/core/framework-enum';
import { kitchenBackdrop, kitchenOrderWalls } from '../../../../art/chef-kitchen';
import { machineRig } from '../../../../art/chef-machine-motion';
import * as art from '../../../../art/chef-machines';
import { roles } from '../../../../art/palette';
import { box, rounded } from '../../../../art/svg';
import {
  button,
  label,
  node,
  orderCard,
  plate,
  prefab,
  progressBar,
  sentence,
  sprite,
  withAssets,
} from '../../../../kit';
import { boardPage } from '../../../../kit/board-page';
import { CHEF, chefTextures, machinePrefab } from '../../../../kit/chef';

/**
 * The shorthand in `withAssets({ board_textures }, …)` turns this constant's name into the key of
 * the asset, so renaming the constant also renames what the panel's code can look up.
 */
const board_textures = { $asset: chefTextures, type: 'atlas' };

/**
 * The stroke is 7 wide and centred on the edge of the shape, so 3.5 of it lies outside. The inset
 * of 4 on each side (4 + 190 + 4 = 198) keeps it from being cut off.
 */
const outline = (stroke: string, fill: string) => ({
  ...{ width: 198, height: 198 },
  svg: rounded(box(4, 4, 190, 190), 22, fill, { stroke, 'stroke-width': 7 }),
});

/**
 * An empty sprite, to be filled by code. `machine_icon` passes size 0 because the spread around it
 * replaces width and height with 102 and 85.
 */
const picture = (name: string, size: number, x: number) =>
  node(name, { x, y: 5, width: size, height: size, components: [['Sprite']] });

/**
 * One place for all three buttons of the panel. It spans x from 96 to 248, which leaves 14 to the
 * panel's right edge at 262.
 */
const action = { x: 172, y: 4, height: 74, width: 152 } as const;
/**
 * Anchored on the left, the text runs from x -50 to 90. It thus starts 10 after the tile and ends
 * 6 before the button, so a wider text would run under the button.
 */
const words = { x: -50, anchorX: 0, align: 'left', width: 140 } as const;

/**
 * Panel for the selected machine. It covers the panel that describes the selected item, and has the
 * same size.
 */
const machineContainer = plate(
  'machine_container',
  'window/plain',
  { width: 524, height: 136, components: [['TouchBlocker']] },
  { ...picture('machine_icon', 0, -200), width: 102, height: 85 },
  sprite('tile', 'cell/light', { x: -102, y: 5, width: 84, height: 84 }),
  node(
    'free_container',
    {},
    picture('item_icon', 68, -102),
    sentence('hint', { ...words, text: 'chef_one_more', look: 'soft', lines: 2, y: 5 }),
    button('icon_remove', { ...action, role: 'sky', text: 'chef_take_back' }),
  ),
  node(
    'work_container',
    {},
    picture('target_item', 68, -102),
    label('target_item_question', { string: '?', size: 56, look: 'soft', x: -102, y: 5 }),
    {
      ...progressBar('clock', { x: 18, y: -12, width: 128, role: 'honey' }),
      children: [
        plate('bar', 'bar/honey', { x: -64, anchorX: 0, width: 128, height: 30 }),
        label('machine_countdown', { size: 29, y: 38 }),
      ],
    },
    button('machine_speedup', {
      ...{ ...action, role: 'honey', icon: 'gem-stone' },
      ...{ key: 'panel_speed_up', labelName: 'speedup_cost_label' },
    }),
    node(
      'ready',
      {},
      label('ready_label', { ...words, text: 'chef_ready', size: 32, y: 5 }),
      button('serve_btn', { ...action, text: 'chef_serve' }),
    ),
  ),
);

/**
 * Each name serves as the asset's key and as the last part of its path, and needs an entry
 * `<name>.prefab` in `board`.
 */
const parts = ['oven', 'juicer', 'machine_container', 'chef_task_bottom'];

export const board = {
  'board_view.prefab': boardPage(`${CHEF}/board/backdrop`, {
    // Players often switch between the boards, so the kitchen stays in memory for ten minutes after
    // they leave it.
    view: { viewAnimation: ViewAnimation.Default, destroyWhenClose: true, destroyDelay: 600 },
    assets: {
      ...Object.fromEntries(parts.map((name) => [name, prefab(`${CHEF}/board/${name}`)])),
      // The pictures of the items load together with the page. Otherwise the curtain could open on
      // empty cells.
      items: { $asset: 'remote/-merge/chef/icon_merge_items', type: 'atlas' },
    },
  }),
  'backdrop.picture': kitchenBackdrop,
  'board_textures.atlas': {
    ...kitchenOrderWalls,
    worktop: art.worktop,
    chosen: outline(roles.honey.base, 'none'),
    invitation: outline(roles.jade.base, '#6BE3BB66'),
    'machine/icon_oven': art.machinePictures.oven,
    'machine/icon_juicer': art.machinePictures.juicer,
    'oven/body': art.ovenBody,
    'oven/inside': art.ovenFire,
    'juicer/body': art.juicerBody,
    'juicer/inside': art.juicerJuice,
    'juicer/lid': art.juicerLid,
  },
  'oven_rig.skeleton': machineRig(chefTextures, 'oven'),
  'juicer_rig.skeleton': machineRig(chefTextures, 'juicer'),
  'oven.prefab': machinePrefab('oven'),
  'juicer.prefab': machinePrefab('juicer'),
  'machine_container.prefab': withAssets({ board_textures }, machineContainer),
  'chef_task_bottom.prefab': orderCard(
    'chef_task_bottom',
    // The order card takes the pictures for its wall from this hidden node.
    node(
      'hatch',
      { active: false },
      ...Object.keys(kitchenOrderWalls).map((name) => sprite(name, `${chefTextures}#${name}`)),
    ),
  ),
};
