/*
 * Builds the chef event's look and the prefab of its two machines from the asset paths at the top.
 * `chefLook` is plain data for the event's windows and is made once, while `machinePrefab` makes a
 * new tree per call, in which only the skeleton depends on the name. The slots, the countdown and
 * the dish share the lower part of a machine. Only the slots start visible, so code that shows one
 * of the three has to hide the others.
 */
import type { NodeData } from '../../src/engine/assets/format';
import type { EventLook } from './event';
import { animatedNpc } from './lane';
import { node } from './node';
import { sceneProp } from './offer-window';
import { progressBar } from './parts';
import { icon, plate, sprite } from './picture';
import { label } from './text';

export const CHEF = 'remote/-activity/-chef';
export const chefTextures = `${CHEF}/board/board_textures`;

/** Look of the chef event's windows: the bear in a chef's hat, between oven and juicer. */
export const chefLook: EventLook = {
  role: 'honey',
  scene: `${CHEF}/rule/scene`,
  cast: [
    animatedNpc('chef', 'npc4', { y: -166, scale: 1.15 }),
    sprite('hat', `${CHEF}/rule/parts#hat`, { x: -8, y: 58, angle: 8 }),
    sceneProp('pizza', 68, -118, 10, 14),
    sceneProp('croissant', 60, 116, 22, -12),
  ],
};

/**
 * The picture in `item` has no frame yet and lies over the plus sign. With centres at -43 and 43
 * and a width of 76, two slots leave a gap of 10. The remove icon reaches 46 to the right of its
 * slot's centre, so the left one ends at 3, just before the right slot begins at 5.
 */
const slot = (x: number): NodeData =>
  plate(
    'chef_machine_item',
    'slot/sand',
    { x, width: 76, height: 66 },
    label('icon_plus', { string: '+', size: 44, look: 'soft', y: 2 }),
    node('item', { width: 58, height: 58, components: [['Sprite']] }),
    sprite('icon_remove', 'round/close', { x: 30, y: 26, width: 32, height: 32, active: false }),
  );

/**
 * A machine that covers four cells. Below its skeleton it shows the slots for ingredients, the time
 * left, or the finished dish.
 */
export const machinePrefab = (name: 'oven' | 'juicer'): NodeData =>
  node(
    name,
    { width: 198, height: 198 },
    sprite('worktop', `${chefTextures}#worktop`),
    sprite('invitation', `${chefTextures}#invitation`, { active: false }),
    node(
      'content',
      { y: -26 },
      node('spine', {
        scale: 0.8,
        components: [
          ['Skeleton', { data: { $asset: `${CHEF}/board/${name}_rig`, type: 'skeleton' } }],
        ],
      }),
    ),
    node('item_container', { y: -57 }, slot(-43), slot(43)),
    progressBar('countdown', { y: -58, width: 156, role: 'honey', active: false }),
    sprite(
      'dish',
      'disc',
      { y: -44, width: 100, height: 100, active: false },
      node('dish_icon', { width: 76, height: 76, components: [['Sprite']] }),
      icon('tick', 'badge/tick', 36, { x: 38, y: -30 }),
    ),
    sprite('chosen', `${chefTextures}#chosen`, { active: false }),
  );
