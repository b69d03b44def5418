import { awningCloth } from './awning';
import { blossom } from './effects';
import { porcelain } from './light';
import { colors, roles } from './palette';
import type { Picture } from './picture';
import { box, disc, icon, inset, oval, rounded, vertical } from './svg';

/**
 * A picture that consists of one icon. Choose `size` for the largest place that shows it, because
 * enlarged icons blur.
 */
export function iconPicture(name: string, size = 96): Picture {
  return { width: size, height: size, svg: icon(name, size / 2, size / 2, size) };
}

/**
 * Icon of the lane's shop. It is drawn here, because the shops in the icon package have writing on
 * them.
 */
export function shopIcon(): Picture {
  const wall = vertical([
    [0, '#FFE9C9'],
    [1, '#FFD29A'],
  ]);
  const glass = vertical([
    [0, '#BDEBFF'],
    [1, '#5FB4F5'],
  ]);
  const counter = box(10, 62, 76, 27);
  return {
    width: 96,
    height: 96,
    svg: [
      rounded(box(15, 24, 66, 62), 7, wall),
      rounded(box(15, 24, 66, 26), 5, colors.ink, { opacity: 0.1 }),
      rounded(box(22, 42, 52, 24), 6, colors.white),
      rounded(box(25, 45, 46, 22), 4, glass),
      disc(38, 60, 7, roles.rose.base),
      disc(50, 59, 8, roles.honey.base),
      oval(61, 61, 6, 7, roles.grape.base),
      rounded(counter, 9, colors.lip),
      rounded(inset(counter, 0, 0, 0, 4), 8, porcelain),
      blossom(48, 73.5, 0.66, '#FFB52E', '#FFF3C4'),
      awningCloth(box(6, 9, 84, 32), { stripes: 5, role: 'rose' }),
      rounded(box(10, 5, 76, 8), 4, roles.rose.edge),
      rounded(box(10, 5, 76, 5), 2.5, roles.rose.light),
    ].join(''),
  };
}
