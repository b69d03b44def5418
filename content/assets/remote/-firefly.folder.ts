import { eventScene } from '../../art/event-scene';
import {
  bottleItem,
  circlingLights,
  fireflyPicture,
  jarFilling,
  jarGlass,
  jarSparks,
  nightForest,
  wingsOf,
} from '../../art/fireflies';
import { roles } from '../../art/palette';
import { at, clipped } from '../../art/svg';
import {
  badge,
  bar,
  button,
  card,
  type EventLook,
  icon,
  label,
  node,
  packWindow,
  plate,
  posterWindow,
  pressable,
  prop,
  ruleWindow,
  sprite,
} from '../../kit';
import { banner, bannerView } from '../../kit/event-board';
import { fireflyMatchView } from '../../kit/firefly-match';

const role = 'jade';
const piece = (name: string): string => `remote/-firefly/board/pieces#${name}`;
const firefly = piece('firefly');

const look: EventLook = {
  role,
  scene: 'remote/-firefly/window/scene',
  cast: [
    prop(firefly, 230, -110, -6, -8),
    prop(firefly, 84, 226, -20, 16),
    prop(firefly, 62, -264, 56, -18),
  ],
};

const jar = (size: number, isFull: boolean): string =>
  at(0, 0, bottleItem(0.92, roles.rose.base, isFull), 0, size / 80);

const cardSize = { width: 150, height: 244 };

const entrance = node(
  'firefly_entrance',
  cardSize,
  card(
    'click_btn',
    pressable(cardSize),
    sprite('disc', 'disc', { y: 24, width: 124, height: 124, color: '#17657A' }),
    icon('mascot', firefly, 124, { y: 20 }),
    plate(
      'time',
      `entrance/plate-${role}`,
      { y: 102, width: 128, height: 32 },
      label('timeLabel', { size: 22, look: 'pale', width: 116 }),
    ),
    node(
      'waitContainer',
      { y: -78 },
      button('search_btn', { text: 'firefly_card_join', height: 62, width: 136 }),
    ),
    node(
      'searchContainer',
      { y: -76, active: false },
      label('searching', { text: 'firefly_card_searching', size: 25, y: 8 }),
      node(
        'dots',
        { y: -20 },
        ...[0, 1, 2].map((index) =>
          sprite(`dot${index}`, 'disc', {
            x: 20 * (index - 1),
            width: 12,
            height: 12,
            color: roles.jade.base,
          }),
        ),
      ),
    ),
    node(
      'matchContainer',
      { y: -88, active: false },
      plate(
        'selfTeamProgressBar',
        'bar/track',
        { width: 124, height: 30, components: [['ProgressBar', { progress: 0.5 }]] },
        plate('rest', 'bar/grape', { width: 124, height: 30 }),
        plate('bar', 'bar/honey', { x: -62, anchorX: 0, width: 124, height: 30 }),
      ),
      sprite('light', 'effect/spark', { width: 46, height: 46, color: '#FFFDE6' }),
      label('selfTeamValueLabel', { size: 27, look: 'honey', x: -35, y: 34, width: 64 }),
      label('enemyTeamValueLabel', { size: 27, look: 'grape', x: 35, y: 34, width: 64 }),
      node(
        'selfTeamValueAnimNode',
        { x: -36, y: 66 },
        label('score_add', { string: '+1', size: 36, look: 'honey', opacity: 0 }),
      ),
    ),
    badge('dot', { x: 64, y: 112 }),
  ),
);

const [width, height] = [666, 940];
const windowWell = `M0 40Q0 0 40 0H${width - 40}Q${width} 0 ${width} 40V${height - 20}q0 20-20 20H20Q0 ${height} 0 ${height - 20}Z`;

/** "board" is held while the event is open; each of the others while its window is. */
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
      bar('level', { role: 'honey', width: 140, scale: 0.6 }),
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
    banner('swarm', { role, picture: firefly, title: 'firefly_swarm', note: 'firefly_swarm_note' }),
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
    wings_honey: wingsOf(roles.honey.light, roles.honey.base),
    wings_grape: wingsOf(roles.grape.light, roles.grape.base),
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
  'window/firefly_receive_view.prefab': posterWindow('firefly_receive_view', look, {
    title: 'firefly_receive_title',
    button: 'firefly_take',
    hasRewards: true,
  }),
  'window/firefly_end_view.prefab': posterWindow('firefly_end_view', look, {
    title: 'firefly_end_title',
    button: 'firefly_again',
  }),
  'window/firefly_gift_pack_view.prefab': packWindow('firefly_gift_pack_view', look, {
    title: 'firefly_pack',
  }),
};
