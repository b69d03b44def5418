/*
 * Lays out the recipe window of a dish and supplies the atlas for its machines and plate. The
 * recipe reads from left to right like a sum: ingredient, plus, ingredient, machine, equals,
 * result. The helpers keep its tiles alike, while the x values passed to them decide the spacing.
 */
import { dishPlate } from '../../../../art/chef-kitchen';
import { machinePictures } from '../../../../art/chef-machines';
import {
  icon,
  label,
  node,
  plate,
  pressable,
  sentence,
  sprite,
  sunkenPanel,
  window,
  withAssets,
} from '../../../../kit';
import { CHEF } from '../../../../kit/chef';

/**
 * Has to agree with the key `machines.atlas` in `guide`. The part after `#` in a sprite's path
 * then picks one entry, such as `plate`.
 */
const atlas = `${CHEF}/guide/machines`;

const picture = (name: string, size: number, y = 0) =>
  node(name, { y, width: size, height: size, components: [['Sprite']] });

/**
 * Tiles are 112 wide, so those at -240 and -88 leave a gap from -184 to -144, with the plus sign
 * in its middle at -164.
 */
const place = (x: number) => ({ x, y: 18, width: 112, height: 112 });

const caption = { size: 24, y: -84, width: 140 } as const;

/**
 * The lock comes after the picture and at the same place, so it is drawn over the picture. All
 * child names start with `first` or `sec`, which lets code address both tiles by the same pattern.
 */
const ingredient = (name: 'first' | 'sec', x: number) =>
  plate(
    name,
    'tile/reward',
    pressable(place(x)),
    picture(`${name}_item_icon`, 84, 3),
    icon(`${name}_lock`, 'locked', 68, { y: 3 }),
    label(`${name}_name`, { ...caption, key: '' }),
  );

const sign = (string: string, x: number) =>
  label('sign', { string, size: 44, look: 'soft', x, y: 20 });

/** The recipe of a dish: its picture on a plate, and the two ingredients below. */
const recipeCard = window(
  'chef_desc_view',
  {
    ...{ titleKey: '', role: 'honey', width: 690, height: 680 },
    view: { hideWhenClickMask: true, destroyWhenClose: true, destroyDelay: 30 },
  },
  sprite('glow', 'glow', { y: 170, width: 380, height: 260, color: '#FFD98F' }),
  sprite('plate', `${atlas}#plate`, { y: 96 }),
  picture('icon', 170, 166),
  sunkenPanel(
    'recipe',
    { y: -84, width: 634, height: 204 },
    ingredient('first', -240),
    sign('+', -164),
    ingredient('sec', -88),
    node(
      'machine',
      pressable({ x: 68, y: 18, width: 144, height: 120 }),
      sprite('box', `${atlas}#icon2001`, { y: 4, width: 144, height: 120 }),
      label('cook_time', { ...caption, key: 'chef_cook_time', look: 'soft' }),
    ),
    sign('=', 162),
    plate('result', 'tile/reward', pressable(place(240)), picture('res_item_icon', 84, 3)),
  ),
  sentence('note', { key: '', size: 27, look: 'soft', lines: 2, width: 590, y: -248 }),
);

export const guide = {
  'chef_desc_view.prefab': withAssets({ machines: { $asset: atlas, type: 'atlas' } }, recipeCard),
  'machines.atlas': {
    icon2001: machinePictures.oven,
    icon2002: machinePictures.juicer,
    plate: dishPlate,
  },
};
