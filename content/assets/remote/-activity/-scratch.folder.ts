/*
 * Supplies the scratch card event: its entrance, the window with the card, and the windows around
 * it. The main window is assembled from parts defined one by one, such as the prizes, the ticket
 * counter, the pass strip, the board of cells and the buttons, and their order there decides what
 * is drawn above what. Cells are generated from the grid size that the event's logic uses too, so
 * the card and the logic agree on their number. Many parts start hidden.
 */
import type { NodeData } from '../../../../src/engine/assets/format';
import { ScratchBoardGridSize } from '../../../../src/events/scratch/scratch-define';
import { RedDotType } from '../../../../src/ui/red-dot-type';
import { colors, type RoleName } from '../../../art/palette';
import {
  flake,
  foil,
  goldPaper,
  gridSize,
  paper,
  partyScene,
  scratchCard,
} from '../../../art/scratch';
import {
  animatedNpc,
  badge,
  button,
  card,
  confetti,
  EVENT_HEAD,
  type EventLook,
  entranceCard,
  eventAnnouncementWindow,
  eventPacksWindow,
  eventWindow,
  icon,
  label,
  node,
  type Place,
  plate,
  pressable,
  progressBar,
  questionWindow,
  rewardTile,
  roundButton,
  row,
  ruleWindow,
  sceneProp,
  sentence,
  smallButton,
  sprite,
  sunkenPanel,
  textPill,
} from '../../../kit';

/**
 * Has to agree with the keys in `scratch` that start with `main/`.
 */
const main = 'remote/-activity/-scratch/main';
/**
 * Takes the names of the atlas entries, not of the imports: the picture imported as `goldPaper` is
 * `gold` here.
 */
const piece = (name: string): string => `${main}/pieces#${name}`;
const role = 'rose';

const host = animatedNpc('host', 'npc7', { x: -150, y: -130, scale: 1.15 });
/**
 * The outer node holds the place and the prop sits at its origin, so code can move or turn the
 * ball as a whole without knowing its offset.
 */
const ball = node('ball', { x: -33, y: 64 }, sceneProp('mirror-ball', 104, 0, 0));

/**
 * The main window reuses the role and scene, but keeps just the ball and the host from the cast.
 */
const look: EventLook = {
  role,
  scene: `${main}/scene`,
  cast: [
    ball,
    host,
    sceneProp('ticket', 130, 110, -20, 14),
    sceneProp('coin', 70, 176, 30, -10),
    sceneProp('party-popper', 100, 256, -52),
    sceneProp('musical-notes', 60, -262, 6, 10),
  ],
};

// ---- the card's window ----

const HEIGHT = 1190;
/**
 * Space between neighbouring cells. It is added to the cell's size to get the step from one cell
 * to the next.
 */
const GAP = 8;
/**
 * Cells are numbered row by row from the top left: index 0 is the first cell, and index `columns`
 * begins the second row. Subtracting half of `columns - 1` and of `rows - 1` centres the grid, for
 * odd and even counts alike.
 */
const { width: columns, height: rows } = ScratchBoardGridSize;

/** One cell of the scratch card. `ScratchItemView` controls its parts. */
const grid = (index: number): NodeData =>
  node(
    `grid_${index}`,
    {
      ...gridSize,
      x: ((index % columns) - (columns - 1) / 2) * (gridSize.width + GAP),
      y: ((rows - 1) / 2 - Math.floor(index / columns)) * (gridSize.height + GAP),
    },
    sprite('foil', piece('foil')),
    node(
      'opening',
      { active: false, components: [['Mask', { shape: 'drawing' }]] },
      sprite('paper', piece('paper')),
      sprite('light', piece('gold')),
      node(
        'reward',
        {},
        icon('icon', 'wrapped-gift', 80, { y: 6 }),
        label('amount', { size: 30, look: 'number', x: 28, y: -34 }),
      ),
    ),
    // The coin with which the player scratches. Its edge is at the player's thumb, so that the
    // thumb doesn't cover it.
    node('coin', { active: false }, icon('face', 'coin', 76, { x: 14, y: 34 })),
  );

/**
 * `dust` follows `grids`, so the flakes fly above the cells. Its 24 flakes exist from the start
 * and are hidden, which means that an animation can reuse them instead of creating nodes while the
 * player scratches.
 */
