import { badge, icon, label, node, plate, pressable, sprite } from '../../../../kit';

/** The way into an event or an offer. Code dresses it. */
export const entranceButton = node(
  'entrance_button',
  pressable({ width: 112, height: 134, components: [['NodeHolder']] }),
  sprite(
    'disc',
    'entrance/grape',
    { y: 12 },
    icon('icon', 'balloon', 70, { y: 4 }),
    badge('red_dot', { x: 36, y: 36, components: [['RedDot']] }),
  ),
  plate(
    'plate',
    'entrance/plate-grape',
    { width: 104, height: 32, y: -40 },
    label('label', { size: 22, look: 'pale', width: 92 }),
  ),
);
