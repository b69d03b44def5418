import { createCanvas } from '@napi-rs/canvas';
import type { Screen } from '../host/node/open-screen';
import { stage } from '../stage';
import { Atlas } from './atlas';
import type { Frame } from './frame';

const letters: Readonly<Record<string, string>> = {
  r: '#FF0000',
  g: '#00FF00',
  b: '#0000FF',
  w: '#FFFFFF',
};

/**
 * Returns a picture for tests: each letter in `rows` is a square of that colour, and a dot is
 * transparent.
 */
export function createTestFrame(rows: readonly string[], square = 10, data = {}): Frame {
  const width = (rows[0]?.length ?? 0) * square;
  const height = rows.length * square;
  const canvas = createCanvas(width, height);
  const context = canvas.getContext('2d');
  for (const [y, row] of rows.entries()) {
    for (const [x, letter] of [...row].entries()) {
      context.fillStyle = letters[letter] ?? '#00000000';
      context.fillRect(x * square, y * square, square, square);
    }
  }
  const frames = { patchwork: { page: 0, x: 0, y: 0, width, height, ...data } };
  const atlas = Atlas.from([{ width, height, resource: canvas }], { scale: 1, frames });
  return atlas.frame('patchwork') as Frame;
}

/**
 * Returns the colours of the screen at these points, in the letters of `createTestFrame`. "?" means
 * any other colour.
 */
export function colorsAt(screen: Screen, points: readonly (readonly [number, number])[]): string {
  stage.drawIfChanged();
  const context = screen.host.surface.canvas.getContext('2d');
  return points
    .map(([x, y]) => {
      const [red, green, blue, alpha] = context.getImageData(x, stage.size.height - y, 1, 1).data;
      if (alpha === 0) return '.';
      const hex = `#${[red, green, blue].map((part = 0) => part.toString(16).padStart(2, '0')).join('')}`;
      const found = Object.entries(letters).find(([, color]) => color === hex.toUpperCase());
      return alpha === 255 && found ? found[0] : '?';
    })
    .join('');
}
