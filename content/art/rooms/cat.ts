/*
 * Draws the sitting cat and returns it as three animated parts: tail, body and head. The artwork
 * is made once as strings round local origins, the seat for body and tail and the middle of the
 * face for the head. `cat` then moves and scales it to its place in the room. A face is put
 * together from an entry in `expressions`, and each further mood becomes a picture that the head
 * can switch to while the rest stays the same.
 */
import { colors } from '../palette';
import { at, blurred, clipped, disc, line, oval, shape } from '../svg';
import { bothSides, type Drawing, drawing, placePart } from './drawing';
import { smoothKeys } from './parts';
import type { Part } from './room-art';
import { contactShadow, crease, ovalPath, softShape, type Tone } from './soft';

export const fur: Tone = { light: '#FFD199', base: '#FBA657', deep: '#C05F33' };
export const belly: Tone = { light: '#FFFFFF', base: '#FFF0DD', deep: '#D9A281' };
export const stripe = '#DB7436';

/**
 * The sitting body without its forelegs. Body and tail are drawn round the same origin: the point on
 * which the cat sits.
 */
export const catTorso = [
  contactShadow(0, 0, 118, 24),
  softShape('M-50-6C-62-40-36-92 0-92S62-40 50-6C44 8-44 8-50-6Z', fur, { reach: 15 }),
  clipped(
    'M-50-6C-62-40-36-92 0-92S62-40 50-6C44 8-44 8-50-6Z',
    line('M-58-44q14 3 20-4M-60-26q16 4 24-3M58-44q-14 3-20-4M60-26q-16 4-24-3', stripe, 7, {
      opacity: 0.75,
    }),
    blurred(7, 0.4, oval(0, -84, 40, 16, '#8F3F2F')),
  ),
  softShape(ovalPath(0, -40, 24, 32), belly, { reach: 8, shade: 0.25 }),
  softShape(ovalPath(-38, -5, 17, 10), fur, { reach: 7 }),
  softShape(ovalPath(38, -5, 17, 10), fur, { reach: 7 }),
].join('');

/**
 * The forelegs follow the torso so that they cover the belly, and the pale paws cover the ends of
 * the legs.
 */
const catBody = [
  catTorso,
  softShape('M-25-46q12-7 21 0l1 38q0 12-12 12t-12-11Z', fur, { reach: 8 }),
  softShape('M25-46q-12-7-21 0l-1 38q0 12 12 12t12-11Z', fur, { reach: 8 }),
  softShape(ovalPath(-13, -2, 12, 8), belly, { reach: 5 }),
  softShape(ovalPath(13, -2, 12, 8), belly, { reach: 5 }),
].join('');

/**
 * The dark stroke is 4 wider than the one on top of it, which leaves an outline of 2 on each side.
 * The tail starts at the point round which `cat` turns it, so its root stays in place.
 */
const catTail = [
  line('M40-10C84-4 88-44 66-52', fur.deep, 21),
  line('M40-10C84-4 88-44 66-52', fur.base, 17),
  line('M41-14C78-10 82-42 65-53', fur.light, 5, { opacity: 0.7 }),
  line('M79-22l-13-4M80-38l-14 0', stripe, 6, { opacity: 0.8 }),
  disc(66, -53, 9, '#FFF4E6'),
].join('');

/**
 * Only the left ear is drawn; `head` mirrors it for the right. Its lower edge lies inside the
 * face, which is painted later and hides it.
 */
const ear =
  softShape('M-50-22C-56-60-50-70-44-70-34-70-16-54-12-46Z', fur, { reach: 8 }) +
  shape('M-44-34C-46-54-44-60-42-60-36-59-24-50-20-46Z', '#FFA6A0');

const face = 'M-54 2C-56-34-30-54 0-54S56-34 54 2C52 30 28 42 0 42S-52 30-54 2Z';

const lash = '#5A2B33';
const lip = '#8F4238';

/**
 * Only the distance from the middle changes sign with `side`. The highlights keep their own
 * offset, so both eyes catch the light on the left: at 20.5 and at -27.5. A mirrored eye would
 * have them on opposite sides.
 */
const round = (side: 1 | -1) =>
  [
    oval(side * 24, -3, 9.5, 12.5, '#3B1F33'),
    oval(side * 24 - 1, 3, 6.5, 5.5, '#8A4A3C', { opacity: 0.8 }),
    disc(side * 24 - 3.5, -8, 4.2, colors.white),
    disc(side * 24 + 4, 2, 2, colors.white, { opacity: 0.9 }),
  ].join('');
/**
 * For features that may be symmetrical: draw one side, and the other is its mirror image.
 */
const both = (eye: string) => bothSides((side) => at(0, 0, eye, 0, 1, side));
/**
 * The inner ends are 8 higher than the outer ones, which makes the look worried.
 */
const worriedBrows = both(line('M13-27Q22-19 35-19', lash, 4));
const tears = both(
  line('M16 8q9 5 18-1', '#9FDCFF', 5) + shape('M35 8c-9 13-6 19 0 19s9-6 0-19Z', '#7CC8F2'),
);

const smile = line('M0 15v5M0 20q-5 6-10 2M0 20q5 6 10 2', lip, 3);
const frown = line('M0 15v6M-11 30Q0 15 11 30', lip, 3.5);
const laugh = shape('M-11 21H11C11 39-11 39-11 21Z', '#A8344A') + oval(0, 30, 6, 4, '#FF9DAE');
const gasp = oval(0, 29, 8, 10, '#A8344A') + oval(0, 34, 5, 4, '#FF9DAE');
const chatter = line('M-14 28l5.6-5 5.6 5 5.6-5 5.6 5 5.6-5', lip, 3.5);

