import clipper, { type Path, type Paths } from 'clipper-lib';
import type { PathCommand } from 'opentype.js';

const { Clipper, ClipperOffset, EndType, JoinType, PolyFillType } = clipper;

/**
 * Steps per font unit. The clipping library calculates in whole numbers, so coordinates are
 * multiplied by this.
 */
const stepsPerUnit = 10;

/** A closed shape with straight sides: x, y, x, y … in whole font units. */
export type Outline = readonly number[];

/** Turns curves into straight lines, and unites shapes that overlap. */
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

/**
 * Grows the shapes outwards by `units` font units, with round corners. A higher `roughness` is
 * faster and gives fewer points.
 */
export function growPolygons(paths: Paths, units: number, roughness: number): Paths {
  const offset = new ClipperOffset(2, roughness);
  offset.AddPaths(paths, JoinType.jtRound, EndType.etClosedPolygon);
  const grown: Paths = [];
  offset.Execute(grown, units * stepsPerUnit);
  return grown;
}

/** Returns the filled area in square font units. */
export function areaOf(paths: Paths): number {
  return Math.abs(paths.reduce((sum, path) => sum + Clipper.Area(path), 0)) / stepsPerUnit ** 2;
}

/** Returns the total length of all outlines in font units. */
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
 * Points are rounded to a grid of this size in font units, and points that bend the line by less
 * are removed. The error is at most a quarter of a pixel, in the largest title on the finest
 * screen, and files become a third smaller.
 */
const gridStep = 2;

/** Rounds the shapes to whole font units, and removes points whose absence nobody would see. */
export function toOutlines(paths: Paths): Outline[] {
  const onGrid = (value: number): number => Math.round(value / stepsPerUnit / gridStep) * gridStep;
  return Clipper.CleanPolygons(paths, gridStep * stepsPerUnit)
    .filter((path) => path.length > 2)
    .map((path) => path.flatMap(({ X, Y }) => [onGrid(X), onGrid(Y)]));
}
