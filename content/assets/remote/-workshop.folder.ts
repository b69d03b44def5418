/*
 * Defines the pictures, prefabs and windows of the workshop event, and collects them in one record
 * keyed by path. Each key is relative to this folder and ends in the kind of asset, while
 * references elsewhere use the full path without that ending: 'window/progress_node.prefab' is
 * loaded as remote/-workshop/window/progress_node. A renamed key therefore needs the same change
 * in its references. The windows share one look, and the pass row and pass window share
 * climbingColumns so that their columns line up.
 */
import { bellToken, passTower, producerLight, workshopScene } from '../../art/workshop';
import {
  button,
  card,
  confetti,
  EVENT_HEAD,
  type EventLook,
  entranceSize,
  eventPacksWindow,
  eventWindow,
  icon,
  label,
  node,
  orderCard,
  orderClock,
  plate,
  prefab,
  pressable,
  progressBar,
  row,
  ruleWindow,
  sceneProp,
  sprite,
  sunkenPanel,
  withAssets,
} from '../../kit';
import { bannerPlate, bannerView, briefBannerBelowBoard } from '../../kit/event-board';
import { climbingColumns, passRow, passWindow } from '../../kit/pass-window';

/**
 * Also becomes part of picture paths such as round/jade and entrance/plate-jade, so another role
 * needs pictures under both names.
 */
const role = 'jade';
const FAIRY = 'woman-fairy';

/**
 * Passed to each event window below, which gives them the same colour and scene. The scene's path
 * has to match the 'window/scene.picture' key in the exported record.
 */
const look: EventLook = {
  role,
  scene: 'remote/-workshop/window/scene',
  cast: [
    sceneProp(FAIRY, 210, 0, -4),
    sceneProp('bell', 100, 160, -52, -14),
    sceneProp('hammer-and-wrench', 88, -166, -58, 8),
    sceneProp('sparkles', 52, 112, 52),
  ],
};

// ---- on the board ----

const light = node(
  'workshop_board_light',
  {},
  sprite('frame', 'remote/-workshop/board/light'),
  node(
    'sparks',
    {},
    ...[0, 1, 2].map((index) => {
      // Divides the full circle by three, so the sparks are 120 degrees apart.
      const turn = (2 * Math.PI * index) / 3;
      // With a radius of 46, the rounded positions are (46, 0), (-23, 40) and (-23, -40).
      const [x, y] = [Math.round(46 * Math.cos(turn)), Math.round(46 * Math.sin(turn))];
      return sprite('spark', 'effect/spark', { x, y, width: 30, height: 30, color: '#FFFBD9' });
    }),
  ),
  sprite(
    'mark',
    `round/${role}`,
    { x: -34, y: 34, width: 40, height: 40 },
    icon('bell', 'bell', 28, { y: 2 }),
  ),
);

/**
 * The alarm is the last child and starts inactive. Once shown, it is drawn over the fairy at the
 * left edge of the card.
 */
const order = orderCard(
  'workshop_task_bottom',
  icon('fairy', FAIRY, 128, { y: 28, pin: { left: -12 } }),
  plate(
    'tally',
    `entrance/plate-${role}`,
    { y: 112, width: 84, height: 32, scale: 1.1, pin: { left: 4 } },
    sprite('tick', 'badge/tick', { x: -28 }),
    label('complete_count', { string: '0', size: 26, look: 'pale', x: 14, width: 48 }),
  ),
  orderClock(),
  icon('alarm', 'alarm-clock', 62, { y: -4, active: false, pin: { left: -6 } }),
);

/**
 * Both tips have the same position and size, and the text node is called label in each, so it has
 * to be looked up through its parent.
 */
const tip = (name: string, text: string, tint: 'jade' | 'honey') =>
  plate(
    name,
    `entrance/plate-${tint}`,
    { y: -38, width: 102, height: 32 },
    label('label', { text, size: 21, look: 'pale', width: 92 }),
  );

/**
 * The bell's icon hangs 21 below its parent node, which puts the node's origin near the top of the
 * bell. Rotating the node therefore swings the bell instead of turning it about its middle. The
 * two tips at the end overlap and both start active, with tipClickOpen drawn on top.
 */
