/*
 * Builds the views of the fortune teller's table, where three spare cards are merged for a wished
 * one. A curtain and the table fill the screen; two pickers choose the wish and the materials, a
 * further view shows the result, and two windows explain the odds and list past merges. Small
 * builders make the repeated pieces, and three positions around the middle serve the table, the
 * material slots and the records alike. The exported object at the end sets the path of every
 * asset, which the references under `HOME` have to match.
 */
import { ViewAnimation, ViewLayer } from '../../../../src/core/framework-enum';
import type { NodeData } from '../../../../src/engine/assets/format';
import { cardBacks } from '../../../art/cards/backs';
import { curtainHalf, fortuneParts, table, tent } from '../../../art/cards/fortune';
import {
  animatedNpc,
  button,
  card,
  confetti,
  full,
  icon,
  label,
  mirrorWings,
  node,
  type Place,
  plate,
  prefab,
  pressable,
  progressBar,
  roundButton,
  row,
  sentence,
  sprite,
  sunburst,
  sunkenPanel,
  tabs,
  textPill,
  titleRibbon,
  window,
  withAssets,
} from '../../../kit';
import { cardTable, viewWithoutPanel } from '../../../kit/album';
import { cardContent, cardFace, cardFrame } from '../../../kit/card';

/**
 * Base of the references below. It has to stay equal to this folder's own path, because the
 * pictures, atlases and prefabs are looked up through it.
 */
const HOME = 'remote/-card/divination';
/**
 * Refers to a frame of `parts.atlas`, so the name has to be a key of `fortuneParts`.
 */
const part = (name: string) => `${HOME}/parts#${name}`;
/**
 * Shared by the curtain and the table: neither has an opening animation or a dark mask of its own,
 * so the curtain's movement isn't doubled by a second effect. The curtain also gets the animation
 * layer.
 */
const behindCurtain = { viewAnimation: ViewAnimation.None, maskOpacity: 0 };
/**
 * Left, middle and right as factors. Multiplied by a distance they give positions, and `side + 1`
 * or the index gives the number in a name.
 */
const SIDES = [-1, 0, 1];

// ---- the curtain and the table ----

const curtainView = node(
  'card_animation_view',
  {
    pin: full,
    components: [['ViewOptions', { ...behindCurtain, viewLayer: ViewLayer.Animation }]],
  },
  ...['left', 'right'].map((side) => sprite(side, `${HOME}/drape`, { anchorX: 1 })),
);

/**
 * Both sides are in one node, the back above the face, so a flip has to switch between the two
 * children. The back starts as `card_back_1_0`.
 */
const twoSided = (name: string, place: Place) =>
  node(name, place, cardFace('positive'), sprite('back', `${HOME}/card_back#card_back_1_0`));

/**
 * Attaches the whole atlas of backs to the root under the name `card_back`, so the frame of a
 * `back` sprite can be replaced by another one without a separate load.
 */
const withBacks = (root: NodeData) =>
  withAssets({ card_back: { $asset: `${HOME}/card_back`, type: 'atlas' } }, root);

/**
 * The order of the children makes the depth: the card lies above the ball and the mist but below
 * the whirl and the glass, so it seems to be inside the sphere. `no_wish` is within the card's
 * node and covers the same place as `card_body`. The whirl is transparent until something raises
 * its opacity.
 */
const sphere = node(
  'sphere',
  { y: 112 },
  sprite('aura', 'glow', { width: 820, height: 820, color: '#FFD9FA', opacity: 90 }),
  sprite('ball', part('ball')),
  sprite('mist', part('mist')),
  node(
    'select_card',
    pressable({ width: 380, height: 400 }),
    node(
      'card',
      {},
      cardFace('card_body', { scale: 0.98 }),
      node(
        'no_wish',
        {},
        sprite('empty', part('slot'), { scale: 0.9 }),
        label('hint', { text: 'wish_name_it', size: 30, look: 'grape', y: -78 }),
      ),
    ),
  ),
  sprite('whirl', part('whirl'), { opacity: 0 }),
  sprite('glass', part('glass')),
  sprite('stand', part('stand'), { y: -222 }),
);

/**
 * `luck_num` is a sibling of the bar, so the bar's scale of 1.3 doesn't enlarge it. Both have x 14
 * and have to move together.
 */
const luckMeter = node(
  'progress',
  { y: 412 },
  progressBar('real_progress', { role: 'honey', width: 300, scale: 1.3, x: 14 }),
  label('luck_num', { size: 28, look: 'number', x: 14 }),
  icon('clover', 'four-leaf-clover', 76, { x: -196, y: 4 }),
  label('luck_note', { key: 'wish_luck_note', size: 25, look: 'pale', y: -50, width: 440 }),
);

