/*
 * Builds a panel in the style of a cinema, with six gift boxes that open after a video, a sign
 * with light bulbs and a preview of rewards. The boxes and bulbs are generated from short lists,
 * and their nodes are numbered from 1. The number simply follows a zero, so the tenth bulb is
 * light010. The reward prefab is attached by name, while the prize nodes and reward_layout start
 * empty.
 */
import {
  animatedNpc,
  button,
  chest,
  closeButton,
  countdown,
  full,
  icon,
  label,
  node,
  prefab,
  pressable,
  ref,
  sprite,
  withAssets,
} from '../../../kit';

const hidden = { active: false } as const;
/**
 * One entry for each box, in reading order. Each colour appears once in each row and never twice
 * in a column.
 */
const roles = ['rose', 'sky', 'jade', 'jade', 'rose', 'sky'] as const;

/**
 * Places three boxes in a row: index 0 is gift_box01 at (-200, 104), and index 4 is gift_box05 at
 * (0, -172). There are only two rows, so a seventh role would land on top of the fourth box.
 */
const giftBox = (role: (typeof roles)[number], index: number) =>
  node(
    `gift_box0${index + 1}`,
    { x: ((index % 3) - 1) * 200, y: index < 3 ? 104 : -172 },
    sprite('glow', 'glow', { y: 30, width: 240, height: 240, color: '#FFE08A', ...hidden }),
    node(
      'chest',
      pressable({ width: 170, height: 150, deliberate: true }),
      chest('picture', { role, scale: 0.56 }),
    ),
    node('prize', { y: 46, width: 108, height: 108 }),
    button('open_btn', {
      role: 'sky',
      height: 74,
      width: 172,
      icon: 'clapper-board',
      text: 'ad_gift_open',
      y: -108,
    }),
    label('taken', { text: 'ad_gift_taken', size: 30, look: 'grape', y: -116, ...hidden }),
  );

/** Light bulbs around the sign, in clockwise order. */
const bulbs = [
  ...[-170, -85, 0, 85, 170].map((x) => [x, 66]),
  [223, 0],
  ...[170, 85, 0, -85, -170].map((x) => [x, -66]),
  [-223, 0],
].map(([x, y], index) =>
  node(
    `light0${index + 1}`,
    { x, y },
    sprite('shine', 'glow', { width: 70, height: 70, color: '#FFFBD0' }),
    sprite('bulb', 'disc', { width: 22, height: 22 }),
  ),
);

/**
 * The order of the children matters for touches. click_hide_mask fills the screen behind the
 * panel, whose TouchBlocker keeps presses on the panel from reaching it. click_mask follows the
 * items, so that it covers the boxes and blocks them while it is active.
 */
export const adGiftBoxView = withAssets(
  { reward: prefab('remote/adgift/reward') },
  node(
    'ad_gift_box_view',
    { pin: full, components: [['ViewOptions', { viewAnimationNode: ref('panel') }]] },
    node('click_hide_mask', pressable({ pin: full })),
    sprite(
      'panel',
      'remote/adgift/cinema',
      { y: -20, components: [['TouchBlocker']] },
      node('lights', { y: 443 }, ...bulbs),
      label('title', { text: 'ad_gift_title', size: 62, look: 'grape', y: 445 }),
      label('slogan', { text: 'ad_gift_slogan', size: 31, look: 'grape', y: 308 }),
      countdown('clock', { y: 250, scale: 0.9 }),
      node('items', {}, ...roles.map(giftBox)),
      node('click_mask', {
        width: 666,
        height: 600,
        y: -50,
        components: [['TouchBlocker']],
        ...hidden,
      }),
      animatedNpc('GoodGifts', 'npc7', { x: -226, y: -518, scale: 1.1 }),
      icon('popcorn', 'popcorn', 88, { x: -146, y: -474, angle: -10 }),
      label('preview', { text: 'ad_gift_preview', size: 27, look: 'soft', x: 100, y: -376 }),
      node('reward_layout', { x: 100, y: -450, width: 380, height: 108 }),
      closeButton({ x: 331, y: 430 }),
    ),
  ),
);
