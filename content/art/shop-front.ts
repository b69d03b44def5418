import { awningCloth } from './awning';
import { porcelain, shade, shadow, shadowOverhang } from './light';
import { colors, type RoleName, roles } from './palette';
import type { Picture, Pictures } from './picture';
import {
  at,
  box,
  disc,
  group,
  icon,
  inset,
  line,
  oval,
  radial,
  rounded,
  shortNumber,
  vertical,
} from './svg';

/*
 * A little shop on the map, one for each room. From back to front, its layers are wall, NPC,
 * counter, the room's thumbnail, cover, frame, awning and lamps. All of them but the NPC and the
 * thumbnail have the same size and are placed on the same point.
 */
const width = 680;
const height = 440;

const house = box(18, 40, 644, 384);
/**
 * The opening of the shop window, behind which the room's thumbnail is shown. The thumbnail has the
 * same proportions.
 */
const glass = box(56, 112, 194, 287);
const porch = box(276, 112, 356, 206);

const whole = (svg: string, reach = 0): Picture => ({
  width,
  height,
  ...(reach > 0 && { overhang: [reach, reach, reach, reach] as const }),
  svg,
});

interface Wall {
  readonly face: string;
  readonly foot: string;
  readonly air: readonly [top: string, foot: string];
}

const walls = {
  rose: { face: '#FFE1DC', foot: '#E8A9A6', air: ['#FFE9A6', '#FFF8DF'] },
  jade: { face: '#E2F4DF', foot: '#A5CFA9', air: ['#FFE9A6', '#FFF8DF'] },
  honey: { face: '#FFEBC4', foot: '#E6BC84', air: ['#FFE9A6', '#FFF8DF'] },
  sky: { face: '#DDEEFB', foot: '#A3C3E0', air: ['#FFE9A6', '#FFF8DF'] },
  /** For a room that is still locked. */
  dark: { face: '#DCD0E8', foot: '#AD9BC4', air: ['#A996C2', '#C3B3D8'] },
} as const satisfies Readonly<Record<string, Wall>>;

function wall({ face, foot, air }: Wall): Picture {
  const inside = vertical([
    [0, air[0]],
    [1, air[1]],
  ]);
  const underAwning = vertical([
    [0, colors.ink, 0.2],
    [1, colors.ink, 0],
  ]);
  const boards = Array.from({ length: 8 }, (_, index) =>
    rounded(box(house.x, house.y + 70 + index * 40, house.width, 3), 1.5, foot, { opacity: 0.25 }),
  );
  return {
    ...whole(
      [
        oval(width / 2, height - 10, width * 0.5, 22, shade),
        shadow(inset(house, 10, 60, 10, 4), 26, 'button'),
        rounded(inset(house, 0, 10, 0, 0), 26, foot),
        rounded(inset(house, 0, 0, 0, 12), 26, face),
        ...boards,
        rounded(inset(porch, -8), 26, colors.white),
        rounded(porch, 20, inside),
        rounded({ ...porch, height: 44 }, 12, underAwning),
        rounded({ ...inset(house, 0, 30, 0, 0), height: 80 }, 0, underAwning, { opacity: 0.7 }),
      ].join(''),
    ),
    overhang: [14, 0, 14, 30],
  };
}

/**
 * Draws the frame of the shop window: white wood, a gloss on the glass, and a box of flowers on the
 * sill.
 */
function frame(): Picture {
  const gap = `M${glass.x - 12} ${glass.y - 12}h${glass.width + 24}v${glass.height + 24}h${-glass.width - 24}z`;
  const hole = `M${glass.x + 14} ${glass.y}h${glass.width - 28}a14 14 0 0 1 14 14v${glass.height - 28}a14 14 0 0 1 -14 14h${28 - glass.width}a14 14 0 0 1 -14 -14v${28 - glass.height}a14 14 0 0 1 14 -14z`;
  const shine = vertical(
    [
      [0, colors.white, 0.34],
      [0.42, colors.white, 0.1],
      [0.44, colors.white, 0],
    ],
    0.5,
  );
  const sill = box(glass.x - 20, glass.y + glass.height - 8, glass.width + 40, 26);
  const flowers = Array.from({ length: 7 }, (_, index) => {
    const x = sill.x + 18 + index * ((sill.width - 36) / 6);
    const tint = [roles.rose.light, '#FFD36B', colors.white][index % 3] as string;
    return (
      disc(x - 8, sill.y + 2, 9, '#6FC07A') +
      disc(x + 8, sill.y + 3, 8, '#8AD38C') +
      disc(x, sill.y - 4, 7.5, tint) +
      disc(x, sill.y - 4, 2.8, roles.honey.base)
    );
  });
  return whole(
    [
      `<path d="${gap}${hole}" fill="${colors.white}" fill-rule="evenodd" stroke="${colors.white}" stroke-width="10" stroke-linejoin="round"/>`,
      `<path d="${hole}" fill="none" stroke="${colors.lip}" stroke-width="3"/>`,
      rounded(glass, 14, shine),
      ...flowers,
      rounded(inset(sill, 0, 6, 0, 0), 10, '#A96F49'),
      rounded(inset(sill, 0, 0, 0, 5), 10, '#CB9064'),
    ].join(''),
  );
}