/**
 * Gives a place 28 from the left or right edge. The buttons are 88 high, so from 98 to 224 there
 * are 38 left between the two on the right, which is room for a caption.
 */
const corner = (left: boolean, top: number): Place => ({
  pin: { top, [left ? 'left' : 'right']: 28, safeArea: true },
});

/**
 * The numbers in the names start at 1: side -1 becomes `btnBG01` at x -196, turned by 20, and side
 * 1 becomes `btnBG03` at 196, turned by -20. The middle one is upright and 30 higher, which makes
 * an arc. The temporary cards are a separate layer above the slots, each with its own reference to
 * the backs. `shining` and `Mask` come last so that they cover everything: the first is
 * transparent, and the second blocks touches, buttons included, only while it is active.
 */
const tableView = node(
  'card_divination_view',
  {
    pin: full,
    components: [
      ['ViewOptions', { ...behindCurtain, showSnapshot: true, destroyWhenClose: true }],
      ['TouchBlocker'],
    ],
  },
  ...mirrorWings(`${HOME}/tent`, tent.width),
  sprite('tent', `${HOME}/tent`),
  animatedNpc('teller', 'npc5', { x: 268, y: -126, scale: 1.55 }),
  ...mirrorWings(`${HOME}/table`, table.width, { y: -500 }),
  sprite('table', `${HOME}/table`, { y: -500 }),
  icon('candle', 'candle', 130, { x: -280, y: -66 }),
  sphere,
  luckMeter,
  node(
    'mat_content',
    {},
    ...SIDES.map((side, index) =>
      node(
        `btnBG0${index + 1}`,
        pressable({
          x: side * 196,
          y: side ? -340 : -310,
          angle: side * -20,
          width: 160,
          height: 220,
        }),
        node(`mat0${index + 1}`, {}, sprite('frame', part('slot'), { scale: 0.67 })),
      ),
    ),
  ),
  label('mat_note', { text: 'wish_slots_note', size: 26, look: 'pale', y: -466 }),
  node(
    'mat_selected_cardtemps',
    {},
    ...SIDES.map((side, index) =>
      withBacks(twoSided(`card_temp_container0${index + 1}`, { x: side * 186, y: -190 })),
    ),
  ),
  button('go_btn', {
    text: 'wish_merge',
    icon: 'sparkles',
    deliberate: true,
    height: 104,
    y: -562,
  }),
  titleRibbon('ribbon', {
    text: 'wish_title',
    role: 'grape',
    pin: { top: 100, centerX: 0, safeArea: true },
  }),
  sprite('return_btn', 'round/back', pressable({ ...corner(true, 98), width: 88, height: 88 })),
  roundButton('rule', 'open-book', { ...corner(false, 98), size: 88, text: 'wish_rules' }),
  roundButton('record_btn', 'scroll', { ...corner(false, 224), size: 88, text: 'wish_records' }),
  plate('shining', 'plain', { pin: full, color: '#FFF8E8', opacity: 0 }),
  node('Mask', { pin: full, active: false, components: [['TouchBlocker']] }),
);

/**
 * The rays start transparent, while the card is there from the beginning with both sides. The
 * atlas of backs is attached in the exported object, not here.
 */
const rewardView = viewWithoutPanel(
  'card_divination_reward_view',
  true,
  node('light', { y: 60, opacity: 0 }, ...sunburst(0)),
  titleRibbon('ribbon', { key: 'wish_result', role: 'grape', width: 400, y: 460 }),
  twoSided('card', { y: 60, scale: 2 }),
  label('note', { key: 'wish_result_new', size: 32, look: 'grape', y: -290, width: 640 }),
  button('claim_btn', { text: 'wish_take', height: 104, y: -410 }),
  confetti('confetti', 36, { y: 100 }),
);

// ---- the pickers ----

const sheet = (name: string, title: string, height: number, ...children: NodeData[]) =>
  window(
    name,
    { title, titleWidth: 400, role: 'grape', width: 690, height, view: { destroyWhenClose: true } },
    ...children,
  );

/**
 * Both pickers show the same row, so a change to `card_row` affects the wish and the materials
 * alike.
 */
const withRows = (root: NodeData) => withAssets({ card_row: prefab(`${HOME}/card_row`) }, root);

/**
 * The ground is 8 higher than the table and has the same centre, which leaves a border of 4 above
 * and below. The result is two siblings, ground first, and has to be spread into the parent.
 */
const cardList = (height: number, y: number) => [
  plate('list_ground', 'window/well', { width: 656, height: height + 8, y, color: '#FBF0E6' }),
  cardTable('list', { width: 660, height, y }),
];

