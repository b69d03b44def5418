/*
 * Defines the firefly event's assets as one map from file path to content. A key is relative to
 * this folder and ends in the kind of asset, while prefabs refer to the same asset by its full
 * path without that ending. Renaming a key therefore means changing each path that points to it.
 * The windows share one look, and the entrance card holds the nodes for waiting, searching and the
 * match at the same time, with only the first of them active at the start.
 */
import { eventScene } from '../../art/event-scene';
import {
  bottleItem,
  circlingLights,
  fireflyBody,
  fireflyPicture,
  jarFilling,
  jarGlass,
  jarSparks,
  nightForest,
} from '../../art/fireflies';
import { roles } from '../../art/palette';
import { at, clipped } from '../../art/svg';
import {
  card,
  type EventLook,
  eventAnnouncementWindow,
  eventPacksWindow,
  icon,
  label,
  node,
  plate,
  pressable,
  progressBar,
  ruleWindow,
  sceneProp,
  sprite,
} from '../../kit';
import { entranceDot, entranceSize, timePlate } from '../../kit/entrance-card';
import { bannerView, briefBannerBelowBoard } from '../../kit/event-board';
import { fireflyMatchView } from '../../kit/firefly-match';

const role = 'jade';
/**
 * Gives the path of a frame in the board atlas. The name must be a key of "board/pieces.atlas",
 * such as "firefly" or "lights".
 */
const piece = (name: string): string => `remote/-firefly/board/pieces#${name}`;
const firefly = piece('firefly');

/**
 * Shared by the rule, announcement and pack windows, so a change here shows in all of them. The
 * three fireflies differ in size, which gives the scene some depth.
 */
const look: EventLook = {
  role,
  scene: 'remote/-firefly/window/scene',
  cast: [
    sceneProp(firefly, 230, -110, -6, -8),
    sceneProp(firefly, 84, 226, -20, 16),
    sceneProp(firefly, 62, -264, 56, -18),
  ],
};

/**
 * The size is divided by 80 to get the scale, so 150 becomes 1.875 for the scene and 96 becomes
 * 1.2 for the bottle picture.
 */
const jar = (size: number, isFull: boolean): string =>
  at(0, 0, bottleItem(0.92, roles.rose.base, isFull), 0, size / 80);

/**
 * The common height for the lower part of the entrance card. The join button, the search text and
 * the match bar replace one another there, so they should move together.
 */
const FOOT = -36;

/**
 * The honey bar is anchored at its left end, x -60, so a change of width moves only its right edge
 * over the grape bar below. At half progress that edge is at -60 + 60 = 0, which is where the
 * spark starts. The "+1" starts with opacity 0, so it takes up its place without being seen.
 */
const tugOfWar = node(
  'matchContainer',
  { y: FOOT, active: false },
  node(
    'rope',
    { scale: 0.82 },
    plate(
      'selfTeamProgressBar',
      'bar/track',
      { width: 120, height: 30, components: [['ProgressBar', { progress: 0.5 }]] },
      plate('rest', 'bar/grape', { width: 120, height: 30 }),
      plate('bar', 'bar/honey', { x: -60, anchorX: 0, width: 120, height: 30 }),
    ),
    sprite('light', 'effect/spark', { width: 46, height: 46, color: '#FFFDE6' }),
  ),
  label('selfTeamValueLabel', { size: 22, look: 'honey', x: -29, y: 22, width: 48 }),
  label('enemyTeamValueLabel', { size: 22, look: 'grape', x: 29, y: 22, width: 48 }),
  node(
    'selfTeamValueAnimNode',
    { x: -36, y: 44 },
    label('score_add', { string: '+1', size: 31, look: 'honey', opacity: 0 }),
  ),
);

/**
 * Dots are 8 wide and 11 apart, which leaves gaps of 3. The index is also part of the name, from
 * dot0 to dot2.
 */
const dot = (index: number) =>
  sprite(`dot${index}`, 'disc', { x: 11 * index, width: 8, height: 8, color: roles.jade.base });

/**
 * The wait container comes after the card and its button has the card's full size. While it is
 * active, it lies over "click_btn" and gets the taps, so it has to be hidden before the card
 * itself can be pressed.
 */
