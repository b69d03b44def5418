/*
 * Builds the window of a match in which two teams of fireflies climb past bottles towards the
 * treasure. The helpers make one firefly, one bottle, one team's trail and one score, and
 * `fireflyMatchView` puts them together with the search, the buttons and the list of prizes. It is
 * built as soon as the module loads, so the constants and helpers it uses have to stand above it.
 * Many parts start hidden in the places where they are needed, and code has to switch between
 * them.
 */
import { roles } from '../art/palette';
import { button, pressable, smallButton } from './button';
import { confetti } from './celebration';
import { chest } from './lane';
import { matchSearch, racerFace } from './match';
import { node } from './node';
import { countdown, goodsRow, sceneProp } from './offer-window';
import { card, speechBubble } from './parts';
import { icon, plate, sprite } from './picture';
import { label } from './text';
import { window } from './window';

const part = (name: string) => `remote/-firefly/matchview/parts#${name}`;

/** Distance that the fireflies climb, from the clearing up to the last bottle. */
const WAY = 400;
/**
 * They stand 98 apart from y = -60, so the last one is at -60 + 98 * 5 = 430. Its filling starts
 * 38 lower, at 392, close to the end of the way.
 */
const BOTTLES = 6;

/** Where a team's fireflies fly, by rank: the best one flies in front. */
const formation = [
  [0, 100],
  [-64, 24],
  [64, 24],
  [-38, -66],
  [38, -66],
] as const;

/**
 * The name is also part of frame names, button plates and text keys, for example `wings_honey`,
 * `button/honey-62` and `firefly_team_honey`. Another team would need all of these, and an entry
 * in `roles`.
 */
type Team = 'honey' | 'grape';

/**
 * The outer node holds the place in the formation and `body` starts at its origin, so moving the
 * body leaves that place unchanged. The light, the crown and the "me" badge are hidden in every
 * figure until code picks the ones that apply.
 */
const figure = (role: Team, [x, y]: (typeof formation)[number]) =>
  node(
    'figure',
    { x, y },
    node(
      'body',
      pressable({ width: 96, height: 96 }),
      sprite('own_light', 'glow', { width: 190, height: 190, color: '#FFF3A0', active: false }),
      sprite('wings', part(`wings_${role}`), { y: -12 }),
      racerFace('face', 58),
      label('points', { size: 23, look: role, y: -39, width: 56 }),
      icon('crown', 'crown', 38, { y: 42, active: false }),
      sprite(
        'own',
        'round/jade',
        { x: -28, y: 24, width: 38, height: 38, active: false },
        label('me', { text: 'firefly_me', size: 21, look: 'jade', y: 2 }),
      ),
    ),
  );

/**
 * Every second bottle stands 8 further out: for side -1, index 1 gives x = -136 and y = 38. The
 * filling is anchored at its lower edge, so a change of its height or scale moves only the top.
 * The glass comes after it and covers it.
 */
const bottle = (role: Team, side: number, index: number) =>
  node(
    `bottle${index + 1}`,
    { x: side * (128 + (index % 2) * 8), y: -60 + 98 * index },
    sprite('glow', 'glow', { width: 190, height: 190, color: roles[role].light, active: false }),
    sprite('fill', part('filling'), { y: -38, anchorY: 0, color: roles[role].light }),
    sprite('glass', part('glass')),
    sprite('sparks', part('sparks'), { active: false }),
    label('mark', { size: 21, look: 'number', y: -32, width: 56 }),
  );

/** One team's fireflies and its bottles. `side` is -1 for the left half and 1 for the right. */
const teamTrail = (name: string, role: Team, side: number) =>
  node(
    name,
    { x: side * 146, y: -270 },
    node('way', { height: WAY }),
    node(
      'bottles',
      {},
      ...Array.from({ length: BOTTLES }, (_, index) => bottle(role, side, index)),
    ),
    node('flock', { x: side * -14 }, ...formation.map((place) => figure(role, place))),
    plate(
      'banner',
      `button/${role}-62`,
      { y: -160, width: 214, height: 62 },
      label('team', { text: `firefly_team_${role}`, size: 25, look: role, x: -46, y: 4 }),
      label('total', { size: 36, look: role, x: 48, y: 4, width: 88 }),
    ),
  );

