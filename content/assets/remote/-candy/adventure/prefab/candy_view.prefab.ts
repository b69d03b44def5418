/*
 * Builds the map window of the candy race: a tall scrolling map with a road of eight stops, a
 * fixed head with four rank cards, a fixed foot with the main button, and a curtain over
 * everything. Nearly all positions on the map come from a room number through side() and stop(),
 * so road, stops, houses and decorations stay aligned when ROAD changes. Several parts that share
 * a place stand for different states of the race, and only one of them can be shown at a time
 * without overlap.
 */
import { ViewAnimation } from '../../../../../../src/core/framework-enum';
import { ICING_GROUND, ICING_HEM, ROAD } from '../../../../../art/candy';
import { roles } from '../../../../../art/palette';
import {
  animatedNpc,
  button,
  card,
  closeButton,
  countdown,
  full,
  icon,
  label,
  matchSearch,
  medalOfAnyPlace,
  node,
  plate,
  pressable,
  racerFace,
  roundButton,
  sceneProp,
  smallButton,
  sprite,
  textPill,
  titleRibbon,
} from '../../../../../kit';
import { candyMapFrame, candyPrize, prizeParts } from '../../../../../kit/candy';

/**
 * Each number needs a "house_" picture in the atlas and a "candy_room_" text.
 */
const HOUSES = [1, 2, 3, 4, 5, 6];
/**
 * The castle's number. It follows the last house directly, because STOPS, the road and the map's
 * height count on rooms without gaps.
 */
const FINISH = 7;
/**
 * 0 is the start, which has a stop but no building.
 */
const STOPS = [0, ...HOUSES, FINISH];
/** Space below the start and above the finish, for the parts of the window that cover the map. */
const [FOOT, HEAD] = [470, 740];
/**
 * The seven stretches of road between start and finish, plus 1210 for the foot and the head.
 */
const HEIGHT = FOOT + FINISH * ROAD.rise + HEAD;

/**
 * -1 if the stop is on the left, 1 if it is on the right. The house is inside the road's bend, and
 * its sign on the other side of the road.
 */
const side = (room: number) => (room % 2 ? -1 : 1);
/**
 * Measured from the start, which is at y 0. Stop 0 is on the right, stop 1 on the left and one
 * rise higher, and so on in turn.
 */
const stop = (room: number) => ({ x: side(room) * ROAD.swing, y: room * ROAD.rise });

/**
 * The order matters: scenery takes two sweets that are three places apart, so the two at one room
 * always differ.
 */
const sweets = ['lollipop', 'doughnut', 'soft-ice-cream', 'candy', 'shortcake', 'dango', 'custard'];

/** Decorations next to the road. Those farthest from the road are only visible on tablets. */
const scenery = [-1, ...STOPS, 8].flatMap((room, index) => {
  // The extra rooms -1 and 8 continue the scenery below the start and above the finish. A
  // remainder of -1 also counts as odd, so side() still alternates there.
  const { x, y } = stop(room);
  // Wraps around the seven sweets: at index 5, turn 3 gives 8 % 7 = 1, the doughnut. The index is
  // always in range, so the empty string is never used.
  const sweet = (turn: number) => sweets[(index + turn) % sweets.length] ?? '';
  // The minus signs put the patch and both sweets on the other side from the stop, except for the
  // first sweet, which is beyond the stop itself.
  return [
    sprite('patch', candyMapFrame(room % 2 ? 'mint' : 'cream'), {
      x: -x * 1.2,
      y: y - 30,
      flipX: x > 0,
    }),
    sceneProp(sweet(0), 76, x * 1.48, y + 160, side(room) * 10),
    icon('sweet', sweet(3), 96, { x: -x * 2.1, y: y + 90 }),
  ];
});

/**
 * One piece for each stretch, centred halfway between two stops: piece 1 is at half a rise. It is
 * mirrored for odd rooms, where the road runs from right to left.
 */
const road = STOPS.slice(1).map((room) =>
  sprite('road', candyMapFrame('road'), { y: (room - 0.5) * ROAD.rise, flipX: side(room) < 0 }),
);

/**
 * The node is also the tap area, wide enough for house and sign. For room 1, side is -1, so the
 * area is centred at x 140 and reaches from -60 to 340, with the house at 64 and the sign at 264.
 */