const waiting = node(
  'workshop_task_wait_view',
  entranceSize,
  card(
    'click_btn',
    { ...pressable(entranceSize), tint: 'mint' },
    icon('fairy', FAIRY, 68, { x: -20, y: 8 }),
    node('bell', { x: 26, y: 26 }, icon('icon', 'bell', 46, { y: -21 })),
    plate(
      'time',
      'pill/small',
      { y: 50, width: 96, height: 26 },
      label('countdownLabel', { string: '00:05', size: 22, look: 'pale', width: 86 }),
    ),
    tip('tipOpenSoon', 'workshop_open_soon', 'jade'),
    tip('tipClickOpen', 'workshop_click_open', 'honey'),
  ),
);

/**
 * The sentence is split into texts before and after the number, so that the count can have its own
 * size and colour, and a translation can put words on either side of it. This becomes the second
 * banner of workshop_tips_view, next to the opening one.
 */
const orderDone = node(
  'tips',
  {},
  bannerPlate(),
  icon('fairy', FAIRY, 132, { x: -188, y: 12 }),
  row(
    'words',
    { x: 62, y: 4, gap: 10, width: 340, height: 70 },
    label('before', { text: 'workshop_order_before', size: 33 }),
    label('order_count', { string: '1', size: 54, look: role }),
    label('after', { text: 'workshop_order_after', size: 33 }),
    icon('bell', 'bell', 58),
    label('reward_count', { string: '+4', size: 42, look: 'honey' }),
  ),
);

// ---- windows ----

const early = eventWindow(
  'workshop_task_open_tip_view',
  look,
  { title: 'workshop_click_open', height: 760 },
  label('message', { text: 'workshop_early_question', size: 33, lines: 2, width: 560, y: -66 }),
  row(
    'reload',
    { y: -166, gap: 10, width: 400, height: 56 },
    icon('icon', 'hourglass-not-done', 52),
    label('words', { text: 'workshop_early_left', size: 29, look: 'soft' }),
    label('reload_label', { string: '08:10', size: 38, look: role }),
  ),
  button('cancel_btn', { role: 'sky', text: 'workshop_early_wait', x: -140, y: -284 }),
  button('ensure_btn', {
    ...{ role: 'honey', icon: 'gem-stone', labelName: 'price', string: '10' },
    ...{ x: 140, y: -284 },
  }),
);

/**
 * Used for the window, for the full-size click_btn and for positions measured from the upper and
 * lower edges, so the parts keep their distance from those edges when the height changes.
 */
const SETTLE = 1090;
/**
 * The y of the line just below the window's head, as y is 0 in the middle. The orders row, 90 high
 * and centred at top - 50, ends at top - 95. The rewards, 124 high, run from top - 112 to top -
 * 236, and the stages start at top - 258.
 */
const top = SETTLE / 2 - EVENT_HEAD;

/**
 * Both cards are called reward_item, and only the name of the count label, bell_count or
 * star_count, tells them apart. At x -156 and 156 with a width of 290, they leave a gap of 22.
 */
const earned = (picture: string, count: string, x: number) =>
  card(
    'reward_item',
    { x, width: 290, height: 124, tint: 'honey' },
    sprite('guang', 'rays', { x: -76, y: 4, width: 150, height: 150, color: '#FFFFFF' }),
    icon('icon', picture, 84, { x: -76, y: 4 }),
    label(count, { string: '×0', size: 46, look: 'number', x: 50, y: 4, width: 150 }),
  );

/**
 * One stage for the progress bar, with its origin in the middle of the round badge and the reward
 * 86 above it. The two badges have the same place and size. level_bg_enough comes later, so it
 * covers the normal one when activated, and the level number follows both to stay readable.
 */
const stage = node(
  'progress_node',
  {},
  plate(
    'tile',
    'tile/reward',
    { y: 86, width: 96, height: 96 },
    icon('icon_power', 'high-voltage', 60, { y: 8 }),
    label('power_reward', { size: 25, look: 'number', y: -28 }),
    sprite('done', 'badge/tick', { x: 38, y: 38, active: false }),
  ),
  sprite('level_bg_normal', 'round/mute', { width: 58, height: 58 }),
  sprite('level_bg_enough', `round/${role}`, { width: 58, height: 58, active: false }),
  label('level', { size: 27, look: 'number', y: 2 }),
);