/** The counter in front of the NPC. The room's progress or a button is placed on it. */
function counter(role: keyof typeof tops): Picture {
  const area = box(porch.x - 12, 302, porch.width + 24, 98);
  return whole(
    [
      shadow(area, 22, 'card'),
      rounded(inset(area, 0, 10, 0, 0), 22, tops[role].foot),
      rounded(inset(area, 0, 0, 0, 9), 22, porcelain),
      rounded(inset(area, 8, 8, 8, 17), 16, tops[role].face),
    ].join(''),
    12,
  );
}

const tops = {
  light: { foot: '#C9A57C', face: '#FBEBD3' },
  dark: { foot: '#9A88B4', face: '#E6DBF1' },
} as const;

/** Lilac cloth that covers the shop window while the room is locked. */
function cover(): Picture {
  const fabric = vertical([
    [0, '#E3D6F3'],
    [0.5, '#D3C3E8'],
    [1, '#C4B0DD'],
  ]);
  const area = inset(glass, -4);
  const folds = [0.2, 0.42, 0.64, 0.85].map((part, index) =>
    line(
      `M${shortNumber(area.x + area.width * part)} ${area.y + 16}q${index % 2 ? 9 : -9} ${area.height * 0.4} 0 ${area.height - 34}`,
      '#A48DC2',
      7,
      { opacity: 0.2 },
    ),
  );
  const petals = [0, 72, 144, 216, 288].map((turn) =>
    at(0, 0, oval(0, -15, 10.5, 13.5, colors.white), turn),
  );
  return whole(
    rounded(inset(area, 0, 6, 0, 0), 20, '#A48DC2') +
      rounded(inset(area, 0, 0, 0, 7), 20, fabric) +
      folds.join('') +
      group(
        { opacity: 0.7 },
        at(area.x + area.width / 2, area.y + area.height / 2, petals.join('')),
      ) +
      disc(area.x + area.width / 2, area.y + area.height / 2, 8, '#C7B1DF'),
  );
}

const awningArea = box(0, 18, width, 92);

const awning = (role: RoleName): Picture => ({
  ...whole(awningCloth(awningArea, { stripes: 11, role, rail: true })),
  overhang: [8, 8, 8, 10],
});

/** Draws a cord with lamps below the lower edge of the awning. */
function lamps(areLit: boolean): Picture {
  const spots = Array.from({ length: 8 }, (_, index) => {
    const part = index / 7;
    return { x: 40 + 600 * part, y: 112 + 16 * Math.abs(Math.sin(part * Math.PI * 3.5)) };
  });
  const light = radial([
    [0, '#FFE680', 0.9],
    [0.4, '#FFDD6B', 0.35],
    [1, '#FFD36B', 0],
  ]);
  const cord = spots.map(
    ({ x, y }, index) => `${index ? 'L' : 'M'}${shortNumber(x)} ${shortNumber(y)}`,
  );
  return {
    ...whole(
      [
        line(cord.join(''), colors.ink, 2.5, { opacity: 0.35 }),
        ...spots.map(({ x, y }) =>
          [
            areLit ? disc(x, y + 9, 30, light) : '',
            rounded(box(x - 4, y - 2, 8, 7), 2, colors.soft),
            disc(x, y + 11, 8.5, areLit ? '#FFF3B0' : '#BBAACD'),
            disc(x - 2.5, y + 8, 2.6, colors.white, { opacity: areLit ? 1 : 0.5 }),
          ].join(''),
        ),
      ].join(''),
    ),
  };
}

const seal = (): Picture => ({
  width: 96,
  height: 96,
  overhang: shadowOverhang('card'),
  svg: [
    shadow(box(4, 4, 88, 88), 44, 'card'),
    disc(48, 48, 44, colors.white),
    disc(48, 48, 38, roles.jade.base),
    icon('star', 48, 47, 54),
  ].join(''),
});

/** A sign that hangs on the awning, for the shop's name. */
function sign(): Picture {
  const area = box(0, 0, 96, 66);
  return {
    width: area.width,
    height: area.height,
    overhang: shadowOverhang('card'),
    slice: [40, 0, 40, 0],
    svg: [
      shadow(area, 28, 'card'),
      rounded(inset(area, 0, 8, 0, 0), 28, colors.lip),
      rounded(inset(area, 0, 0, 0, 7), 28, porcelain),
      rounded(inset(area, 6, 6, 6, 13), 22, '#FFF6E6'),
    ].join(''),
  };
}

export const shopPictures: Pictures = {
  ...Object.fromEntries(Object.entries(walls).map(([name, look]) => [`wall-${name}`, wall(look)])),
  ...Object.fromEntries(
    (['rose', 'jade', 'honey', 'sky', 'mute'] as const).map((role) => [
      `awning-${role}`,
      awning(role),
    ]),
  ),
  frame: frame(),
  'counter-light': counter('light'),
  'counter-dark': counter('dark'),
  cover: cover(),
  'lamps-on': lamps(true),
  'lamps-off': lamps(false),
  seal: seal(),
  sign: sign(),
};