interface Expression {
  readonly eyes: string;
  readonly mouth: string;
  readonly cheeks?: string;
  /** Degrees by which the ears hang. */
  readonly droop?: number;
}

/**
 * `satisfies` checks the entries but keeps their names, from which `Mood` is derived, so a new
 * entry is a new mood at once. `blink` has the same mouth as `calm`, so only the eyes change when
 * the head blinks.
 */
const expressions = {
  calm: { eyes: bothSides(round), mouth: smile },
  blink: { eyes: both(line('M14-1q10 8 20 0', lash, 4.5)), mouth: smile },
  happy: { eyes: both(line('M13 2q11-16 22 0', lash, 5)), mouth: laugh },
  sad: { eyes: bothSides(round) + worriedBrows + tears, mouth: frown, droop: 24 },
  shivering: {
    eyes: both(line('M34-11L16-2L34 6', lash, 5)) + worriedBrows,
    mouth: chatter,
    cheeks: '#5FB4FF',
    droop: 30,
  },
  startled: {
    eyes: both(
      oval(24, -5, 14, 16, lash) + oval(24, -5, 12, 14, colors.white) + disc(22, -4, 4, lash),
    ),
    mouth: gasp,
    droop: -8,
  },
} satisfies Record<string, Expression>;

export type Mood = keyof typeof expressions;

/** Draws a head with the middle of its face at 0, 0. */
function head({ eyes, mouth, cheeks = '#FF7E7E', droop = 0 }: Expression): string {
  // The ears come first, so the face covers their roots; eyes, nose and mouth lie over the muzzle.
  // A positive `droop` lowers the ears outwards, and a negative one, as in `startled`, raises
  // them.
  return [
    both(at(0, 0, ear, -droop)),
    softShape(face, fur, { reach: 15, shine: 0.7 }),
    clipped(
      face,
      line('M0-58V-34M-15-58l3 18M15-58l-3 18', stripe, 7, { opacity: 0.85 }),
      line('M-60 4l15 1M-58 18l14-2M60 4l-15 1M58 18l-14-2', stripe, 6, { opacity: 0.75 }),
    ),
    blurred(5, 0.5, oval(-37, 17, 11, 7, cheeks), oval(37, 17, 11, 7, cheeks)),
    softShape(ovalPath(-10, 18, 14, 11), belly, { reach: 6, shade: 0.2 }),
    softShape(ovalPath(10, 18, 14, 11), belly, { reach: 6, shade: 0.2 }),
    eyes,
    shape('M-6 7q6-4 12 0-1 7-6 8-5-1-6-8Z', '#F2637B'),
    mouth,
    line('M-26 15l-26-4M-26 21l-25 4M26 15l26-4M26 21l25 4', colors.white, 2.2, { opacity: 0.85 }),
  ].join('');
}

const catCollar = [
  crease('M-30 0Q0 16 30 0', 9, 0.3),
  line('M-30-3Q0 13 30-3', '#3FB9A0', 9),
  line('M-28-5Q0 10 28-5', '#A9F0DC', 3, { opacity: 0.7 }),
  disc(0, 11, 8.5, '#D98A1E'),
  disc(0, 10, 8, '#FFD04F'),
  disc(-2.5, 7.5, 2.4, colors.white, { opacity: 0.9 }),
].join('');

/**
 * The cat of the house. It sits at `x`, `foot`, breathes, blinks and looks at the player. `moods`
 * are further expressions that its head can show.
 */
export function cat(x: number, foot: number, scale = 1, moods: readonly Mood[] = []): Part[] {
  // Inside `cat` this function hides the outline of the same name. The collar comes before the
  // head, so the chin, 76 above the seat, covers part of it while the bell hangs out below.
  const face = (mood: Mood) => at(0, -84, catCollar) + at(0, -118, head(expressions[mood]));
  // `more` is spread last and can therefore replace the defaults.
  const limb = (name: string, shape: Drawing, more: Partial<Part>) =>
    placePart(name, shape, x, foot, { comes: 'falling', scale, ...more });
  // Pivots are points in the room, so their offsets must be scaled here: at scale 0.5 the tail
  // turns round a point 20 to the right and 6 up. Body and head breathe in the same four seconds:
  // 3.5% of the body's 92 is about 3, the distance by which the head rises. Change one without the
  // other and the neck slides. The picture named `head` is the calm face, and each blink lasts
  // 0.15 seconds.
  return [
    limb('tail', drawing([34, -72, 70, 66], catTail), {
      pivot: { x: x + 40 * scale, y: foot - 12 * scale },
      life: { angle: smoothKeys(4, 0, -9, 4, -5, 0) },
    }),
    limb('body', drawing([-60, -92, 120, 96], catBody), {
      together: true,
      life: { scaleY: smoothKeys(4, 1, 1.035, 1, 1.035, 1) },
    }),
    limb('head', drawing([-56, -192, 112, 122], face('calm')), {
      together: true,
      pivot: { x, y: foot - 70 * scale },
      looks: Object.fromEntries(
        ['blink' as const, ...moods].map((mood) => [mood, at(x, foot, face(mood), 0, scale)]),
      ),
      life: {
        y: smoothKeys(4, 0, 3, 0, 3, 0),
        angle: smoothKeys(4, 0, 0, 0, 5, 5, 0),
        picture: [
          [0, 'head'],
          [1.2, 'blink'],
          [1.35, 'head'],
          [1.6, 'blink'],
          [1.75, 'head'],
        ],
      },
    }),
  ];
}