/**
 * The panel holds only the bar, and progress_node is attached as a prefab for the stages along it.
 * The last child, click_btn, is as large as the window and lies over both buttons. Its place in
 * the order matters: moved further up, it would end up beneath them.
 */
const settlement = withAssets(
  { progress_node: prefab('remote/-workshop/window/progress_node') },
  eventWindow(
    'workshop_settle_view',
    look,
    { title: 'workshop_settle_title', height: SETTLE },
    row(
      'orders',
      { y: top - 50, gap: 12, width: 600, height: 90 },
      label('before', { text: 'workshop_settle_before', size: 36 }),
      label('task_complete_count', { string: '0', size: 76, look: role }),
      label('after', { text: 'workshop_settle_after', size: 36 }),
    ),
    node(
      'rewards',
      { y: top - 174 },
      earned('bell', 'bell_count', -156),
      earned('star', 'star_count', 156),
    ),
    sunkenPanel(
      'stages',
      { y: top - 366, width: 626, height: 216 },
      progressBar('progress_bg', { role: 'honey', x: -22, y: -52, width: 520 }),
    ),
    row(
      'buttons',
      { y: 100 - SETTLE / 2, gap: 24, width: 620, height: 104 },
      button(
        'share_btn',
        { role: 'sky', text: 'workshop_settle_share', height: 104, width: 280 },
        plate(
          'share_reward_container',
          'pill/grape',
          { x: 84, y: 56, width: 110, height: 30, scale: 1.15 },
          icon('share_reward_icon', 'high-voltage', 44, { x: -34 }),
          label('share_reward_count', { size: 24, look: 'pale', x: 16, width: 64 }),
        ),
      ),
      button('ensure_btn', { text: 'workshop_settle_take', height: 104, width: 280 }),
    ),
    confetti('confetti', 24, { y: top + 120 }),
    node('click_btn', pressable({ width: 690, height: SETTLE })),
  ),
);

/**
 * The files in "board" stay loaded while the live event is open. All others are loaded only while
 * their window is open.
 */
export const workshop = {
  'board/token.atlas': { bell: bellToken },
  'board/light.picture': producerLight,
  'board/workshop_board_light.prefab': light,
  'board/workshop_task_bottom.prefab': order,
  'board/workshop_task_wait_view.prefab': waiting,
  'board/workshop_tips_view.prefab': bannerView(
    'workshop_tips_view',
    briefBannerBelowBoard('opening', {
      role,
      picture: FAIRY,
      title: 'workshop_opening',
      note: 'workshop_opening_note',
      flock: ['bell', 'gear', 'sparkles'],
    }),
    orderDone,
  ),

  'window/scene.picture': workshopScene,
  'window/work_shop_activity_open_view.prefab': ruleWindow('work_shop_activity_open_view', look, {
    title: 'pass_title_workshop',
    button: 'pass_understood',
    steps: [
      ['alarm-clock', 'workshop_rule_1', 'workshop_rule_note_1'],
      ['potted-plant', 'workshop_rule_2', 'workshop_rule_note_2'],
      ['high-voltage', 'workshop_rule_3', 'workshop_rule_note_3'],
      ['bell', 'workshop_rule_4', 'workshop_rule_note_4'],
    ],
  }),
  'window/workshop_gift_pack_view.prefab': eventPacksWindow('workshop_gift_pack_view', look, {
    title: 'workshop_pack',
  }),
  'window/workshop_task_open_tip_view.prefab': early,
  'window/progress_node.prefab': stage,
  'window/workshop_settle_view.prefab': settlement,

  'pass/tower.picture': passTower,
  'pass/level_row.prefab': passRow(climbingColumns),
  'pass/sprite_pass_card_view.prefab': passWindow(
    {
      columns: climbingColumns,
      row: 'remote/-workshop/pass/level_row',
      sky: 'remote/-workshop/pass/tower',
    },
    node(
      'climber',
      { x: -256 },
      icon('figure', FAIRY, 132, pressable({ y: 10 })),
      confetti('huahua', 12, { scale: 0.5 }),
    ),
  ),
};
