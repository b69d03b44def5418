import { label, node, pressable, sprite } from '../../../../kit';

/** An NPC whom the player can choose to place orders. */
export const themeNpc = sprite(
  'theme_npc',
  'disc',
  { ...pressable({ width: 132, height: 132 }), color: '#FFF0CF' },
  node(
    'window',
    { y: 2, width: 124, height: 124, components: [['Mask', { shape: 'ellipse' }]] },
    node('body', { y: -12, width: 120, height: 180, scale: 0.8, components: [['Sprite']] }),
    node('head', { y: -12, width: 120, height: 180, scale: 0.8, components: [['Sprite']] }),
  ),
  label('name', { key: '', size: 26, look: 'number', y: -58 }),
  sprite('tick', 'badge/tick', { x: 48, y: 48, scale: 1.2 }),
);
