/*
 * Builds the card album: a full-screen view with a record player as its header, and the table row
 * with three group tiles that the view's list shows. The view takes the row along as the asset
 * `card_group_cell`, and the history window reuses the same row. Pictures are referred to by paths
 * under `ALBUM`, whose last parts have to match the keys of the exported object. Most states of a
 * tile are present at once and share places, so the layout relies on other code to choose among
 * them.
 */
import { RedDotType } from '../../../../src/ui/red-dot-type';
import { albumWall, toneArm, vinylDisc } from '../../../art/cards/album';
import { unlockBurst } from '../../../art/cards/unlock-burst';
import { colors } from '../../../art/palette';
import {
  badge,
  button,
  card,
  full,
  icon,
  label,
  mirrorWings,
  node,
  plate,
  prefab,
  pressable,
  progressBar,
  smallButton,
  sprite,
  tabPage,
  tabs,
  textPill,
  withAssets,
} from '../../../kit';
import { ALBUM, cardTable } from '../../../kit/album';
import { emptySprite, newTag } from '../../../kit/card';

/** Height of the album's header, from the top of the safe area. */
const HEADER = 468;
/**
 * Top of the page with the cards. It is below a column of four entrance buttons, and the tabs are
 * on its upper edge.
 */
const SHEET = HEADER + 64;
/**
 * Centres a node horizontally at a distance below the top of the safe area. The header uses 468 -
 * 368 = 100, so with its height of 368 it ends exactly at `HEADER`.
 */
const top = (distance: number) => ({ pin: { top: distance, centerX: 0, safeArea: true } });

/**
 * The label and the vinyl are in the inner node `turning`, so the disc can rotate without changing
 * the position and scale of the outer node. The label comes first and so lies below the vinyl.
 */
const disc = (name: string, x: number, scale: number) =>
  node(
    name,
    { x, y: 44, scale },
    node(
      'turning',
      {},
      emptySprite('label', { width: 150, height: 165 }),
      sprite('vinyl', `${ALBUM}/album#record`),
    ),
  );

/**
 * The dots are siblings of the tabs, not children, so their x values follow from the tabs' width.
 * With 500 for two tabs, -18 and 238 are near the right ends of the two halves; a new width needs
 * new values.
 */
const dot = (name: string, x: number, type: RedDotType) =>
  node(name, { x, y: 30 }, badge('dot', { components: [['RedDot', { types: [type] }]] }));

/**
 * An empty anchor of no size, pinned 62 from one side. Whatever is put into it shrinks to 0.8.
 */
const column = (name: string, side: 'left' | 'right') =>
  node(name, { width: 0, height: 0, scale: 0.8, pin: { top: 108, [side]: 62, safeArea: true } });

/**
 * The vertical layout hangs on `HEADER`: the tabs begin at 490 and end at 568, across the sheet's
 * upper edge at 532, and the table begins at 580. The sheet reaches 20 past both sides and 60 past
 * the bottom, which keeps those edges of its frame out of sight. The two record buttons are
 * separate nodes over the discs, with the same x and y, so a disc that moves needs its button
 * moved too.
 */
const cardView = node(
  'card_view',
  {
    pin: full,
    components: [['TouchBlocker'], ['ViewOptions', tabPage]],
  },
  sprite('night', 'plain', { color: colors.night, pin: full }),
  node(
    'header',
    { width: 750, height: 368, ...top(HEADER - 368) },
    ...mirrorWings(`${ALBUM}/wall`, albumWall.width, { y: -270, anchorY: 0 }),
    sprite('wall', `${ALBUM}/wall`, { y: -270, anchorY: 0 }),
    sprite('light', 'glow', {
      x: 30,
      y: 44,
      width: 520,
      height: 520,
      color: '#FFE9B8',
      opacity: 170,
    }),
    node('records', {}, disc('record_main', -160, 0.5), disc('record_match', 30, 0.94)),
    sprite('pointer', `${ALBUM}/album#tone_arm`, { x: 164, y: 132 }),
    node('left_record_btn', pressable({ x: -164, y: 44, width: 130, height: 130 })),
    node('center_record_btn', pressable({ x: 30, y: 44, width: 240, height: 240 })),
    smallButton('introduce_btn', 'help', { x: 200, y: -44, scale: 0.8 }),
    plate(
      'time_container',
      'pill/dark',
      { x: 30, y: -70, width: 200, height: 52, scale: 0.86 },
      icon('clock', 'alarm-clock', 46, { x: -84 }),
      label('countdown_label', { size: 28, look: 'number', x: 14, width: 150 }),
    ),
    label('match_over_prompt', {
      text: 'album_between_seasons',
      size: 27,
      look: 'grape',
      y: -130,
      width: 480,
    }),
    node(
      'progress_container',
      pressable({ y: -134, width: 440, height: 72 }),
      progressBar('progress_bar', { role: 'honey', width: 350, labelName: 'progress_label' }),
      icon('crown', 'crown', 60, { x: -190, y: 4 }),
      emptySprite('reward_icon', { x: 190, y: 2, width: 64, height: 64 }),
      label('reward_num', { size: 22, look: 'number', x: 206, y: -22 }),
    ),
  ),
  plate('sheet', 'window/page', {
    pin: { top: SHEET, right: -20, bottom: -60, left: -20, safeArea: true },
  }),
  cardTable('group_table_view', {
    width: 720,
    height: 620,
    pin: { top: HEADER + 112, bottom: 146, centerX: 0, safeArea: true },
  }),
  node(
    'selector',
    { width: 500, height: 78, ...top(HEADER + 22) },
    tabs(
      'select_group',
      { width: 500 },
      { name: 'match_select', key: 'tab_card' },
      { name: 'main_select', text: 'album_main' },
    ),
    dot('match_reddot', -18, RedDotType.CardMatchReward),
    dot('main_reddot', 238, RedDotType.CardMainReward),
  ),
  column('left_buttons', 'left'),
  column('right_buttons', 'right'),
);