const board = sprite(
  'board',
  `${main}/card`,
  { y: -158 },
  node('grids', { y: 4 }, ...Array.from({ length: columns * rows }, (_, index) => grid(index))),
  node(
    'dust',
    {},
    ...Array.from({ length: 24 }, () => sprite('flake', piece('flake'), { active: false })),
  ),
);

/**
 * A reward tile with a ribbon for its rank and a tick for a prize that was found. Both tiles have
 * the node name `scratch_reward`, so their order tells them apart: the big prize comes first.
 */
function prizeTile(text: string, tint: RoleName, size: number, place: Place): NodeData {
  const tile = rewardTile('scratch_reward', { ...place, size });
  // Offsets follow from the size. For 144, the rank is at y 74, just over the upper edge, and the
  // tick is at (64, -58), in the lower right corner.
  const more = [
    textPill('rank', { role: tint, text, width: 76, y: size / 2 + 2 }),
    sprite('found', 'badge/tick', { x: size / 2 - 8, y: 14 - size / 2, active: false }),
  ];
  // The tile's own children have to be kept, since `children` replaces the whole list. The
  // additions come last and are drawn on top.
  return { ...tile, children: [...(tile.children ?? []), ...more] };
}

/**
 * The whole strip is one button. `progress_label` has the same centre as the bar and follows it,
 * so the numbers are drawn over the bar.
 */
const passStrip = card(
  'pass_card',
  { ...pressable({ y: 172, width: 654, height: 76 }), tint: 'grape' },
  icon('gift', 'party-popper', 56, { x: -284, y: 4 }),
  label('name', { text: 'pass_title_scratch', x: -190, y: 4 }),
  progressBar('progress', { role: 'honey', x: 70, y: 4, width: 370 }),
  label('progress_label', { size: 24, look: 'number', x: 70, y: 4, width: 300 }),
  sprite(
    'level',
    'level',
    { x: 278, y: 4, scale: 0.8 },
    label('level_label', { size: 36, look: 'sky', y: 2 }),
  ),
  badge('dot', { x: 316, y: 30 }),
);

/**
 * The counter shows tickets, although its name speaks of coins. The icon reaches beyond the
 * plate's left edge at -80, and the label's width of 76 keeps the number between the icon and the
 * plus.
 */
const coins = plate(
  'coin_res',
  'pill/dark',
  pressable({ x: -222, y: 249, width: 160, height: 52 }),
  icon('icon', 'ticket', 66, { x: -72, angle: 12 }),
  label('coin_count', { size: 31, look: 'number', x: -2, width: 76 }),
  sprite('plus', 'round/plus', { x: 54 }),
);

/** Text on a button, which can be followed by a picture and a price. */
const face = (name: string, look: RoleName, text: string, ...more: NodeData[]): NodeData =>
  row(name, { gap: 6, y: 4, width: 280 }, label('words', { text, size: 34, look }), ...more);

/**
 * Returns a list, to be spread into a `face`, so that icon and number join the words in the same
 * row. `name` goes to the number, through which code can find and change it.
 */
const price = (name: string, picture: string, look: RoleName): NodeData[] => [
  icon('currency', picture, 46),
  label(name, { string: '16', size: 34, look }),
];

/**
 * The refresh button holds three faces in the same place: free, for an ad and for diamonds. None
 * of them is hidden here, so the button is readable only once code leaves a single one visible.
 * The red dot belongs to the free face and disappears with it. Both buttons are 310 wide and
 * centred at -166 and 166, which leaves 22 between them.
 */
const buttons = [
  button(
    'refresh',
    { role: 'sky', x: -166, y: -506, width: 310 },
    node(
      'refresh_free',
      {},
      face('free_face', 'sky', 'scratch_refresh_free'),
      badge('dot', {
        x: 144,
        y: 36,
        components: [['RedDot', { types: [RedDotType.ScratchRefresh] }]],
      }),
    ),
    face('refresh_ad', 'sky', 'scratch_refresh', icon('icon_ad', 'clapper-board', 46)),
    face(
      'refresh_diamond',
      'sky',
      'scratch_refresh',
      ...price('diamond_price', 'gem-stone', 'sky'),
    ),
  ),
  button(
    'all_reward',
    { role: 'grape', x: 166, y: -506, width: 310 },
    face('all_face', 'grape', 'scratch_all', ...price('all_price', 'ticket', 'grape')),
  ),
];

