/*
 * Supplies the assets of the Halloween event in three groups: the entrance, the piñata screen and
 * the posters. The same set of piñata drawings is rendered small for the entrance and at full size
 * for the screen, under the same names in both atlases. The screen's prefab comes ready from the
 * kit, while its night picture is composed here. The posters share one look, whose scene is drawn
 * separately, as it is much lower than the night picture.
 */
import { eventScene } from '../../../art/event-scene';
import {
  bunting,
  crack,
  halloweenSky,
  harvestMoon,
  housesBehindMeadow,
  jackOLantern,
  mallet,
  pinataPicture,
  pinatas,
  sweetHeap,
} from '../../../art/halloween';
import { at, clipped, line } from '../../../art/svg';
import {
  type EventLook,
  entranceCard,
  eventAnnouncementWindow,
  eventPacksWindow,
  FOOT_WIDTH,
  icon,
  node,
  pressable,
  ruleWindow,
  sceneProp,
  sprite,
  textPill,
} from '../../../kit';
import { HALLOWEEN, pinataScreen } from '../../../kit/halloween';
import { medalOfAnyPlace } from '../../../kit/match';

/**
 * Shared by the five windows in "posters". `scene` has to agree with the key
 * `posters/scene.picture`.
 */
const look: EventLook = {
  role: 'grape',
  scene: `${HALLOWEEN}/posters/scene`,
  cast: [
    sceneProp('ghost', 130, -196, -6, 8),
    sceneProp('bat', 76, 196, 62, -12),
    sceneProp('candy', 56, 150, -30),
  ],
};

/**
 * Keeps the names of `pinatas` as the names in the atlas. The entrance relies on this: it makes
 * one hidden sprite for each name and takes its picture from `entrance/skins#<name>`. In
 * `pinata/parts.atlas`, the entries `crack`, `mallet` and `heap` follow these, so a piñata with
 * one of those names would be replaced there.
 */
const skins = (scale: number) =>
  Object.fromEntries(
    Object.entries(pinatas).map(([name, svg]) => [name, pinataPicture(svg, scale)]),
  );

/**
 * Size of the night picture, and the height at which its meadow begins, counted from the top: 860
 * - 640 leaves 220 for the meadow. The outline, sky, bunting and houses follow these values. The
 * moon and the lanterns have fixed places, such as x 333 for half of 666, so they have to be moved
 * by hand if the size changes. The poster's scene uses numbers of its own.
 */
const [width, height, ground] = [666, 860, 640];

/**
 * The files in "entrance" stay loaded while the live event is open. All others are loaded only
 * while their window is open.
 */
export const halloween = {
  'entrance/skins.atlas': skins(0.36),
  'entrance/prefab/halloween_entrance.prefab': entranceCard(
    'halloween_entrance',
    {
      role: 'grape',
      token: 'hammer',
      figure: [
        node(
          'pinata',
          { y: 76 },
          ...Object.keys(pinatas).map((name) =>
            sprite(name, `${HALLOWEEN}/entrance/skins#${name}`, { y: -48, active: false }),
          ),
        ),
      ],
      foot: [
        textPill('isMatching', {
          width: FOOT_WIDTH,
          role: 'grape',
          text: 'halloween_matching',
          active: false,
        }),
        textPill('startMatchingButton', {
          ...pressable({ width: FOOT_WIDTH }),
          role: 'jade',
          text: 'halloween_join',
        }),
      ],
    },
    medalOfAnyPlace('rankBg', 66, { x: 56, y: 12 }),
    icon('max', 'collision', 76, { x: -62, y: 10, active: false }),
    icon('hammer', 'hammer', 52, { x: -62, y: 10 }),
  ),

  'pinata/parts.atlas': { ...skins(1), crack, mallet, heap: sweetHeap },
  'pinata/night.picture': {
    width,
    height,
    svg: clipped(
      `M0 40Q0 0 40 0H${width - 40}Q${width} 0 ${width} 40V${height - 20}q0 20-20 20H20Q0 ${height} 0 ${height - 20}Z`,
      halloweenSky(width, height, ground),
      harvestMoon(333, 350, 200),
      bunting(width, 130, 26),
      housesBehindMeadow(width, ground, height),
      jackOLantern(52, 610, 92, -8),
      jackOLantern(618, 616, 76, 10),
    ),
  },
  'pinata/halloween_activity_view.prefab': pinataScreen,

  'posters/scene.picture': eventScene(
    halloweenSky(666, 340, 280),
    harvestMoon(333, 170, 118),
    housesBehindMeadow(666, 284, 340),
    line('M333 0V100', '#F6D9B0', 5),
    at(337, 172, pinatas.Pumpkin, -6, 0.66),
    jackOLantern(566, 240, 96, 8),
  ),
  'posters/halloween_start_view.prefab': eventAnnouncementWindow('halloween_start_view', look, {
    title: 'halloween_title',
    message: 'halloween_start',
    note: 'halloween_start_note',
  }),
  'posters/halloween_end_view.prefab': eventAnnouncementWindow('halloween_end_view', look, {
    title: 'halloween_end_title',
    button: 'halloween_end_ok',
  }),
  'posters/halloween_reward_view.prefab': eventAnnouncementWindow('halloween_reward_view', look, {
    title: 'halloween_reward_title',
    button: 'halloween_reward_ok',
    hasRewards: true,
  }),
  'posters/halloween_rule_view.prefab': ruleWindow('halloween_rule_view', look, {
    title: 'halloween_title',
    button: 'pass_understood',
    steps: [
      ['hammer', 'halloween_rule_1', 'halloween_rule_note_1'],
      ['piata', 'halloween_rule_2', 'halloween_rule_note_2'],
      ['1st-place-medal', 'halloween_rule_3', 'halloween_rule_note_3'],
      ['crown', 'halloween_rule_4', 'halloween_rule_note_4'],
    ],
  }),
  'posters/halloween_giftpack_view.prefab': eventPacksWindow('halloween_giftpack_view', look, {
    title: 'halloween_pack',
  }),
};