const entrance = node(
  'firefly_entrance',
  entranceSize,
  card(
    'click_btn',
    pressable(entranceSize),
    sprite('disc', 'disc', { y: 5, width: 72, height: 72, color: '#17657A' }),
    icon('mascot', firefly, 76, { y: 2 }),
    timePlate(role),
    node(
      'searchContainer',
      { y: FOOT - 4, active: false },
      label('searching', { text: 'firefly_card_searching', size: 21, x: -17 }),
      node('dots', { x: 23, y: -4 }, ...[0, 1, 2].map(dot)),
    ),
    tugOfWar,
    entranceDot(),
  ),
  node(
    'waitContainer',
    {},
    // The button is as large as the card, because its visible plate is too small for a thumb.
    node(
      'search_btn',
      pressable(entranceSize),
      plate(
        'plate',
        'button/honey-62',
        { y: FOOT, width: 170, height: 62, scale: 0.62 },
        label('join', { text: 'firefly_card_join', size: 36, look: 'honey', y: 4 }),
      ),
    ),
  ),
);

/**
 * Size of the match background. The picture and its clipping path both use these numbers and must
 * agree.
 */
const [width, height] = [666, 940];
/**
 * Outline that clips the forest to the window. The top corners are rounded by 40 and the bottom
 * ones by 20. With the present size the top edge runs to x 626 and the right edge down to y 920,
 * and Z closes the left side.
 */
const windowWell = `M0 40Q0 0 40 0H${width - 40}Q${width} 0 ${width} 40V${height - 20}q0 20-20 20H20Q0 ${height} 0 ${height - 20}Z`;

/**
 * The files in "board" stay loaded while the live event is open. All others are loaded only while
 * their window is open.
 */
export const fireflyForest = {
  'board/pieces.atlas': { firefly: fireflyPicture(240), lights: circlingLights },
  'board/firefly_animation.prefab': icon('firefly_animation', firefly, 84),
  'board/firefly_icon.prefab': node(
    'firefly_icon',
    {},
    sprite('light', piece('lights')),
    node(
      'progress',
      { y: -36 },
      progressBar('level', { role: 'honey', width: 140, scale: 0.6 }),
      label('count', { size: 21, look: 'number', width: 80 }),
    ),
    plate(
      'time',
      'pill/jade',
      { y: 42, width: 66, height: 30 },
      label('left', { size: 21, look: 'jade', width: 58 }),
    ),
  ),
  'board/firefly_event_anim_view.prefab': bannerView(
    'firefly_event_anim_view',
    briefBannerBelowBoard('swarm', {
      role,
      picture: firefly,
      title: 'firefly_swarm',
      note: 'firefly_swarm_note',
    }),
  ),

  'entrance/firefly_entrance.prefab': entrance,

  'matchview/forest.picture': {
    width,
    height,
    svg: clipped(windowWell, nightForest(width, height, 250)),
  },
  'matchview/parts.atlas': {
    firefly: fireflyPicture(240),
    glass: jarGlass,
    filling: jarFilling,
    sparks: jarSparks,
    wings_honey: fireflyBody(roles.honey.light, roles.honey.base),
    wings_grape: fireflyBody(roles.grape.light, roles.grape.base),
  },
  'matchview/firefly_match_view.prefab': fireflyMatchView,

  'window/scene.picture': eventScene(nightForest(666, 340, 190), at(350, 130, jar(150, true))),
  'window/bottle.picture': { width: 96, height: 96, svg: jar(96, true) },
  'window/firefly_rule_view.prefab': ruleWindow('firefly_rule_view', look, {
    title: 'firefly_title',
    button: 'pass_understood',
    steps: [
      [icon('icon', firefly, 116), 'firefly_rule_1', 'firefly_rule_note_1'],
      [sprite('icon', 'remote/-firefly/window/bottle'), 'firefly_rule_2', 'firefly_rule_note_2'],
      ['sparkles', 'firefly_rule_3', 'firefly_rule_note_3'],
      ['trophy', 'firefly_rule_4', 'firefly_rule_note_4'],
    ],
  }),
  'window/firefly_receive_view.prefab': eventAnnouncementWindow('firefly_receive_view', look, {
    title: 'firefly_receive_title',
    button: 'firefly_take',
    hasRewards: true,
  }),
  'window/firefly_end_view.prefab': eventAnnouncementWindow('firefly_end_view', look, {
    title: 'firefly_end_title',
    button: 'firefly_again',
  }),
  'window/firefly_close_view.prefab': eventAnnouncementWindow('firefly_close_view', look, {
    title: 'firefly_close_title',
    note: 'firefly_close_note',
    button: 'pass_understood',
  }),
  'window/firefly_gift_pack_view.prefab': eventPacksWindow('firefly_gift_pack_view', look, {
    title: 'firefly_pack',
  }),
};
