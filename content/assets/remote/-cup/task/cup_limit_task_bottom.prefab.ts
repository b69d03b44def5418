/*
 * Builds the order card for a cup's great order, with the trophy on the left and the time and the
 * actions on the right. The help sprite, the restart button and the deliver button share one
 * place, so they have to take turns. The countdown and its end text share a plate in the same way,
 * and the end text starts inactive.
 */
import { deliverButton, label, node, orderSlots, plate, pressable, sprite } from '../../../../kit';
import { trophyOfAnyCup } from '../../../../kit/cup';

/**
 * Pins both edges, so a part stretches to the full width of the card.
 */
const wide = { pin: { left: 0, right: 0 } };
/**
 * The x of the right-hand column, which mirrors the trophy at -62.
 */
const BESIDE = 62;

/**
 * Order card for the final order of a cup. It shows the trophy instead of an NPC, and reacts to
 * taps anywhere.
 */
export const finalCupOrderCard = node(
  'cup_limit_task_bottom',
  pressable({ width: 256, height: 272 }),
  sprite('light', 'order/light', { active: false, ...wide }),
  plate('wall', 'order/wall', { ...wide, color: '#FFE9B8' }),
  sprite('glow', 'glow', { x: -62, y: 26, width: 170, height: 170, color: '#FFFBE0' }),
  sprite('awning', 'order/awning-honey', { y: 111, pin: { left: -2, right: -2 } }),
  label('title', { text: 'cup_great_order', size: 27, look: 'honey', y: 114 }),
  trophyOfAnyCup('content', 122, { x: -62, y: 24 }),
  plate('counter', 'order/counter', { y: -80, ...wide }),
  plate(
    'countdown_bg',
    'entrance/plate-rose',
    { width: 118, height: 34, x: BESIDE, y: 58 },
    label('countdown', { string: '2天23时', size: 22, look: 'pale', width: 104 }),
    label('end', { text: 'cup_over', size: 22, look: 'pale', active: false }),
  ),
  sprite('detail_btn', 'round/help', { x: BESIDE, y: 4, width: 54, height: 54 }),
  plate(
    'restart_btn',
    'button/sky-62',
    { width: 124, height: 62, x: BESIDE, y: 4, active: false },
    label('restart_text', { text: 'cup_restart', size: 25, look: 'sky', y: 3 }),
  ),
  deliverButton({ x: BESIDE, y: 4 }),
  orderSlots({ y: -76 }),
);