const building = (room: number) =>
  node(
    `building_${room}`,
    pressable({ x: -side(room) * 140, y: stop(room).y + 14, width: 400, height: 230 }),
    sprite('house', candyMapFrame(`house_${room}`), { x: side(room) * 76, y: -112, anchorY: 0 }),
    textPill('name', {
      text: `candy_room_${room}`,
      role: 'rose',
      width: 132,
      x: side(room) * 76,
      y: -108,
    }),
    node(
      'sign',
      { x: -side(room) * 124, y: 0, active: false },
      sprite('shade', 'shade', { y: -76 }),
      plate('post', 'card/honey', { y: -44, width: 20, height: 70 }),
      sprite('rim', 'round/honey', { y: 14, width: 124, height: 124 }),
      sprite('plate', 'disc', { y: 18, width: 96, height: 96, color: '#FFF8E8' }),
      candyPrize('prize', 72, { y: 20 }),
      node(
        'holder',
        { x: -36, y: 72 },
        icon('flag', 'triangular-flag', 54, { x: 50, y: 16 }),
        racerFace('face', 52),
      ),
    ),
  );

/**
 * Named like the houses, so that room 7 can be found in the same way, but it has no sign and a
 * larger tap area.
 */
const castle = node(
  `building_${FINISH}`,
  pressable({ x: 130, y: stop(FINISH).y + 120, width: 400, height: 380 }),
  sprite('house', candyMapFrame('castle'), { y: -210, anchorY: 0 }),
  textPill('name', { text: `candy_room_${FINISH}`, role: 'rose', width: 132, y: -196 }),
);

/**
 * The order fixes which colour belongs to "player1" to "player4" and to the rank cards from left
 * to right, so a racer has the same colour in both places.
 */
const racerRoles = ['sky', 'grape', 'rose', 'honey'] as const;

const piece = (role: (typeof racerRoles)[number], index: number) =>
  node(
    `player${index + 1}`,
    { active: false },
    node(
      'figure',
      {},
      sprite('own', 'glow', { y: 20, width: 190, height: 190, color: roles.jade.light }),
      sprite('shade', 'shade', { y: -44 }),
      racerFace('face', 74, { y: 20 }),
      plate('tag', `pill/${role}`, { y: -28, width: 130, height: 30 }),
      label('name', { size: 21, look: 'pale', y: -28, width: 121 }),
    ),
  );

/**
 * The point that is scrolled to the middle of the screen. It is above the player, so that the next
 * room is visible, too.
 */
const focus = node('focus', { y: 230 });

/**
 * The content hangs from its upper edge, so this offset puts the map's y 0 470 above the lower
 * edge, and the finish 740 below the upper one. Later children cover earlier ones: the players
 * come last and stay in front of the houses. The start is the only stop that cannot be tapped.
 */
const map = node(
  'land',
  { y: FOOT - HEIGHT },
  node('scene', {}, ...scenery),
  ...road,
  node(
    'locations',
    {},
    ...STOPS.map((room) =>
      sprite(
        `location_${room}`,
        candyMapFrame('stop'),
        room ? pressable(stop(room)) : stop(room),
        focus,
      ),
    ),
  ),
  icon('finish_flag', 'chequered-flag', 110, { x: -270, y: stop(FINISH).y + 130 }),
  node(
    'start_btn',
    pressable({ x: -70, y: -40, width: 240, height: 220, deliberate: true }),
    animatedNpc('host', 'npc3', { y: -30, scale: 1.05 }),
    plate(
      'counter',
      'window/plain',
      { y: -52, width: 200, height: 84 },
      icon('sweet', 'lollipop', 76, { x: -76, y: 62, angle: 12 }),
      icon('sweet', 'candy', 56, { x: 72, y: 54 }),
      label('start', { text: 'candy_start', size: 38, look: 'rose', y: 6 }),
    ),
  ),
  node('building_layer', {}, ...HOUSES.map(building), castle),
  node('players', {}, ...racerRoles.map(piece)),
);

/**
 * Centres four cards around the middle: x is -267, -89, 89 and 267, which leaves 8 between cards
 * that are 170 wide.
 */
const rankCard = (role: (typeof racerRoles)[number], index: number) =>
  card(
    'racer',
    { x: 178 * (index - 1.5), width: 170, height: 116 },
    card('own', { tint: 'mint', width: 170, height: 116 }),
    racerFace('face', 58, { x: -50, y: 20 }),
    medalOfAnyPlace('medals', 52, { x: 6, y: 22 }),
    icon('flag', 'triangular-flag', 30, { x: 46, y: 18 }),
    label('flags', { size: 25, x: 69, y: 18 }),
    plate('tag', `pill/${role}`, { y: -31, width: 154, height: 30 }),
    label('name', { size: 21, look: 'pale', y: -31, width: 142 }),
  );

/**
 * The distance between two icing parts. Six of them make the plate above them 2292 wide.
 */
const HEM = 382;
/**
 * Positions of the icing's parts, counted from the middle. An unfolded phone in landscape format
 * shows six of them.
 */
