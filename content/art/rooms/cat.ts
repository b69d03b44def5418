import { colors } from '../palette';
import { at, blurred, clipped, disc, line, oval, shape } from '../svg';
import { part, wave } from './parts';
import type { Part } from './room-art';
import { crease, ground, ovalPath, soft, type Tone } from './soft';

const fur: Tone = { light: '#FFD199', base: '#FBA657', deep: '#C05F33' };
const belly: Tone = { light: '#FFFFFF', base: '#FFF0DD', deep: '#D9A281' };
const stripe = '#DB7436';

/** It stands on 0, 0, as the tail does. */
const catBody = [
  ground(0, 0, 118, 24),
  soft('M-50-6C-62-40-36-92 0-92S62-40 50-6C44 8-44 8-50-6Z', fur, { reach: 15 }),
  clipped(
    'M-50-6C-62-40-36-92 0-92S62-40 50-6C44 8-44 8-50-6Z',
    line('M-58-44q14 3 20-4M-60-26q16 4 24-3M58-44q-14 3-20-4M60-26q-16 4-24-3', stripe, 7, {
      opacity: 0.75,
    }),
    blurred(7, 0.4, oval(0, -84, 40, 16, '#8F3F2F')),
  ),
  soft(ovalPath(0, -40, 24, 32), belly, { reach: 8, shade: 0.25 }),
  // Hind feet, then the forelegs.
  soft(ovalPath(-38, -5, 17, 10), fur, { reach: 7 }),
  soft(ovalPath(38, -5, 17, 10), fur, { reach: 7 }),
  soft('M-25-46q12-7 21 0l1 38q0 12-12 12t-12-11Z', fur, { reach: 8 }),
  soft('M25-46q-12-7-21 0l-1 38q0 12 12 12t12-11Z', fur, { reach: 8 }),
  soft(ovalPath(-13, -2, 12, 8), belly, { reach: 5 }),
  soft(ovalPath(13, -2, 12, 8), belly, { reach: 5 }),
].join('');

const catTail = [
  line('M40-10C84-4 88-44 66-52', fur.deep, 21),
  line('M40-10C84-4 88-44 66-52', fur.base, 17),
  line('M41-14C78-10 82-42 65-53', fur.light, 5, { opacity: 0.7 }),
  line('M79-22l-13-4M80-38l-14 0', stripe, 6, { opacity: 0.8 }),
  disc(66, -53, 9, '#FFF4E6'),
].join('');

const ear = (side: 1 | -1) =>
  at(
    0,
    0,
    soft('M-50-22C-56-60-50-70-44-70-34-70-16-54-12-46Z', fur, { reach: 8 }) +
      shape('M-44-34C-46-54-44-60-42-60-36-59-24-50-20-46Z', '#FFA6A0'),
    0,
    1,
    side,
  );

const face = 'M-54 2C-56-34-30-54 0-54S56-34 54 2C52 30 28 42 0 42S-52 30-54 2Z';

const eyes = (side: 1 | -1) =>
  [
    oval(side * 24, -3, 9.5, 12.5, '#3B1F33'),
    oval(side * 24 - 1, 3, 6.5, 5.5, '#8A4A3C', { opacity: 0.8 }),
    disc(side * 24 - 3.5, -8, 4.2, colors.white),
    disc(side * 24 + 4, 2, 2, colors.white, { opacity: 0.9 }),
  ].join('');

const closed = (side: 1 | -1) => line(`M${side * 24 - 10}-1q10 8 20 0`, '#5A2B33', 4.5);

function head(look: (side: 1 | -1) => string): string {
  return [
    ear(-1),
    ear(1),
    soft(face, fur, { reach: 15, shine: 0.7 }),
    clipped(
      face,
      line('M0-58V-34M-15-58l3 18M15-58l-3 18', stripe, 7, { opacity: 0.85 }),
      line('M-60 4l15 1M-58 18l14-2M60 4l-15 1M58 18l-14-2', stripe, 6, { opacity: 0.75 }),
    ),
    blurred(5, 0.5, oval(-37, 17, 11, 7, '#FF7E7E'), oval(37, 17, 11, 7, '#FF7E7E')),
    soft(ovalPath(-10, 18, 14, 11), belly, { reach: 6, shade: 0.2 }),
    soft(ovalPath(10, 18, 14, 11), belly, { reach: 6, shade: 0.2 }),
    look(-1),
    look(1),
    shape('M-6 7q6-4 12 0-1 7-6 8-5-1-6-8Z', '#F2637B'),
    line('M0 15v5M0 20q-5 6-10 2M0 20q5 6 10 2', '#8F4238', 3),
    line('M-26 15l-26-4M-26 21l-25 4M26 15l26-4M26 21l25 4', colors.white, 2.2, { opacity: 0.85 }),
  ].join('');
}

/** Round the middle of its face. */
const catHead = head(eyes);
const catBlink = head(closed);

const catCollar = [
  crease('M-30 0Q0 16 30 0', 9, 0.3),
  line('M-30-3Q0 13 30-3', '#3FB9A0', 9),
  line('M-28-5Q0 10 28-5', '#A9F0DC', 3, { opacity: 0.7 }),
  disc(0, 11, 8.5, '#D98A1E'),
  disc(0, 10, 8, '#FFD04F'),
  disc(-2.5, 7.5, 2.4, colors.white, { opacity: 0.9 }),
].join('');

/** The cat of the house sits at `x`, `foot`, breathes, blinks and looks at you. */
export function cat(x: number, foot: number): Part[] {
  const neck = at(x, foot - 84, catCollar);
  const face = (look: string) => neck + at(x, foot - 118, look);
  return [
    part('tail', [x + 34, foot - 72, 70, 66], at(x, foot, catTail), {
      comes: 'falling',
      pivot: { x: x + 40, y: foot - 12 },
      life: { angle: wave(4, 0, -9, 4, -5, 0) },
    }),
    part('body', [x - 60, foot - 92, 120, 96], at(x, foot, catBody), {
      comes: 'falling',
      together: true,
      life: { scaleY: wave(4, 1, 1.035, 1, 1.035, 1) },
    }),
    part('head', [x - 56, foot - 192, 112, 122], face(catHead), {
      comes: 'falling',
      together: true,
      looks: { blink: face(catBlink) },
      life: {
        y: wave(4, 0, 3, 0, 3, 0),
        angle: wave(4, 0, 0, 0, 5, 5, 0),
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
