/*
 * Supplies the entrance, the board window and the surrounding windows of the mid-autumn event. The
 * board window stacks the next reward, the progress line, the tray with the board and a row of
 * buttons, all placed by fixed offsets from the window's centre. The overlay for a new level is
 * built apart and appended when the prefab is exported, so that it covers everything else. The
 * other windows share one look, while the board window has a scene and cast of its own.
 */
import { festivalScene, lacquerTray, miniBoardScene } from '../../../art/mid-autumn';
import {
  badge,
  button,
  card,
  confetti,
  darkSheet,
  type EventLook,
  entranceCard,
  eventAnnouncementWindow,
  eventPacksWindow,
  eventWindow,
  full,
  goodsRow,
  icon,
  label,
  node,
  prefab,
  pressable,
  progressBar,
  roundButton,
  ruleWindow,
  sceneProp,
  sprite,
  sunburst,
  withAssets,
} from '../../../kit';
import { moon } from '../../../tables/mid-autumn-board';

/**
 * Keys in `midAutumn` start within this folder, so `window/scene` below has to agree with the key
 * `window/scene.picture`.
 */
const folder = 'remote/-activity/-midAutumn';
const role = 'honey';

/**
 * For the rules, the end and the packs. The board window doesn't use it, because its smaller cast
 * leaves the right side to the reward card.
 */
const look: EventLook = {
  role,
  scene: `${folder}/window/scene`,
  cast: [
    sceneProp('rabbit', 170, 6, -22),
    sceneProp('moon-cake', 96, -140, -72, -10),
    sceneProp('teacup-without-handle', 76, 136, -76),
  ],
};

/**
 * Length of the progress bar, over which the icons are spread evenly from end to end. With five
 * items, they would be at -260, -130, 0, 130 and 260. The chain needs at least two items, because
 * a single one would lead to 0 / 0. The extra 90 in the node's width leaves 45 at each end, more
 * than the 31 by which the outer icons stick out.
 */
const LINE = 520;
/**
 * All the wide buttons share this place. In a window 1220 high, they span y from -574 to -470,
 * which is 36 above the lower edge and 33 below the board.
 */
const FOOT = { y: -522, height: 104 } as const;

/** Progress bar with an icon for each item of the moon chain. Code sets the pictures. */
const line = node(
  'line',
  { y: 190, width: LINE + 90, height: 84 },
  progressBar('progress_bar', { role, width: LINE }),
  node(
    'icon_list',
    {},
    ...moon.items.map((_, index) =>
      icon('icon', 'full-moon', 62, { x: LINE * (index / (moon.items.length - 1) - 0.5) }),
    ),
  ),
);

/**
 * Covers x from 3 to 253, so it stays in the right half of the head, opposite the rabbit at -116.
 */
const nextReward = card(
  'award_container',
  { x: 128, y: 420, width: 250, height: 164 },
  icon('cake', 'moon-cake', 44, { x: -58, y: 54 }),
  label('caption', { text: 'mid_autumn_next_reward', size: 27, x: 20, y: 54, width: 120 }),
  goodsRow({ y: -18, width: 230, size: 100, count: 3 }),
);

/** Buttons at the lower edge, of which only one is visible at a time. */
const footButtons = [
  label('all_placed', { text: 'mid_autumn_all_placed', size: 31, look: 'soft', y: FOOT.y }),
  button(
    'add',
    { ...FOOT, role, text: 'mid_autumn_add' },
    icon('add_icon', 'new-moon', 72, { x: -108, y: 6 }),
    label('number', { string: '×1', size: 36, look: 'number', x: 108, y: 5, width: 96 }),
  ),
  button('goto_collect', { ...FOOT, role: 'sky', text: 'mid_autumn_collect', active: false }),
  button('goto_reward', { ...FOOT, icon: 'moon-cake', text: 'mid_autumn_hand_in', active: false }),
];

/**
 * The tray and the board have the same centre at y -152, so one can't be moved without the other.
 * The board's node is empty here; the prefab `game_board` is listed among the window's assets.
 */