/** Animation of a big prize. `PrizeBall` controls its parts. */
const prize = node(
  'prize',
  { active: false },
  sprite('mask', 'plain', { color: colors.night, width: 2400, height: 2400 }),
  node(
    'shine',
    {},
    sprite('rays', 'rays', { width: 1100, height: 1100, color: '#FFD97A', opacity: 200 }),
    icon('great_ball', 'mirror-ball', 320),
    label('won', { text: 'scratch_won', size: 72, look: 'honey', y: -220 }),
  ),
  confetti('confetti', 32),
);

/**
 * `prize` has to stay last, because its mask must cover the card and the buttons. The two prize
 * tiles stand on a common line: 4 - 144 / 2 and -14 - 108 / 2 are both -68.
 */
const scratchView = eventWindow(
  'scratch_view',
  { ...look, cast: [ball, host] },
  { title: 'scratch_title', height: HEIGHT },
  node(
    'prizes',
    { x: 176, y: 400 },
    prizeTile('scratch_big', 'honey', 144, { x: -56, y: 4 }),
    prizeTile('scratch_second', 'sky', 108, { x: 82, y: -14 }),
  ),
  smallButton('rule', 'help', { x: -284, y: 486 }),
  roundButton('record', 'scroll', { size: 72, x: -284, y: 400 }),
  roundButton('package', 'wrapped-gift', { role: 'honey', size: 84, x: 272, y: 262 }),
  coins,
  passStrip,
  board,
  ...buttons,
  prize,
);

// ---- the windows around it ----

const RECORD_HEIGHT = EVENT_HEAD + 320;

/**
 * Lists what the player got. Five tiles of 114 with four gaps of 8 take 602, which fits the row's
 * 610; a sixth wouldn't. `nothing` lies in the same place as the row, for when there is nothing to
 * list. The sheet covers 50 to 230 above the lower edge, so 90 remain below the head for the
 * summary.
 */
const record = eventWindow(
  'scratch_get_reward_info_view',
  look,
  { title: 'scratch_record', height: RECORD_HEIGHT },
  label('summary', { size: 33, y: RECORD_HEIGHT / 2 - EVENT_HEAD - 36, width: 600 }),
  sunkenPanel(
    'sheet',
    { y: 140 - RECORD_HEIGHT / 2, width: 634, height: 180 },
    row(
      'cards',
      { gap: 8, width: 610 },
      ...Array.from({ length: 5 }, () => rewardTile('tile', { size: 114 })),
    ),
    sentence('nothing', { text: 'scratch_record_none', size: 27, look: 'soft' }),
  ),
);

/**
 * In the question window, `yes_btn` gets a name for its label instead of a text, so code has to
 * set the words before the player sees it.
 */
export const scratch = {
  'entrance/scratch_entrance.prefab': entranceCard('scratch_entrance', { role, token: 'ticket' }),

  'main/scene.picture': partyScene,
  'main/card.picture': scratchCard,
  'main/pieces.atlas': { foil, paper, gold: goldPaper, flake },
  'main/prefab/scratch_view.prefab': scratchView,
  'main/prefab/scratch_get_reward_info_view.prefab': record,
  'main/prefab/scratch_start_view.prefab': eventAnnouncementWindow('scratch_start_view', look, {
    title: 'scratch_title',
    message: 'scratch_start',
    note: 'scratch_start_note',
    button: 'scratch_start_go',
    hasRewards: true,
  }),
  'main/prefab/scratch_rule_view.prefab': ruleWindow('scratch_rule_view', look, {
    title: 'scratch_title',
    button: 'pass_understood',
    steps: [
      ['ticket', 'scratch_rule_1', 'scratch_rule_note_1'],
      ['coin', 'scratch_rule_2', 'scratch_rule_note_2'],
      ['mirror-ball', 'scratch_rule_3', 'scratch_rule_note_3'],
      ['high-voltage', 'scratch_rule_4', 'scratch_rule_note_4'],
    ],
  }),
  'main/prefab/activity_giftpack_view.prefab': eventPacksWindow('activity_giftpack_view', look, {
    title: 'scratch_pack',
  }),
  'main/prefab/common_info_view.prefab': questionWindow('common_info_view', {
    title: 'scratch_ask_title',
    role,
    icon: 'ticket',
    question: {},
    view: { destroyWhenClose: true },
    buttons: [
      { name: 'no_btn', text: 'scratch_ask_no', role: 'sky' },
      { name: 'yes_btn', labelName: 'yes_label', deliberate: true },
    ],
  }),
};
