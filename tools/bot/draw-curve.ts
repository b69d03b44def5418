/*
 * Paints the panels listed in `panels` below each other on one canvas and stores it as a PNG. They
 * share a horizontal scale in days, but each has its own vertical scale up to the highest final
 * value. Vertical bars mark when the median player finished rooms.
 */
import { mkdir, writeFile } from 'node:fs/promises';
import { fileURLToPath } from 'node:url';
import { createCanvas, GlobalFonts, type SKRSContext2D } from '@napi-rs/canvas';
import { colors, roles } from '../../content/art/palette';
import { projectFolder } from '../content/paths';
import type { Career, Milestone } from './career';

const [WIDTH, HEIGHT] = [1600, 1120];
const [LEFT, RIGHT, TOP, BOTTOM, GAP] = [130, 40, 110, 50, 26];

const panels = [
  ['level', roles.sky.base],
  ['builds', roles.grape.base],
  ['stars', roles.honey.edge],
  ['orders', roles.jade.base],
] as const satisfies readonly (readonly [keyof Milestone, string])[];

/**
 * Draws the progress of every player over the days as a thin line, and that of the median player as
 * a thick one. Returns the path of the picture.
 */
export async function drawCurve(careers: readonly Career[]): Promise<string> {
  const font = import.meta.resolve('@fontsource/baloo-2/files/baloo-2-latin-700-normal.woff2');
  GlobalFonts.registerFromPath(fileURLToPath(font), 'Curve');
  const canvas = createCanvas(WIDTH, HEIGHT);
  const pen = canvas.getContext('2d');
  pen.fillStyle = colors.cream;
  pen.fillRect(0, 0, WIDTH, HEIGHT);
  drawText(pen, `${careers.length} players who pay nothing`, LEFT, 50, 32);

  const endOf = (line: readonly Milestone[] = []) => line.at(-1)?.days ?? 0;
  // The median is one whole player, chosen by when the career ended, so the same player is thick
  // in every panel. `map` has made a new array, so sorting doesn't reorder `careers`.
  const lines = careers.map(({ milestones }) => milestones).sort((a, b) => endOf(a) - endOf(b));
  const median = lines[lines.length >> 1] ?? [];
  const roomEnds = median.filter(({ rooms }, at) => rooms > (median[at - 1]?.rooms ?? 0));
  const days = Math.ceil(endOf(lines.at(-1)));
  const width = WIDTH - LEFT - RIGHT;
  // Four panels have only three gaps between them, so one is added before dividing: (1120 - 110 -
  // 50 + 26) / 4 - 26 = 220.5.
  const height = (HEIGHT - TOP - BOTTOM + GAP) / panels.length - GAP;
  const xOf = (day: number) => LEFT + (width * day) / days;

  for (const [index, [key, color]] of panels.entries()) {
    const top = TOP + index * (height + GAP);
    const most = Math.max(...lines.map((line) => line.at(-1)?.[key] ?? 0));
    pen.fillStyle = colors.white;
    pen.fillRect(LEFT, top, width, height);
    drawText(pen, key, 16, top + height / 2, 22, color);
    drawText(pen, String(most), LEFT - 56, top + 14, 16);
    // Set after `drawText`, which changes the fill colour.
    pen.fillStyle = roles.rose.base;
    for (const end of roomEnds) pen.fillRect(xOf(end.days) - 1, top, 2, height);
    pen.strokeStyle = color;
    for (const line of lines) {
      pen.globalAlpha = line === median ? 1 : 0.22;
      pen.lineWidth = line === median ? 3.5 : 1.2;
      pen.beginPath();
      // Canvas y grows downwards: with `most` at 40, a value of 10 lies three quarters down the
      // panel. The first `lineTo` of a new path only sets its start.
      for (const one of line) pen.lineTo(xOf(one.days), top + height * (1 - one[key] / most));
      pen.stroke();
    }
    // Otherwise the next panel's background would take the last line's opacity.
    pen.globalAlpha = 1;
  }
  for (const end of roomEnds) {
    drawText(pen, String(end.rooms), xOf(end.days) - 5, TOP - 8, 18, roles.rose.base);
  }
  drawText(pen, 'room done', 16, TOP - 8, 18, roles.rose.base);
  for (let day = 1; day <= days; day++) {
    // Day 1 spans 0 to 1 on the axis, so its number belongs at 0.5.
    drawText(pen, String(day), xOf(day - 0.5) - 6, HEIGHT - 22, 16);
  }
  drawText(pen, 'day', 16, HEIGHT - 22, 16);

  const file = `${projectFolder}/build/pictures/curve.png`;
  await mkdir(`${projectFolder}/build/pictures`, { recursive: true });
  await writeFile(file, canvas.toBuffer('image/png'));
  return file;
}

function drawText(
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
