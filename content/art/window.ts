import { cream, porcelain, shadow, shadowOverhang } from './light';
import { colors } from './palette';
import type { Picture } from './picture';
import { box, inset, rounded, shape, vertical } from './svg';

const rim = 12;
const lip = 10;

/** The sheet of a window: a white rim round a cream area. */
export function windowPanel(): Picture {
  // The picture is this tall so that its gradients lie in the middle part, which is stretched to
  // the window's height.
  const area = box(0, 0, 144, 240);
  const face = inset(area, 0, 0, 0, lip);
  const wellArea = inset(face, rim);
  return {
    width: area.width,
    height: area.height,
    overhang: shadowOverhang('window'),
    slice: [60, 60, 60, 60],
    svg: [
      shadow(area, 44, 'window'),
      rounded(inset(area, 0, lip, 0, 0), 44, colors.lip),
      rounded(face, 44, porcelain),
      rounded(wellArea, 34, colors.crust),
      rounded(inset(wellArea, 0, 3, 0, 0), 34, cream),
    ].join(''),
  };
}

/** A white plate without a cream area, for bars at the bottom of a screen. */
export function plainPanel(): Picture {
  const area = box(0, 0, 96, 100);
  return {
    width: area.width,
    height: area.height,
    overhang: shadowOverhang('button'),
    slice: [36, 36, 36, 44],
    svg: [
      shadow(area, 30, 'button'),
      rounded(inset(area, 0, 8, 0, 0), 30, colors.lip),
      rounded(inset(area, 0, 0, 0, 8), 30, porcelain),
    ].join(''),
  };
}

/** A field that looks sunk into a window or a page, because its upper edge is in the shade. */
export function sunkenPanel(): Picture {
  const area = box(0, 0, 80, 80);
  const shaded = vertical([
    [0, '#EBD3B4'],
    [0.3, colors.sand],
    [1, colors.sand],
  ]);
  return {
    width: area.width,
    height: area.height,
    slice: [30, 34, 30, 30],
    svg: rounded(area, 24, colors.crust) + rounded(inset(area, 0, 3, 0, 0), 24, shaded),
  };
}

/** The background of a shop or a long list. Its lower edge lies below the screen. */
export function pageSheet(): Picture {
  const radius = 36;
  const rounding = (by: number) => {
    const inner = radius - by * 0.7;
    return `M${by} 128V${inner + by}a${inner} ${inner} 0 0 1 ${inner} ${-inner}H${128 - inner - by}a${inner} ${inner} 0 0 1 ${inner} ${inner}V128Z`;
  };
  return {
    width: 128,
    height: 128,
    overhang: [30, 30, 30, 0],
    slice: [48, 48, 48, 8],
    svg: [
      shadow(box(0, -20, 128, 400), radius, 'window'),
      shape(rounding(0), colors.white),
      shape(rounding(12), '#FDF1DE'),
    ].join(''),
  };
}