const miniBoardWindow = eventWindow(
  'mid_autumn_activity_view',
  { role, scene: `${folder}/activity/scene`, cast: [sceneProp('rabbit', 150, -116, -22)] },
  { title: 'pass_title_midAutumn', height: 1220 },
  nextReward,
  line,
  sprite('tray', `${folder}/activity/tray`, { y: -152 }),
  ...footButtons,
  roundButton('rank_button', 'trophy', { size: 88, text: 'mid_autumn_rank', x: -256, y: -510 }),
  roundButton(
    'holiday_button',
    'wrapped-gift',
    { role: 'grape', size: 88, text: 'mid_autumn_pass', x: 256, y: -510 },
    badge('pass_dot', { x: 32, y: 32 }),
  ),
  // The board is the last child, so that a dragged item is above everything else.
  node('board', { y: -152, width: 570, height: 570 }),
);

/**
 * Starts hidden. Order matters twice: the moon is beside `shade` and not in it, so fading the
 * shade leaves the moon bright, and `tap_area` comes last, so a tap anywhere on the overlay
 * reaches it and not the parts below. The label `continue` is only text.
 */
const newLevel = node(
  'new_level',
  { pin: full, active: false },
  node(
    'shade',
    { pin: full },
    darkSheet('night', { pin: full }),
    ...sunburst(60),
    label('heading', { text: 'mid_autumn_new_level', size: 60, look: 'honey', y: 330 }),
    label('moon_name', { size: 44, look: 'pale', y: -130, width: 400 }),
  ),
  icon('moon', 'full-moon', 210),
  confetti('confetti', 20, { y: 60 }),
  label('continue', {
    ...{ text: 'mid_autumn_continue', size: 33, look: 'pale' },
    ...{ y: -300, width: 260, height: 70 },
  }),
  node('tap_area', pressable({ pin: full })),
);

/**
 * The files in "entrance" stay loaded while the live event is open. All others are loaded only
 * while their window is open.
 */
export const midAutumn = {
  'entrance/mid_atum_entrance.prefab': entranceCard(
    'mid_atum_entrance',
    {
      role,
      token: 'waxing-crescent-moon',
      figure: [
        icon('moon', 'full-moon', 108, { y: 28 }),
        icon('rabbit', 'rabbit', 84, { x: -4, y: 24 }),
      ],
    },
    sprite('light', 'effect/burst', { active: false }),
    badge('redDot', { count: '1', x: -62, y: 10, scale: 1.35 }),
  ),

  'activity/scene.picture': miniBoardScene,
  'activity/tray.picture': lacquerTray,
  'activity/mid_autumn_activity_view.prefab': withAssets(
    {
      game_board: prefab('gameassets/-views/board-2/game_board'),
      // The pictures of the items load together with the window. Otherwise it could open with empty
      // cells.
      items: { $asset: 'remote/-merge/autumn/icon_merge_items', type: 'atlas' },
    },
    { ...miniBoardWindow, children: [...(miniBoardWindow.children ?? []), newLevel] },
  ),

  'window/scene.picture': festivalScene,
  'window/mid_autumn_activity_open_view.prefab': ruleWindow('mid_autumn_activity_open_view', look, {
    title: 'pass_title_midAutumn',
    button: 'mid_autumn_collect',
    steps: [
      ['waxing-crescent-moon', 'mid_autumn_rule_1', 'mid_autumn_rule_note_1'],
      ['full-moon', 'mid_autumn_rule_2', 'mid_autumn_rule_note_2'],
      ['moon-cake', 'mid_autumn_rule_3', 'mid_autumn_rule_note_3'],
    ],
  }),
  'window/mid_autumn_end_view.prefab': eventAnnouncementWindow('mid_autumn_end_view', look, {
    title: 'mid_autumn_end_title',
    note: 'mid_autumn_end_note',
    button: 'mid_autumn_end_ok',
    hasRewards: true,
    hasClock: false,
  }),
  'window/mid_atum_package_view.prefab': eventPacksWindow('mid_atum_package_view', look, {
    title: 'mid_autumn_pack',
  }),
};
