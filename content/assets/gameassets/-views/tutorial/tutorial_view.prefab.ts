/*
 * Lays out the tutorial in full-screen layers: a darkness with holes, the speaking NPC, a short
 * prompt, the pointing hand and a touch area. The order of the children is the drawing order, so
 * the hand is above the darkness and `touch` covers everything. The parts start hidden or
 * transparent, and code elsewhere has to reveal them. The view's own mask is off, because
 * `spotlight` does the darkening.
 */
import { ViewAnimation, ViewLayer } from '../../../../../src/core/framework-enum';
import { colors } from '../../../../art/palette';
import { full, icon, label, node, plate, prefab, sprite } from '../../../../kit';

const here = 'gameassets/-views/tutorial';
const own = (name: string) => `${here}/textures#${name}`;

/**
 * The mask is inverted, so the dark overlay disappears where a shape is drawn in `stencil`. `rims`
 * is outside the mask and comes after it; inside, the rims would be cut by the same holes that
 * they surround.
 */
const spotlight = node(
  'spotlight',
  {
    pin: full,
    opacity: 0,
    components: [
      [
        'AssetHolder',
        { assets: { rim: prefab(`${here}/rim`), round_rim: prefab(`${here}/round_rim`) } },
      ],
    ],
  },
  node(
    'stencil',
    { pin: full, components: [['Mask', { shape: 'drawing', inverted: true }]] },
    sprite('overlay', 'plain', { color: colors.night, pin: full }),
  ),
  node('rims'),
);

/**
 * Two lines of 48 fit into the text node's height of 104. Longer text shrinks instead of leaving
 * the bubble.
 */
const words = {
  fontSize: 34,
  lineHeight: 48,
  color: colors.ink,
  align: 'left',
  wrap: true,
  overflow: 'shrink',
};

/** The speaking NPC. The speech bubble grows from its left end, where the NPC is. */
const speaker = node(
  'npc',
  { width: 720, height: 200, opacity: 0 },
  plate(
    'dialog',
    'speech/bubble',
    { x: -166, y: -6, anchorX: 0, width: 516, height: 160 },
    sprite('dialog_tip', 'speech/tip', { x: -8, y: -2, angle: -90 }),
    node('text', { x: 262, y: 3, width: 448, height: 104, components: [['RichText', words]] }),
    sprite('go_on', own('go_on'), { x: 466, y: -44 }),
  ),
  node('image', { x: 92, components: [['Sprite']], active: false }),
  sprite(
    'role',
    own('portrait'),
    { x: -270, y: -14 },
    sprite('head', own('head'), { y: -22, anchorY: 0.12 }),
  ),
);

/** The hand that points at something. Its fingertip is at the origin of the node `hand`. */
const pointer = node(
  'pointer',
  {},
  sprite('arrow', own('arrow'), { active: false }),
  node(
    'hand',
    { active: false },
    sprite('ripple', 'effect/ring', { width: 130, height: 130, opacity: 0 }),
    node(
      'hand_icon',
      { angle: 28 },
      icon('hand_shadow', 'backhand-index-pointing-up', 124, {
        ...{ x: 12, y: -62, color: colors.night, opacity: 70 },
      }),
      icon('hand_picture', 'backhand-index-pointing-up', 124, { x: 10, y: -52 }),
    ),
  ),
);

/**
 * The tip is at the lower edge of the plate, so the prompt belongs above the thing that it
 * describes.
 */
const prompt = node(
  'prompt',
  { active: false },
  plate('plate', 'window/plain', { width: 240, height: 76 }),
  sprite('prompt_tip', 'speech/tip', { y: -42 }),
  label('prompt_text', { key: 'guide_merge_210036', size: 29, y: 4 }),
);

export const tutorialView = node(
  'tutorial_view',
  {
    pin: full,
    components: [
      [
        'ViewOptions',
        { viewLayer: ViewLayer.Guide, viewAnimation: ViewAnimation.Default, showMask: false },
      ],
    ],
  },
  spotlight,
  speaker,
  prompt,
  pointer,
  node('touch', { pin: full, components: [['TouchEventHandler']] }),
);
