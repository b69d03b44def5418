import type { NodeData } from '../../src/engine/assets/format';
import { pressable } from './button';
import { node, type Place, prefab, withComponent } from './node';
import { icon, plate, sprite } from './picture';
import { label } from './text';

const FOLDER = 'gameassets/-views/task-3';
const common = { $asset: 'gameassets/common-5/common', type: 'atlas' };
const board = { $asset: 'gameassets/-views/board-2/board', type: 'atlas' };

/** The row of wanted items on an order card, which code fills. */
export const orderSlots = (place: Place = {}): NodeData =>
  node(
    'slots',
    withComponent(withComponent(place, 'NodeHolder'), 'AssetHolder', {
      assets: { task_slot: prefab(`${FOLDER}/task_slot`), common },
    }),
  );

/**
 * The rewards on an order card. They hang down from this point. If there are too many for the card,
 * code moves them up and shrinks them.
 */
export const orderRewards = (place: Place = {}): NodeData =>
  node(
    'rewards',
    withComponent(withComponent(place, 'NodeHolder'), 'AssetHolder', {
      assets: { task_reward: prefab(`${FOLDER}/task_reward`), common },
    }),
  );

/**
 * Shown while the order can be delivered. A tap anywhere on the card counts, not only on this
 * button.
 */
export const deliverButton = (place: Place = {}): NodeData =>
  plate(
    'complete_btn',
    'button/jade-62',
    { width: 104, height: 62, active: false, ...place },
    label('complete_text', { text: 'task_deliver', size: 32, look: 'jade', y: 3 }),
  );

/** Countdown for a `TaskCountdown`. It has the same place as the deliver button. */
export const orderClock = (): NodeData =>
  plate(
    'clock',
    'pill/dark',
    { width: 150, height: 52, scale: 0.72, y: -6, pin: { right: -2 } },
    label('time_label', { string: '00:00', size: 32, look: 'pale', width: 128 }),
  );

/**
 * Sparks on a card whose order can be delivered: the edge from which each is placed, the distance
 * from that edge, `y` and the size.
 */
const sparks = [
  ['left', -12, 96, 34],
  ['right', -12, 72, 26],
  ['left', -4, -18, 20],
] as const;

/**
 * The prefab of a `TaskBottom`: an NPC between awning and counter, the wanted items on the counter,
 * and the rewards next to the NPC. Parts that an event adds stand in front. The card widens with
 * the number of its items, so pin such parts to an edge.
 */
export const orderCard = (name: string, ...children: NodeData[]): NodeData =>
  node(
    name,
    withComponent(pressable({ width: 196, height: 272 }), 'AssetHolder', { assets: { board } }),
    sprite('light', 'order/light', { active: false, pin: { left: 0, right: 0 } }),
    plate('wall', 'order/wall', { pin: { left: 0, right: 0 } }),
    node('npc', { x: -40, y: -54, scale: 0.78, components: [['Skeleton']] }),
    sprite('awning', 'order/awning-rose', { y: 111, pin: { left: -2, right: -2 } }),
    plate('counter', 'order/counter', { y: -80, pin: { left: 0, right: 0 } }),
    orderRewards({ y: 80, pin: { right: 52 } }),
    deliverButton({ y: 0, pin: { right: -2 } }),
    orderSlots({ y: -76 }),
    node(
      'sparks',
      { active: false, pin: { left: 0, right: 0 } },
      ...sparks.map(([side, distance, y, size], index) =>
        sprite(`spark_${index}`, 'effect/spark', {
          ...{ y, width: size, height: size },
          pin: { [side]: distance },
        }),
      ),
    ),
    icon('thanks', 'red-heart', 46, { active: false }),
    ...children,
  );