/**
 * `name` gives two node names and a text key: "my_score" becomes `my_score_row`, `my_score_label`
 * and `firefly_my_score`. Renaming it therefore also affects the language table.
 */
const scoreDisplay = (name: string, x: number, picture: string) =>
  node(
    `${name}_row`,
    { x },
    icon('icon', picture, 62, { x: -116, y: 4 }),
    label('heading', { text: `firefly_${name}`, size: 25, look: 'soft', x: -22, y: 4, width: 120 }),
    label(`${name}_label`, { string: '0', size: 38, x: 84, y: 4, width: 84 }),
  );

/**
 * Join, collect and claim share this place and all start hidden. Show at most one of them at a
 * time, or they overlap.
 */
const step = { x: 150, y: -514, height: 104, active: false } as const;
const mascot = part('firefly');

/**
 * Later children are drawn over earlier ones, so their order matters. `check_button` covers the
 * whole window once it is active, and `checker_view` follows it so that the prizes stay on top.
 * The confetti comes last, at 440, near the treasure, which is at 118 + 330 = 448 in the window.
 */
export const fireflyMatchView = window(
  'firefly_match_view',
  {
    title: 'firefly_title',
    titleWidth: 400,
    role: 'jade',
    width: 690,
    height: 1200,
    view: { destroyWhenClose: true },
  },
  sprite(
    'scene',
    'remote/-firefly/matchview/forest',
    { y: 118 },
    sprite('rays', 'rays', { y: 330, width: 290, height: 290, color: '#FFF3A0', opacity: 190 }),
    node(
      'click_treasure',
      pressable({ y: 330, width: 260, height: 150 }),
      node('group_treasure', {}, chest('chest', { role: 'jade', scale: 0.62 })),
      node('that_treasure', { x: 104, y: -28 }, chest('chest', { role: 'rose', scale: 0.32 })),
    ),
    sceneProp(mascot, 84, 0, 222, -8),
    node(
      'teams',
      {},
      teamTrail('enemy_firefly', 'grape', 1),
      teamTrail('ours_firefly', 'honey', -1),
      label('versus', { string: 'VS', size: 36, look: 'rose', y: -426 }),
    ),
    plate(
      'text_layout',
      'pill/dark',
      { x: -226, y: 336, width: 180, height: 52, scale: 0.9 },
      label('trage_score', { size: 27, look: 'pale', width: 156 }),
    ),
  ),
  countdown('time', { x: -216, y: 508, scale: 0.82 }),
  smallButton('rule_button', 'help', { x: 278, y: 500 }),
  node(
    'invitation',
    pressable({ y: 60, width: 630, height: 200, active: false, deliberate: true }),
    icon('mascot', mascot, 230, { x: -206 }),
    speechBubble('speech', { text: 'firefly_invitation' }, { x: 104, width: 400, height: 160 }),
  ),
  matchSearch('searching', 5, { y: 60, active: false }),
  card(
    'score_board',
    { y: -408, width: 640, height: 92 },
    scoreDisplay('my_score', -156, mascot),
    scoreDisplay('first_score', 166, 'crown'),
  ),
  label('hint', { size: 26, x: -174, y: -510, width: 280, lines: 2 }),
  button('join_btn', { ...step, text: 'firefly_join' }),
  // This button appears in the place of the join button, so a second tap of the same thumb must not
  // press it.
  button('collect_btn', { ...step, text: 'firefly_collect', role: 'sky', deliberate: true }),
  button('claim_btn', { ...step, labelName: 'claim_label' }),
  node('check_button', pressable({ width: 690, height: 1200, active: false })),
  plate(
    'checker_view',
    'speech/bubble',
    { y: 260, width: 460, height: 210, active: false },
    label('prize_label', { text: 'firefly_prizes', size: 27, y: 66, width: 410 }),
    goodsRow({ y: -20, width: 410, size: 112, count: 4 }),
  ),
  confetti('confetti', 24, { y: 440 }),
);
