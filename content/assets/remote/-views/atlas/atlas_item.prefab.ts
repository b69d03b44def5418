import { icon, node, pressable, sprite } from '../../../../kit';

/**
 * An item in the collection. It is covered with cloth until the player has found it. A new item has
 * a diamond that the player can claim.
 */
export const collectionItem = node(
  'atlas_item',
  { width: 111, height: 111 },
  sprite('lock', 'cell/covered', { width: 111, height: 111 }),
  node(
    'found',
    { width: 111, height: 111 },
    sprite('ground', 'cell/light', { width: 111, height: 111 }),
    sprite('fresh', 'cell/wanted', { width: 111, height: 111 }),
    sprite('shade', 'shade', { y: -36, width: 78, height: 20 }),
    node('icon', { width: 90, height: 90, components: [['Sprite']] }),
  ),
  icon('gem', 'gem-stone', 56, { x: 42, y: -36 }),
  node('button', pressable({ width: 128, height: 120 })),
);