const hems = [-2.5, -1.5, -0.5, 0.5, 1.5, 2.5];

/**
 * The plate reaches from y -192 up to 408, so it still covers the map above the head's pinned
 * position, and the hems hang at its lower edge. The motto and the rank cards share y -146 and
 * would overlap if both were visible.
 */
const head = node(
  'head',
  { pin: { top: 110, centerX: 0, safeArea: true } },
  ...hems.map((step) => sprite('hem', candyMapFrame('hem'), { x: HEM * step, y: -204 })),
  plate('icing', 'plain', {
    y: 108,
    width: HEM * hems.length,
    height: 600,
    color: ICING_HEM,
    components: [['TouchBlocker']],
  }),
  titleRibbon('ribbon', { text: 'candy_title', width: 320, y: 10 }),
  countdown('time', { y: -58, scale: 0.8 }),
  label('motto', { text: 'candy_motto', size: 33, look: 'soft', y: -146, width: 640 }),
  node('rank_panel', { y: -146 }, ...racerRoles.map(rankCard)),
  smallButton('rule_btn', 'help', { x: -310, y: 6 }),
  closeButton({ x: 310, y: 6 }, 'close_button'),
);

/**
 * Shared by the go button, its muted cover and the search button, so that they match. The height
 * is also part of the frame names "button/jade-104" and "button/mute-104".
 */
const go = { width: 320, height: 104 } as const;

/**
 * The matching, waiting, searching and end parts all use the place around x 36. None of them is
 * inactive here, so whatever shows the window has to choose one. The same holds for "step" and
 * "claim" inside the go button.
 */
const foot = plate(
  'foot',
  'window/plain',
  {
    width: 710,
    height: 156,
    pin: { bottom: 32, centerX: 0, safeArea: true },
    components: [['TouchBlocker']],
  },
  plate(
    'store',
    'pill/dark',
    pressable({ x: -238, y: 6, width: 170, height: 52 }),
    icon('icon', 'candy', 68, { x: -74 }),
    label('candy_num', { size: 31, look: 'pale', x: 18, width: 116 }),
  ),
  node(
    'matching_layer',
    { x: 36, y: 6 },
    node(
      'go_pulse',
      {},
      plate(
        'go_btn',
        'button/jade-104',
        pressable(go),
        plate('btn_off', 'button/mute-104', go),
        node(
          'step',
          {},
          label('label', { text: 'candy_forward', size: 42, look: 'number', x: -70, y: 5 }),
          icon('icon', 'candy', 56, { x: 24, y: 6 }),
          label('btn_candy_num', { size: 42, look: 'number', x: 88, y: 5 }),
        ),
        label('claim', { text: 'candy_claim', size: 42, look: 'number', y: 5 }),
      ),
    ),
  ),
  node('waitting_layer', { x: 36, y: 6 }, button('search_btn', { ...go, text: 'candy_search' })),
  node(
    'searching_layer',
    {},
    label('note', { text: 'candy_search_note', look: 'soft', x: 36, y: 6, width: 330 }),
    matchSearch('searching', 4, { y: 620 }),
  ),
  label('end_layer', { text: 'UI_national_end', size: 33, x: 36, y: 6, width: 330 }),
  roundButton('collect_btn', 'basket', { text: 'candy_collect', size: 92, x: 280, y: 16 }),
);

/** One half of the curtain. The right half is the mirrored left half. */
const curtain = (scaleX: number) =>
  node(
    'cloud',
    { scaleX },
    sprite('floss', candyMapFrame('candyfloss'), { x: -260, width: 1000, height: 2200 }),
  );

/**
 * The curtain is the last child, so it covers the head and foot, too. Each half is 1000 wide and
 * shifted by 260, so together they span -760 to 760 and overlap by 480 in the middle.
 */
export const candyView = node(
  'candy_view',
  {
    pin: full,
    components: [
      [
        'ViewOptions',
        { viewAnimation: ViewAnimation.Default, maskOpacity: 0, destroyWhenClose: true },
      ],
      ['TouchBlocker'],
    ],
  },
  plate(
    'all',
    'plain',
    { pin: full, color: ICING_GROUND },
    node(
      'scroll',
      { pin: full, components: [['ScrollView', {}]] },
      node('view', { pin: full }, node('content', { anchorY: 1, width: 750, height: HEIGHT }, map)),
    ),
    head,
    foot,
    node(
      'exchange_reward',
      { active: false },
      sprite('guang', 'rays', { width: 250, height: 250, color: '#FFF3A0' }),
      ...prizeParts(100),
    ),
  ),
  node('yun_kaichang', { active: false }, curtain(1), curtain(-1)),
);