/**
 * Lies over the middle of a list instead of replacing it, so it has to be hidden while the list
 * has entries. Its name is `no_card` in the records as well.
 */
const emptyNote = (picture: string, text: string, y: number) =>
  node(
    'no_card',
    { y },
    icon('picture', picture, 150, { y: 60 }),
    sentence('words', { text, size: 28, look: 'soft', lines: 2, y: -70, width: 560 }),
  );

/**
 * Columns 0 to 3 are at x -240, -80, 80 and 240, so cells 150 wide end at 315, within the row's
 * half width of 325. The tilted background lies below the face and shows at its edges like a
 * second card. `spare` and `mark` come after the face and therefore stay readable on top of it.
 * Each cell carries `cardContent` itself, so it doesn't depend on the row for it.
 */
const pickCell = (column: number) =>
  withAssets(
    cardContent,
    node(
      `cell_${column}`,
      pressable({ x: (column - 1.5) * 160, width: 150, height: 218 }),
      node('frame', {}, sprite('light', part('chosen'), { scale: 0.72 })),
      sprite('inclined_bg', cardFrame('card_bg_0'), {
        x: 5,
        y: 3,
        angle: -7,
        scale: 0.71,
        color: '#E3CDE0',
      }),
      cardFace('face', { scale: 0.72 }),
      plate(
        'spare',
        'pill/sky',
        { width: 56, height: 30, x: 42, y: -26 },
        label('spare_count', { size: 22, look: 'sky', y: 1, width: 48 }),
      ),
      plate(
        'mark',
        'pill/jade',
        { width: 66, height: 30, y: 26, scale: 1.5 },
        label('mark_label', { size: 22, look: 'jade', y: 1 }),
      ),
    ),
  );

/**
 * The heading is centred at 112, close to the row's upper edge at 116. With its scale of 1.3 it
 * reaches about 19 above the row, into the space of the row before it.
 */
const cardRow = node(
  'card_row',
  { width: 650, height: 232 },
  plate(
    'heading',
    'pill/white',
    { width: 240, height: 36, y: 112, scale: 1.3 },
    label('group_name', { key: 'tab_card', size: 23, width: 210 }),
  ),
  node('cells', {}, ...[0, 1, 2, 3].map(pickCell)),
);

/**
 * The list spans y 401 to -409, between the tabs at 450 and the button at -474. A taller list
 * needs all three adjusted.
 */
const wishPicker = sheet(
  'card_select_view',
  'wish_pick_wish',
  1120,
  tabs(
    'selectRoot',
    { width: 620, y: 450 },
    { name: 'matchSelectNode', text: 'wish_season_cards' },
    { name: 'mainSelectNode', text: 'album_main' },
  ),
  ...cardList(810, -4),
  emptyNote('sports-medal', 'wish_none_missing', 0),
  button('confirmBtn', { text: 'wish_confirm_wish', y: -474 }),
);

/**
 * Here the names start at 0: sides -1, 0 and 1 give `slot_0`, `slot_1` and `slot_2`, unlike the
 * table's `btnBG01` to `btnBG03`. The plus and the `held` group share the slot; the face and its
 * cancel button are in one node, so both can be hidden at once.
 */
const matSlot = (side: number) =>
  sunkenPanel(
    `slot_${side + 1}`,
    pressable({ x: side * 160, width: 136, height: 190 }),
    sprite('null_tag', 'round/plus', { opacity: 150 }),
    node(
      'held',
      {},
      cardFace('face', { scale: 0.64 }),
      sprite('cancel_btn', 'round/close', { x: 56, y: 80, width: 46, height: 46 }),
    ),
  );

/**
 * The slots and the sorting tabs take the upper part, so the list is only 596 high but ends at
 * -412, about where the one in the wish picker does. The word for a sorting order makes both the
 * tab's name and its text key, so a new order also needs a text `wish_sort_` with that word.
 */
const materialPicker = sheet(
  'mat_select_view',
  'wish_pick_materials',
  1120,
  node('matRoot', { y: 384 }, ...SIDES.map(matSlot)),
  label('num', { size: 34, look: 'soft', x: 278, y: 312 }),
  tabs(
    'sort_tabs',
    { width: 640, gap: 6, y: 236 },
    ...['default', 'count', 'level', 'main', 'season'].map((order) => ({
      name: `sort_${order}`,
      text: `wish_sort_${order}`,
    })),
  ),
  ...cardList(596, -114),
  emptyNote('flower-playing-cards', 'wish_none_spare', -100),
  button('confirm_btn', { text: 'wish_confirm_materials', y: -474 }),
);

// ---- rules and records ----