/**
 * Returns two siblings to be spread into a parent. The label has the plain name and the icon gets
 * the suffix `_icon`, so a search for `name` finds the number.
 */
const energy = (name: string, x: number, y: number) => [
  icon(`${name}_icon`, 'high-voltage', 34, { x, y }),
  label(name, { size: 24, look: 'soft', x: x + 30, y }),
];

/**
 * Columns 0, 1 and 2 are at x -236, 0 and 236, which leaves 14 between cards 222 wide. `progress`,
 * `done` and `area_text` all sit at y -117, so only one of them can be shown legibly at a time.
 * The placeholder has the cover's size and place and stays visible until the cover has a picture.
 * The lock and the reward button are outside the card, so they don't follow it when it is scaled
 * or hidden.
 */
const groupTile = (column: number) =>
  node(
    `group_${column}`,
    { x: (column - 1) * 236, y: 0 },
    sprite('card_light', 'glow', { width: 340, height: 420, color: '#FFC83D' }),
    card(
      'click_btn',
      pressable({ width: 222, height: 296 }),
      plate('placeholder', 'slot/sand', { width: 192, height: 196, y: 37 }),
      emptySprite('cover', { width: 192, height: 196, y: 37 }),
      label('group_name', { key: 'tab_card', size: 29, y: -82, width: 196 }),
      node(
        'progress',
        { y: -117 },
        progressBar('progress_bar', { width: 140, x: -38, scale: 0.84, labelName: 'card_count' }),
        ...energy('progress_reward_count', 44, 0),
      ),
      textPill('done', { role: 'jade', text: 'album_done', width: 130, y: -117 }),
      icon('medal', 'sports-medal', 72, { x: 76, y: -34 }),
      label('area_text', { size: 22, look: 'soft', y: -117, width: 196 }),
      icon('tag_match', 'cherry-blossom', 44, { x: -84, y: 122 }),
      node('tag_activity', { x: -82, y: 120 }, icon('activity_tag_11', 'cooking', 56)),
      newTag('new_tag', { x: 78, y: 126 }),
    ),
    node('unclok_sp', {
      y: 40,
      active: false,
      components: [['Skeleton', { data: { $asset: `${ALBUM}/unlock_burst`, type: 'skeleton' } }]],
    }),
    icon('lock', 'locked', 84, { y: 40 }),
    button('reward_btn', {
      height: 62,
      width: 176,
      icon: 'high-voltage',
      string: '0',
      labelName: 'btn_reward_count',
      y: -128,
    }),
  );

/**
 * `record` and `tone_arm` are the frame names behind `album#record` and `album#tone_arm`. The view
 * loads the row by its path, so the key `card_group_cell.prefab` can't change alone.
 */
export const album = {
  'wall.picture': albumWall,
  'unlock_burst.skeleton': unlockBurst,
  'album.atlas': { record: vinylDisc, tone_arm: toneArm },
  'card_view.prefab': withAssets({ card_group_cell: prefab(`${ALBUM}/card_group_cell`) }, cardView),
  'card_group_cell.prefab': node(
    'card_group_cell',
    { width: 720, height: 320 },
    ...[0, 1, 2].map(groupTile),
  ),
};
