import { icon, label, node, plate, pressable, sprite } from '../../../../kit';

/** How many things an order can want, and how many rewards its sign can show. */
const slots = [0, 1, 2];
const rewards = [0, 1];

/** Where a stall that is ready twinkles. */
const sparks = [
  [-106, 96, 34],
  [110, 72, 26],
  [100, -24, 20],
] as const;

/**
 * An order is a stall: a neighbour between awning and counter, what is wanted on the counter, and
 * what is paid on signs beside the neighbour.
 */
export const taskBottom = node(
  'task_bottom',
  { ...pressable({ width: 224, height: 272 }) },
  sprite('light', 'order/light', { active: false }),
  sprite('wall', 'order/stall'),
  node('npc', { x: -42, y: -62, scale: 0.833, components: [['Skeleton']] }),
  ...rewards.map((place) =>
    node(
      `reward_${place}`,
      { x: 59, y: 52 - 40 * place },
      plate('sign', 'pill/white', { width: 78, height: 36 }),
      icon('picture', 'star', 32, { x: -22, y: 1 }),
      label('count', { size: 25, x: 15, y: 1, width: 42 }),
    ),
  ),
  sprite('awning', 'order/awning-rose', { y: 111 }),
  sprite('counter', 'order/counter', { y: -85 }),
  ...slots.map((place) =>
    sprite(
      `slot_${place}`,
      'slot/sand',
      pressable({ y: -81 }),
      icon('item', 'star', 58),
      sprite('tick', 'badge/tick', { x: 28, y: 27, scale: 0.86 }),
    ),
  ),
  plate(
    'complete_btn',
    'button/jade-62',
    { x: 52, y: -2, width: 112, height: 62, active: false },
    label('complete_text', { text: 'task_deliver', size: 32, look: 'jade', y: 3 }),
  ),
  node(
    'sparks',
    { active: false },
    ...sparks.map(([x, y, size], place) =>
      sprite(`spark_${place}`, 'effect/spark', { x, y, width: size, height: size }),
    ),
  ),
  icon('thanks', 'red-heart', 46, { active: false }),
);
