/*
 * Builds the window of the space race for all its phases at once: invitation, search, race and
 * claiming of gifts. The sky lies at the back, and five lanes made from seats stand over it, each
 * with a trail, a name and a ship. Below are the prizes for three places, the stage gifts and the
 * action buttons. Parts that belong to one phase start inactive, so the code that runs the window
 * has to switch them on and off by name.
 */
import { roles } from '../../../../art/palette';
import { planets } from '../../../../art/space';
import {
  button,
  card,
  confetti,
  countdown,
  goodsRow,
  icon,
  label,
  matchSearch,
  node,
  plate,
  pressable,
  racerFace,
  sceneProp,
  smallButton,
  speechBubble,
  sprite,
  window,
} from '../../../../kit';
import { medalOfAnyPlace } from '../../../../kit/match';

/**
 * The name must exist in the parts atlas: a planet, "trail", "flame" or "saucer_" with a role.
 */
const part = (name: string) => `remote/-spaceTravel/race/parts#${name}`;

/** Distance from the start to the finish line. */
const WAY = 470;

/** Columns and colours of the five ships. The first is the player's, in the middle. */
const seats = [
  [0, 'honey'],
  [-1, 'sky'],
  [1, 'rose'],
  [-2, 'jade'],
  [2, 'grape'],
] as const;

/**
 * Column 0 is falsy, and that is how the player's own lane is told apart: it gets a larger honey
 * plate, a glow and a hull that reacts to taps. The plates look about equally high, as 52 * 0.7 is
 * 36 and 62 * 0.62 is 38. The trail is a sibling of the ship, so moving the ship leaves it in
 * place. With the track at -152, a ship at 470 is at 318 in the window, next to the finish line of
 * the sky.
 */
const lane = ([column, role]: (typeof seats)[number]) =>
  node(
    'lane',
    { x: 128 * column, height: WAY, anchorY: 0 },
    sprite('trail', part('trail'), {
      y: -30,
      height: WAY,
      width: 26,
      anchorY: 0,
      color: roles[role].light,
    }),
    plate('name_plate', column ? 'pill/dark' : 'button/honey-62', {
      y: -88,
      width: 126,
      height: column ? 52 : 62,
      scaleY: column ? 0.7 : 0.62,
    }),
    label('name', { size: column ? 21 : 25, look: column ? 'pale' : 'honey', y: -87, width: 121 }),
    node(
      'ship',
      {},
      node(
        'hull',
        column ? {} : pressable({ width: 150, height: 180, deliberate: true }),
        ...(column
          ? []
          : [sprite('glow', 'glow', { y: 14, width: 210, height: 210, color: '#FFE58A' })]),
        sprite('flame', part('flame'), { y: -26, anchorY: 1 }),
        racerFace('face', 74, { y: 38 }),
        sprite('saucer', part(`saucer_${role}`), { y: -8 }),
        label('points', { size: 27, look: role, y: -3, width: 76 }),
        medalOfAnyPlace('medals', 50, { x: 42, y: 62 }),
      ),
    ),
  );

/**
 * The index puts the three cards at -216, 0 and 216, which leaves gaps of 8 between them. The
 * honey ground and the tick start hidden. The ground comes before the medal and the goods, so that
 * it doesn't cover them.
 */
const prize = (nth: string, index: number) =>
  card(
    'prize',
    { x: 216 * (index - 1), width: 208, height: 112 },
    card('own', { tint: 'honey', width: 208, height: 112, active: false }),
    icon('medal', `${nth}-place-medal`, 54, { x: -74, y: 4 }),
    goodsRow({ x: 26, y: 5, width: 160, size: 70, count: 2 }),
    sprite('taken', 'badge/tick', { x: 88, y: 42, active: false }),
  );

/**
 * The four action buttons share this place, so no more than one should be active at a time.
 */
const step = { y: -516, height: 104, active: false } as const;

/**
 * The planets lie on top of each other and are all inactive, so one can be shown by its name.
 * These names come from the same object as the pictures in the atlas, so a new planet appears in
 * both. The invitation and the search also share one place, at y 130. The confetti comes last, so
 * it is drawn over everything else.
 */
export const spaceCompetitionView = window(
  'space_competition_view',
  {
    title: 'space_title',
    titleWidth: 400,
    role: 'grape',
    width: 690,
    height: 1200,
    view: { destroyWhenClose: true },
  },
  sprite(
    'scene',
    'remote/-spaceTravel/race/sky',
    { y: 158 },
    node(
      'planets',
      { y: 296 },
      ...Object.keys(planets).map((name) => sprite(name, part(name), { active: false })),
    ),
    sceneProp('satellite', 56, 168, 356, -12),
  ),
  label('stage_name', { size: 33, look: 'grape', x: -208, y: 500, width: 220 }),
  countdown('time', { x: -198, y: 440, scale: 0.86 }),
  smallButton('rule_btn', 'help', { x: 278, y: 514 }),
  plate(
    'target',
    'pill/dark',
    { x: 250, y: 442, width: 130, height: 52 },
    icon('flag', 'chequered-flag', 52, { x: -56 }),
    label('target_label', { size: 31, look: 'pale', x: 14, width: 84 }),
  ),
  node('track', { y: -152 }, ...seats.map(lane)),
  node(
    'invitation',
    pressable({ y: 130, width: 620, height: 180, active: false, deliberate: true }),
    sprite('helmet', 'disc', { x: -220, width: 176, height: 176, color: '#DDF1FF' }),
    icon('penguin', 'penguin', 140, { x: -220, y: 2 }),
    speechBubble('speech', { text: 'space_invitation' }, { x: 90, width: 420, height: 150 }),
  ),
  matchSearch('searching', 5, { y: 130, active: false }),
  node('prizes', { y: -340 }, ...['1st', '2nd', '3rd'].map(prize)),
  node(
    'stage_gifts',
    { x: -190, y: -492 },
    plate('well', 'window/well', { width: 260, height: 156 }),
    label('stage_gifts_label', { text: 'space_stage_gifts', size: 23, look: 'soft', y: 54 }),
    node('stage_goods', { y: -16 }, goodsRow({ width: 230, size: 100, count: 2 })),
    sprite('stage_taken', 'badge/tick', { x: 112, y: 60, active: false }),
  ),
  node(
    'action',
    {},
    label('hint', { size: 27, y: -432, width: 370 }),
    button('join_btn', { ...step, text: 'space_join' }),
    // A button that appears in the place of another button ignores quick taps that were meant for
    // the other one.
    button('race_btn', { ...step, text: 'space_race', role: 'sky', deliberate: true }),
    button('claim_btn', { ...step, text: 'space_claim' }),
    button('next_btn', { ...step, text: 'space_next', deliberate: true }),
  ),
  confetti('confetti', 24, { y: 200 }),
);
