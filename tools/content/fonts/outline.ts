import clipper, { type Path, type Paths } from 'clipper-lib';
import type { PathCommand } from 'opentype.js';

const { Clipper, ClipperOffset, EndType, JoinType, PolyFillType } = clipper;

/** The library counts in whole numbers: this many for each unit of the font. */
const stepsPerUnit = 10;

/** A closed line of straight pieces: x, y, x, y … in whole units. */
export type Outline = readonly number[];

/** Curves become straight pieces, and what overlaps becomes one. */
export function toPolygons(commands: readonly PathCommand[]): Paths {
  const paths: Paths = [];
  let path: Path = [];
  let [x, y] = [0, 0];
  const add = (toX: number, toY: number) => {
    path.push({ X: Math.round(toX * stepsPerUnit), Y: Math.round(toY * stepsPerUnit) });
  };
  for (const command of commands) {
    if (command.type === 'Z' || command.type === 'M') {
      if (path.length > 2) paths.push(path);
      path = [];
    }
    if (command.type === 'Z') continue;
    if (command.type === 'M' || command.type === 'L') add(command.x, command.y);
    if (command.type === 'Q') {
      const { x1, y1 } = command;
      const bend = Math.hypot(x - 2 * x1 + command.x, y - 2 * y1 + command.y);
      const pieces = Math.max(2, Math.ceil(Math.sqrt(bend) / 2.4));
      for (let piece = 1; piece <= pieces; piece++) {
        const t = piece / pieces;
        const [a, b, c] = [(1 - t) ** 2, 2 * (1 - t) * t, t ** 2];
        add(a * x + b * x1 + c * command.x, a * y + b * y1 + c * command.y);
      }
    }
    if (command.type === 'C') {
      const { x1, y1, x2, y2 } = command;
      const pieces = 8;
      for (let piece = 1; piece <= pieces; piece++) {
        const t = piece / pieces;
        const [a, b, c, d] = [(1 - t) ** 3, 3 * (1 - t) ** 2 * t, 3 * (1 - t) * t ** 2, t ** 3];
        add(a * x + b * x1 + c * x2 + d * command.x, a * y + b * y1 + c * y2 + d * command.y);
      }
    }
    [x, y] = [command.x, command.y];
  }
  if (path.length > 2) paths.push(path);
  return Clipper.SimplifyPolygons(paths, PolyFillType.pftNonZero);
}

/** Grows the shape by that many units with round corners. `roughness` trades points for speed. */
export function growPolygons(paths: Paths, units: number, roughness: number): Paths {
  const offset = new ClipperOffset(2, roughness);
  offset.AddPaths(paths, JoinType.jtRound, EndType.etClosedPolygon);
  const grown: Paths = [];
  offset.Execute(grown, units * stepsPerUnit);
  return grown;
}

/** How much is black, in square units. */
export function areaOf(paths: Paths): number {
  return Math.abs(paths.reduce((sum, path) => sum + Clipper.Area(path), 0)) / stepsPerUnit ** 2;
}

/** The length of all borders, in units. */
export function perimeterOf(paths: Paths): number {
  let length = 0;
  for (const path of paths) {
    path.forEach((point, index) => {
      const before = path.at(index - 1)!;
      length += Math.hypot(point.X - before.X, point.Y - before.Y);
    });
  }
  return length / stepsPerUnit;
}

/**
 * Points stand on a grid of so many units, and none is kept that bends the line by less. That is a
 * quarter of a pixel in the largest title on the finest screen, and saves a third of the file.
 */
const gridStep = 2;

/** In whole units, without points that nobody would see. */
export function toOutlines(paths: Paths): Outline[] {
  const onGrid = (value: number): number => Math.round(value / stepsPerUnit / gridStep) * gridStep;
  return Clipper.CleanPolygons(paths, gridStep * stepsPerUnit)
    .filter((path) => path.length > 2)
    .map((path) => path.flatMap(({ X, Y }) => [onGrid(X), onGrid(Y)]));
}
