import { colors } from '../../../../art/palette';
import type { Picture } from '../../../../art/picture';
import { at, box, disc, group, oval, rounded } from '../../../../art/svg';

const size = 188;
const folds = 2;
const strips = 32;
const dark = [0xc6, 0xb3, 0xe0];
const light = [0xe6, 0xdb, 0xf5];

/** Soft folds of cloth, with light from the left. */
const cloth = Array.from({ length: strips }, (_, index) => {
  const along = ((index / strips) * folds) % 1;
  const shine = along < 0.35 ? along / 0.35 : 1 - (along - 0.35) / 0.65;
  const part = 0.5 - 0.5 * Math.cos(Math.PI * shine);
  const color = dark.map((from, channel) => Math.round(from + (light[channel]! - from) * part));
  const width = size / strips;
  const paint = `#${color.map((value) => value.toString(16).padStart(2, '0')).join('')}`;
  return rounded(box(index * width, 0, width + 0.5, size), 0, paint);
});

const flower = (x: number, y: number, turn: number) =>
  at(
    x,
    y,
    [0, 72, 144, 216, 288]
      .map((petal) => at(0, 0, oval(0, -12, 8.6, 11, colors.white), petal))
      .join('') + disc(0, 0, 6.4, '#C7B1DF'),
    turn,
  );

/**
 * The lilac cloth that covers the screen while another board or room loads. Hidden items on the
 * board have the same cloth. The picture repeats in both directions.
 */
export const curtain: Picture = {
  width: size,
  height: size,
  svg: [...cloth, group({ opacity: 0.55 }, flower(47, 50, 0), flower(141, 144, 20))].join(''),
};
