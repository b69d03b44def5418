/*
 * Draws one panel for each measured value, stacked over a common axis of minutes that ends with
 * the longest story. Each panel has its own scale, from zero to the highest value among all
 * players. The story of middle length is drawn thick, and it alone supplies the marks for finished
 * rooms and rests. The canvas is then written as a PNG, and the caller gets its path.
 */
import { mkdir, writeFile } from 'node:fs/promises';
import { createCanvas, GlobalFonts, type SKRSContext2D } from '@napi-rs/canvas';
import { colors, roles } from '../../content/art/palette';
import { projectFolder } from '../content/paths';
import type { Minute, Story } from './story';

const [WIDTH, HEIGHT] = [1600, 1120];
const LEFT = 110;
const RIGHT = 40;
const TOP = 150;
const GAP = 34;

interface Panel {
  readonly name: string;
  readonly color: string;
  value(minute: Minute): number;
}

const panels: readonly Panel[] = [
  { name: 'stars', color: roles.honey.edge, value: ({ stars }) => stars },
  { name: 'level', color: roles.sky.base, value: ({ level }) => level },
  { name: 'orders', color: roles.jade.base, value: ({ orders }) => orders },
  { name: 'energy', color: roles.grape.base, value: ({ energy }) => energy },
];

/** Every player as a thin line over the minutes of play, one of them thick, with his rests. */
export async function drawCurve(
  stories: readonly Story[],
  summaries: readonly string[],
): Promise<string> {
  const font = import.meta.resolve('@fontsource/baloo-2/files/baloo-2-latin-700-normal.woff2');
  GlobalFonts.registerFromPath(new URL(font).pathname, 'Curve');
  const canvas = createCanvas(WIDTH, HEIGHT);
  const pen = canvas.getContext('2d');
  pen.fillStyle = colors.cream;
  pen.fillRect(0, 0, WIDTH, HEIGHT);
  write(pen, 'From a new player to the third room', LEFT, 46, 32);
  write(pen, 'upright lines: a room is done', WIDTH - 420, 78, 18, roles.rose.base);
  write(
    pen,
    'marks at the foot: nothing to do but to come back later',
    WIDTH - 560,
    100,
    18,
    colors.alert,
  );
  for (const [line, text] of summaries.entries()) write(pen, text, LEFT, 78 + line * 22, 18);

  // Needs at least one story, because `Math.max` of nothing is -Infinity. The caller in curve.ts
  // checks that.
  const length = Math.max(...stories.map(({ minutes }) => minutes.length));
  // Sorts a new array of lengths, so the order of `stories` stays. Of 20 lengths the one at index
  // 10 counts, and if several stories share it, `find` takes the first.
  const ends = stories.map((story) => story.minutes.length).sort((a, b) => a - b);
  const middle = stories.find(({ minutes }) => minutes.length === ends[ends.length >> 1]);
  // (1120 - 150 - 50) / 4 - 34 = 196 pixels. The first panel then ends at 356 and the last at
  // 1046, above the minutes written at 1098.
  const height = (HEIGHT - TOP - 50) / panels.length - GAP;
  const xOf = (minute: number) => LEFT + ((WIDTH - LEFT - RIGHT) * minute) / length;

  for (const [index, panel] of panels.entries()) {
    const bottom = TOP + (index + 1) * (height + GAP) - GAP + 10;
    const most = Math.max(...stories.flatMap(({ minutes }) => minutes.map(panel.value)));
    // On a canvas y grows downwards, so zero lies on `bottom` and the highest value on the panel's
    // upper edge.
    const yOf = (value: number) => bottom - (height * value) / most;
    pen.fillStyle = colors.white;
    pen.fillRect(LEFT, bottom - height, WIDTH - LEFT - RIGHT, height);
    write(pen, panel.name, 16, bottom - height / 2, 22, panel.color);
    write(pen, String(most), LEFT - 46, bottom - height + 14, 16);

    for (const story of stories) {
      const isMiddle = story === middle;
      pen.globalAlpha = isMiddle ? 1 : 0.22;
      pen.lineWidth = isMiddle ? 3.5 : 1.2;
      pen.strokeStyle = panel.color;
      pen.beginPath();
      for (const [minute, state] of story.minutes.entries()) {
        // On an empty path the first `lineTo` only sets the starting point, so no `moveTo` is
        // needed.
        pen.lineTo(xOf(minute), yOf(panel.value(state)));
      }
      pen.stroke();
    }
    // Otherwise the marks and the next panel's background would take over the transparency of the
    // last line.
    pen.globalAlpha = 1;
    for (const { minute } of middle?.rooms ?? []) mark(pen, xOf(minute), bottom, height);
    if (panel.name !== 'energy') continue;
    pen.fillStyle = colors.alert;
    for (const { minute } of middle?.rests ?? []) pen.fillRect(xOf(minute) - 2, bottom - 10, 4, 10);
  }
  for (let minute = 0; minute <= length; minute += 10) {
    write(pen, String(minute), xOf(minute) - 8, HEIGHT - 22, 16);
  }
  write(pen, 'min', 40, HEIGHT - 22, 16);

  const file = `${projectFolder}/build/pictures/curve.png`;
  await mkdir(`${projectFolder}/build/pictures`, { recursive: true });
  await writeFile(file, canvas.toBuffer('image/png'));
  return file;
}

/** A room was done. */
function mark(pen: SKRSContext2D, x: number, bottom: number, height: number): void {
  pen.fillStyle = roles.rose.base;
  pen.fillRect(x - 1, bottom - height, 2, height);
}

/**
 * Leaves its color in `fillStyle`, so callers have to set their own again before they fill a
 * shape.
 */
function write(
  pen: SKRSContext2D,
  text: string,
  x: number,
  y: number,
  size: number,
  color: string = colors.ink,
): void {
  pen.font = `${size}px Curve`;
  pen.fillStyle = color;
  pen.fillText(text, x, y);
}