const step = (index: number, picture: string, topic: string) => {
  // Shared by the heading and the sentence, so that both start at the same left edge beside the
  // icon.
  const words = { align: 'left', x: 60, width: 470 } as const;
  // The topic `luck` gets no text key, so its sentence is empty in the prefab. It can still be
  // found and filled by its name, `luck_rule`.
  const note = topic === 'luck' ? undefined : `wish_rule_${topic}_note`;
  // Steps 0, 1 and 2 are at y 344, 206 and 68; cards 128 high leave a gap of 10. All of them are
  // named `step`, so only their sentences have distinct names.
  return card(
    'step',
    { y: 344 - index * 138, width: 626, height: 128 },
    icon('icon', picture, 88, { x: -244, y: 4 }),
    label('heading', { ...words, text: `wish_rule_${topic}`, size: 31, y: 34 }),
    sentence(`${topic}_rule`, { ...words, text: note, look: 'soft', lines: 2, y: -17, height: 66 }),
  );
};

/**
 * Shows the level as a number of moons, which overlap by 8 so that five still fit. `share` has no
 * text here and is reached through its parent, for example `level_3`.
 */
const oddsOf = (level: number) =>
  sunkenPanel(
    `level_${level}`,
    { width: 118, height: 116 },
    row(
      'moons',
      { y: 26, gap: -8 },
      ...Array.from({ length: level }, () => sprite('moon', cardFrame('moon_real'))),
    ),
    label('share', { size: 33, y: -20, width: 104 }),
  );

/**
 * Five panels of 118 with four gaps of 9 are 626 wide, exactly like the cards of the steps above.
 * A sixth level wouldn't fit at this size.
 */
const ruleView = sheet(
  'card_divination_rule_view',
  'wish_rule_title',
  980,
  step(0, 'crystal-ball', 'wish'),
  step(1, 'flower-playing-cards', 'merge'),
  step(2, 'four-leaf-clover', 'luck'),
  label('odds_title', { text: 'wish_odds', size: 31, y: -36 }),
  row('odds', { y: -124, gap: 9 }, ...[1, 2, 3, 4, 5].map(oddsOf)),
  sentence('odds_note', { text: 'wish_odds_note', look: 'soft', lines: 3, y: -252, width: 620 }),
  button('ok_btn', { text: 'wish_understood', y: -392 }),
);

/**
 * The materials are at x -238, -116 and 6, then come the arrow at 104 and the larger result at
 * 218. All three materials have the same name, so they can be told apart only by their order among
 * the children.
 */
const recordItem = card(
  'record_item',
  { width: 630, height: 244 },
  label('time', { size: 25, look: 'soft', align: 'left', anchorX: 0, x: -292, y: 92, width: 300 }),
  node(
    'cards',
    {},
    ...SIDES.map((side) => cardFace('material', { x: side * 122 - 116, y: -14, scale: 0.56 })),
    cardFace('result', { x: 218, y: 3, scale: 0.72 }),
  ),
  icon('arrow', 'sparkles', 60, { x: 104, y: -10 }),
  textPill('came_true', { role: 'rose', text: 'wish_came_true', width: 124, x: 72, y: 92 }),
);

/**
 * The list ends at y -424, which leaves the strip above the lower edge for the note at -460. The
 * entries come from `record_item`, attached in the exported object.
 */
const recordView = sheet(
  'merge_record_view',
  'wish_record_title',
  1040,
  cardTable('list', { width: 640, height: 880, y: 16 }),
  emptyNote('crystal-ball', 'wish_no_records', 0),
  sentence('note', { text: 'wish_record_note', size: 24, look: 'soft', y: -460 }),
);

/**
 * The keys are paths within this folder. Those of the atlases, the pictures, `card_row` and
 * `record_item` are repeated in references above, so a renamed key breaks them without a type
 * error.
 */
export const divination = {
  'parts.atlas': fortuneParts,
  'card_back.atlas': cardBacks,
  'tent.picture': tent,
  'table.picture': table,
  'drape.picture': curtainHalf,
  'card_row.prefab': cardRow,
  'curtain/prefab/card_animation_view.prefab': curtainView,
  'main/prefab/card_divination_view.prefab': tableView,
  'reward/prefab/card_divination_reward_view.prefab': withBacks(rewardView),
  'cardselect/prefab/card_select_view.prefab': withRows(wishPicker),
  'matselect/prefab/mat_select_view.prefab': withRows(materialPicker),
  'rule/prefab/card_divination_rule_view.prefab': ruleView,
  'record/prefab/record_item.prefab': recordItem,
  'record/prefab/merge_record_view.prefab': withAssets(
    { record_item: prefab(`${HOME}/record/prefab/record_item`) },
    recordView,
  ),
};
