/*
 * Supplies the entrance, scenes and windows of the dream event. Its main window shows a
 * constellation: one list of spots yields both the stars and the links that lead to them, so the
 * two can't drift apart. The number of spots is checked against the event's table as soon as the
 * module loads. The windows share a sleeping host, and differ in whether they use the night or the
 * dawn look.
 */
import type { NodeData } from '../../../../src/engine/assets/format';
import {
  chartSize,
  dawnScene,
  dimStar,
  litStar,
  nightScene,
  starChart,
  starTail,
} from '../../../art/dream';
import {
  animatedNpc,
  button,
  EVENT_HEAD,
  type EventLook,
  entranceCard,
  eventAnnouncementWindow,
  eventWindow,
  icon,
  label,
  node,
  prefab,
  pressable,
  ruleWindow,
  sceneProp,
  sprite,
  withAssets,
} from '../../../kit';
import { DREAM_TARGETS } from '../../../tables/dream';

/**
 * Paths start from the folder's full path, whereas the keys in `dream` start within it:
 * `picture('night')` leads to the entry `window/night.picture`.
 */
const picture = (name: string): string => `remote/-activity/-dream/window/${name}`;
const role = 'grape';
/**
 * Both looks contain this same node object, so a change to it shows at night and at dawn.
 */
const dreamer = animatedNpc('host', 'npc8', { x: 28, y: -78, scale: 0.95, angle: 14 });

const night: EventLook = {
  role,
  scene: picture('night'),
  cast: [
    dreamer,
    sceneProp('zzz', 70, 132, 50),
    sceneProp('ewe', 104, -218, -26, 12),
    sceneProp('dizzy', 84, 250, -22),
  ],
};
/**
 * Look for the end of the event. The main window and the rules use `night`.
 */
const dawn: EventLook = {
  role,
  scene: picture('dawn'),
  cast: [
    dreamer,
    sceneProp('sun-behind-small-cloud', 130, 228, -20),
    sceneProp('bird', 80, -214, -10),
  ],
};

/**
 * Measured from the middle of the chart, since the links and stars are its children.
 */
type Spot = readonly [x: number, y: number];

/**
 * Where the constellation begins: at the counter for the player's stars. From there, it winds
 * upwards.
 */
const origin: Spot = [-238, -212];
/**
 * The order is the order of the targets: each spot is linked to the one before it, and the last
 * one gets the largest star. Swapping two entries therefore changes the path, not just the places.
 */
const spots: readonly Spot[] = [
  [-84, -168],
  [80, -178],
  [236, -140],
  [150, 10],
  [-30, -12],
  [-216, -14],
  [-196, 166],
  [-4, 178],
  [208, 184],
];
// Stars are made from `spots`, not from the table. Without this check, a new target would simply
// have no star, and nothing would point to the reason.
if (spots.length !== DREAM_TARGETS)
  throw new Error('The constellation needs a spot for each target in content/tables/dream.ts.');

/**
 * Draws the line that ends at the star with this index. The first runs from the origin (-238,
 * -212) to (-84, -168), so it is about 160 long, tilted by about 16 degrees and centred at (-161,
 * -190).
 */
function link([x, y]: Spot, index: number): NodeData {
  // For index 0, `spots[-1]` is undefined, so the line starts at the origin.
  const [fromX, fromY] = spots[index - 1] ?? origin;
  const width = Math.hypot(x - fromX, y - fromY);
  // `atan2` keeps the direction, also for lines that lead to the left. The sprite's own left end
  // is thus at the earlier star in every case, and the bar, which is anchored there, fills towards
  // the next one.
  const angle = (Math.atan2(y - fromY, x - fromX) * 180) / Math.PI;
  const middle = { x: (x + fromX) / 2, y: (y + fromY) / 2, angle };
  return sprite(
    'link',
    'plain',
    { ...middle, width, height: 4, color: '#8F7BDD', components: [['ProgressBar']] },
    sprite('bar', 'plain', { x: -width / 2, anchorX: 0, width, height: 10, color: '#FFDD6B' }),
  );
}

