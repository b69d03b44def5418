/*
 * Lays out the window for a tab that is still closed: an unfinished stall, a message and a level
 * bar. The builder is drawn between the stall and its counter, because `counter` follows `builder`
 * in the scene.
 */
import {
  button,
  icon,
  label,
  node,
  plate,
  sentence,
  speechBubble,
  sprite,
  stillNpc,
  window,
  withAssets,
} from '../../../../kit';

/**
 * The bar is anchored at its left edge, and x -210 is half of the track's width of 420, so the two
 * start at the same point. `opening` and `level` get no text here, so code must set them.
 */
const view = window(
  'placeholder_view',
  { titleKey: 'tab_card', height: 790, view: { hideWhenClickMask: true } },
  sprite(
    'scene',
    'remote/-views/placeholder/building',
    { y: 132 },
    node(
      'builder',
      { x: -18, y: -62, anchorY: 0 },
      stillNpc('npc', 'npc2', { y: 60, scale: 0.95 }),
      icon('hammer', 'hammer', 92, { x: 82, y: 46 }),
    ),
    sprite('counter', 'remote/-views/placeholder/building_front'),
    speechBubble(
      'speech',
      { text: 'placeholder_words' },
      { width: 196, height: 104, x: 168, y: 116 },
    ),
  ),
  label('opening', { size: 38, width: 540, y: -112 }),
  plate(
    'level_bar',
    'bar/track',
    { width: 420, height: 30, y: -168, components: [['ProgressBar']] },
    plate('bar', 'bar/sky', { x: -210, anchorX: 0, width: 420, height: 30 }),
    label('level', { size: 25, look: 'number', width: 300 }),
  ),
  sentence('note', { text: 'placeholder_note', look: 'soft', width: 520, y: -216 }),
  button('ok_btn', { text: 'placeholder_ok', y: -304 }),
);

/** Appears if the player taps a tab that isn't open yet. */
export const lockedTabView = withAssets(
  { npcs: { $asset: 'gameassets/tasknpcspine-4/npcs', type: 'atlas' } },
  view,
);
