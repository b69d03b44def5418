import { pinatas } from '../art/halloween';
import { button, pressable, smallButton } from './button';
import { confetti } from './celebration';
import { matchSearch, medalOfAnyPlace, racerFace } from './match';
import { node } from './node';
import { countdown, goodsRow, sceneProp } from './offer-window';
import { card, progressBar, speechBubble } from './parts';
import { icon, plate, sprite } from './picture';
import { label } from './text';
import { window } from './window';

export const HALLOWEEN = 'remote/-activity/-halloween';

const part = (name: string) => `${HALLOWEEN}/pinata/parts#${name}`;

/** Length of the rope, from the hook behind the title to the middle of the pinata. */
const ROPE = 340;
const SWEETS = ['candy', 'lollipop', 'candy', 'cookie', 'star'];

const pinata = node(
  'pinata',
  { y: 240 },
  sprite('heap', part('heap'), { y: -190, anchorY: 0, active: false }),
  node(
    'rope',
    { y: ROPE },
    sprite('cord', 'plain', { width: 6, height: ROPE - 16, anchorY: 1, color: '#B9773F' }),
    node(
      'body',
      { y: -ROPE },
      node(
        'skins',
        {},
        ...Object.keys(pinatas).map((name) => sprite(name, part(name), { active: false })),
      ),
      node(
        'cracks',
        {},
        sprite('crack', part('crack'), { x: -56, y: -62, scale: 0.7, active: false }),
        sprite('crack', part('crack'), { x: 68, y: -34, angle: 50, scale: 0.85, active: false }),
        sprite('crack', part('crack'), { x: -22, y: 62, angle: -30, scale: 0.9, active: false }),
      ),
    ),
  ),
  node('pinata_btn', pressable({ width: 400, height: 340 })),
  sprite('flash', 'effect/burst', { color: '#FFF3B0', active: false }),
  node(
    'sweets',
    {},
    ...Array.from({ length: 40 }, (_, index) =>
      icon('sweet', SWEETS[index % SWEETS.length] ?? '', 54, { active: false }),
    ),
  ),
  confetti('confetti', 24),
);

/** One of the five guests. Seat 0 is the player. */
const guest = (seat: number) =>
  node(
    'guest',
    { active: false },
    ...(seat ? [] : [sprite('glow', 'glow', { width: 220, height: 220, color: '#FFE58A' })]),
    label('name', { size: seat ? 21 : 25, look: seat ? 'pale' : 'honey', y: -96, width: 121 }),
    node(
      'figure',
      {},
      racerFace('face', 92),
      plate(
        'count',
        `pill/${seat ? 'grape' : 'honey'}`,
        { y: -58, width: 88, height: 30 },
        icon('icon', 'hammer', 36, { x: -34, y: 2 }),
        label('hits', { size: 26, look: 'number', x: 10, y: 1, width: 52 }),
      ),
      medalOfAnyPlace('medals', 52, { x: 40, y: 38 }),
      icon('crown', 'crown', 58, { x: -22, y: 62, angle: 16, active: false }),
    ),
    icon('hammer', 'hammer', 76, { active: false }),
  );

const prize = (index: number, name: string, text?: string) =>
  card(
    'prize',
    { x: 216 * (index - 1), width: 208, height: 140 },
    label(name, { text, size: 23, look: 'soft', y: 46, width: 180 }),
    goodsRow({ y: -12, width: 180, size: 76, count: 2 }),
    icon('unknown', 'wrapped-gift', 66, pressable({ y: -12, active: false })),
    sprite('earned', 'badge/tick', { x: 88, y: 56, active: false }),
  );

const step = { x: 130, y: -518, height: 104, active: false } as const;

export const pinataScreen = window(
  'halloween_activity_view',
  {
    title: 'halloween_title',
    titleWidth: 400,
    role: 'grape',
    width: 690,
    height: 1200,
    view: { destroyWhenClose: true },
  },
  sprite(
    'scene',
    `${HALLOWEEN}/pinata/night`,
    { y: 158 },
    sceneProp('bat', 70, 262, 170, -12),
    sceneProp('ghost', 84, -268, 110, 10),
  ),
  countdown('time', { x: -206, y: 504, scale: 0.86 }),
  smallButton('rule_btn', 'help', { x: 278, y: 508 }),
  progressBar('strength', { role: 'rose', width: 340, y: 30, labelName: 'strength_label' }),
  pinata,
  node('party', { y: -140 }, ...[0, 1, 2, 3, 4].map(guest)),
  sprite('mallet', part('mallet'), { y: 130, anchorY: 0, active: false }),
  icon('finger', 'backhand-index-pointing-up', 110, { x: 80, y: 100, angle: 24, active: false }),
  node(
    'invitation',
    pressable({ y: -150, width: 620, height: 170, active: false, deliberate: true }),
    icon('host', 'ghost', 160, { x: -220 }),
    speechBubble('speech', { text: 'halloween_invitation' }, { x: 90, width: 420, height: 150 }),
  ),
  matchSearch('searching', 5, { y: -140, active: false }),
  node(
    'prizes',
    { y: -352 },
    prize(0, 'place_label'),
    prize(1, 'join_label', 'halloween_prize_join'),
    prize(2, 'last_label', 'halloween_prize_last'),
  ),
  label('hint', { size: 25, y: -446, width: 620 }),
  plate(
    'stock',
    'pill/dark',
    pressable({ x: -176, y: -516, width: 190, height: 52 }),
    icon('stock_icon', 'hammer', 84, { x: -86, y: 4 }),
    label('stock_label', { size: 33, look: 'pale', x: 18, width: 124 }),
  ),
  // After the player has claimed the prize, this button appears in the same place, so a second tap
  // of the same thumb must not press it.
  button('join_btn', { ...step, text: 'halloween_join', deliberate: true }),
  button('hit_btn', { ...step, text: 'halloween_hit' }),
  button('merge_btn', { ...step, text: 'halloween_merge', role: 'sky' }),
  button('claim_btn', { ...step, text: 'halloween_claim' }),
);