/**
 * With `anchorY` 0.62, about 97 of the 156 lie below the star's centre, enough to take in the
 * score at -78. `rays` comes first and so stays behind the star.
 */
const star = ([x, y]: Spot, index: number): NodeData =>
  node(
    'star',
    // The size reaches from the star's tip down to its score, because a lesson keeps this area
    // bright.
    { x, y, width: 140, height: 156, anchorY: 0.62 },
    sprite('rays', 'effect/burst', { width: 220, height: 220, color: '#FFE99A', active: false }),
    sprite(
      'star_btn',
      picture('stars#dim'),
      pressable({ scale: index === spots.length - 1 ? 1.12 : 0.92 }),
      sprite('lit', picture('stars#lit'), { active: false }),
      icon('reward', 'wrapped-gift', 70, { y: -2 }),
      label('amount', { string: '×10', size: 27, look: 'number', x: 26, y: -30 }),
      sprite('tick', 'badge/tick', { x: 30, y: -30, scale: 1.2, active: false }),
    ),
    label('score', { string: '100', size: 25, look: 'number', y: -78 }),
  );

/**
 * The 210 below the chart hold the hint and the buttons.
 */
const height = EVENT_HEAD + chartSize.height + 210;
/**
 * The window's lower edge, from which the hint and buttons are measured upwards.
 */
const foot = -height / 2;

export const dream = {
  'entrance/dream_entrance.prefab': withAssets(
    { shooting_star: prefab('remote/-activity/-dream/entrance/shooting_star') },
    entranceCard(
      'dream_entrance',
      { role, token: 'crescent-moon' },
      icon('rewardSprite', 'wrapped-gift', 60, { x: -62, y: 8 }),
    ),
  ),
  'entrance/tail.picture': starTail,
  'entrance/shooting_star.prefab': node(
    'shooting_star',
    {},
    node(
      'sparks',
      {},
      ...['#FFE477', '#C9A6FF', '#FFFFFF', '#FFE477', '#C9A6FF', '#FFE477'].map((color) =>
        sprite('spark', 'effect/spark', { color, scale: 0 }),
      ),
    ),
    node(
      'head',
      {},
      sprite('tail', 'remote/-activity/-dream/entrance/tail', { anchorY: 0.9, scaleY: 0 }),
      icon('star', 'glowing-star', 84),
    ),
  ),

  'window/night.picture': nightScene,
  'window/dawn.picture': dawnScene,
  'window/chart.picture': starChart,
  'window/stars.atlas': { dim: dimStar, lit: litStar },
  'window/dream_activity_view.prefab': eventWindow(
    'dream_activity_view',
    night,
    { title: 'dream_title', height },
    sprite(
      'chart',
      picture('chart'),
      { y: height / 2 - EVENT_HEAD - chartSize.height / 2 + 6 },
      node('links', {}, ...spots.map(link)),
      icon('origin', 'star', 64, { x: origin[0], y: origin[1] + 4 }),
      label('total', { string: '0', size: 31, look: 'number', x: origin[0], y: origin[1] - 42 }),
      node('stars', {}, ...spots.map(star)),
    ),
    label('hint', { size: 27, look: 'soft', y: foot + 184, width: 600 }),
    button('claim_btn', { text: 'dream_claim', height: 104, y: foot + 96 }),
    // `go_btn` appears in the place of `claim_btn`, so it ignores quick taps that were meant for
    // `claim_btn`.
    button('go_btn', {
      text: 'dream_go',
      labelName: 'go_label',
      deliberate: true,
      height: 104,
      y: foot + 96,
    }),
  ),
  'window/dream_rule_view.prefab': ruleWindow('dream_rule_view', night, {
    title: 'dream_title',
    button: 'dream_start',
    steps: [
      ['glowing-star', 'dream_rule_1', 'dream_rule_note_1'],
      ['wrapped-gift', 'dream_rule_2', 'dream_rule_note_2'],
    ],
  }),
  'window/dream_end_view.prefab': eventAnnouncementWindow('dream_end_view', dawn, {
    title: 'dream_end_title',
    note: 'dream_end_note',
    button: 'dream_end_ok',
  }),
};
