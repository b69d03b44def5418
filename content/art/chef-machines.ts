/*
 * Draws the oven and the juicer in layers, joins these into still pictures, and adds a worktop and
 * glasses of juice. Bodies and the lid share one canvas and need no offset, whereas fire and juice
 * have smaller canvases and are moved into place by `machinePictures`. Those offsets have to agree
 * with the bodies drawn here and with the measures in chef-machine-motion. `glassOfJuice` stands
 * apart from the machines and returns bare markup instead of a `Picture`.
 */
import { glazedPlate, highlight, shade } from './light';
import { colors, roles } from './palette';
import type { Picture } from './picture';
import { at, box, clipped, disc, icon, line, oval, radial, rounded, shape, vertical } from './svg';

/**
 * Size of the machines' pictures. Most moving parts have the same size, so that they line up with
 * the machine when both are placed at the same point.
 */
export const machineSize = { width: 180, height: 150 } as const;

const part = (...svg: string[]): Picture => ({ ...machineSize, svg: svg.join('') });
const { honey, rose, jade, sky } = roles;

// ---- the oven: a dome of bricks ----

const dome = 'M12 134C12 62 44 26 90 26S168 62 168 134Z';
/**
 * Outline of an arch around x 90 with its feet at y 134. `side` is both half the width and the
 * radius of the curve, and `top` is the highest point: arch(35, 66) runs up from x 55 to y 101,
 * curves over to x 125 and comes down again.
 */
const arch = (side: number, top: number) =>
  `M${90 - side} 134V${top + side}a${side} ${side} 0 0 1 ${2 * side} 0V134Z`;
const brick = vertical([
  [0, '#FFB07C'],
  [0.6, '#F0764E'],
  [1, '#DB5A3E'],
]);
/**
 * Some of these lines reach beyond the dome, so they have to be clipped to it. The upright joints
 * shift from row to row as in real brickwork.
 */
const joints =
  'M20 54H160M10 80H170M10 107H170M74 28V54M108 28V54M54 54V80M126 54V80M34 80V107M146 80V107M26 107V134M154 107V134';

/**
 * The chimney comes first so that the dome hides its foot, and the slab comes last to cover the
 * lower ends of the arches. The mouth stays dark, since the fire is a layer of its own.
 */
export const ovenBody = part(
  rounded(box(118, 10, 28, 50), 5, '#C9503A'),
  rounded(box(113, 3, 38, 14), 7, colors.cream),
  shape(dome, brick),
  clipped(dome, line(joints, '#B8452F', 2.5, { opacity: 0.45 })),
  highlight(44, 44, 1.5),
  shape(arch(48, 56), colors.crust),
  shape(arch(46, 54), colors.cream),
  shape(
    arch(35, 66),
    vertical([
      [0, '#3A1A30'],
      [1, '#7A3030'],
    ]),
  ),
  rounded(box(2, 132, 176, 18), 9, colors.crust),
  rounded(box(2, 129, 176, 16), 8, colors.cream),
);

/**
 * Placed at 54, 66 it is centred on x 90 and ends at y 130. That is 20 above the lower edge of the
 * machine, the same as `inside` of the oven in chef-machine-motion.
 */
export const ovenFire: Picture = {
  width: 72,
  height: 64,
  svg:
    oval(
      36,
      38,
      36,
      26,
      radial([
        [0, honey.light, 0.9],
        [1, honey.base, 0],
      ]),
    ) + icon('fire', 36, 36, 54),
};

// ---- the juicer: a jug on a motor ----

const jug = 'M44 22H136L124 96Q123 102 116 102H64Q57 102 56 96Z';

export const juicerBody = part(
  line('M132 36C166 34 162 82 124 84', sky.edge, 11),
  line('M132 35C165 33 161 80 124 82', sky.light, 7),
  shape(
    jug,
    vertical([
      [0, '#F2FBFF'],
      [1, '#C4E8FB'],
    ]),
    { stroke: '#7DBBE6', 'stroke-width': 3, 'stroke-linejoin': 'round' },
  ),
  glazedPlate(box(32, 98, 116, 52), 18, 'jade', 7),
  disc(90, 122, 15, jade.edge),
  disc(90, 120, 14, colors.cream),
  line('M90 120L96 112', rose.base, 4),
  disc(120, 122, 5, honey.light),
);

/**
 * Slightly narrower than the jug, so that its walls stay visible at both sides. At 50, 48 it ends
 * 50 above the machine's lower edge, which matches `inside` of the juicer's rig.
 */
export const juicerJuice: Picture = {
  width: 80,
  height: 52,
  svg:
    shape(
      'M2 6Q20 -2 40 6T78 6L70 47Q69 51 64 51H16Q11 51 10 47Z',
      vertical([
        [0, honey.light],
        [1, '#FF8A2B'],
      ]),
    ) +
    [
      [26, 24, 4],
      [50, 34, 5],
      [56, 17, 3],
      [34, 41, 2.5],
    ]
      .map(([x = 0, y = 0, r = 0]) => disc(x, y, r, colors.white, { opacity: 0.55 }))
      .join(''),
};

/**
 * The white streak is a reflection on the jug. It belongs to this layer because the lid is painted
 * after the juice, so the streak stays in front of it.
 */
export const juicerLid = part(
  line('M58 34L65 86', colors.white, 5, { opacity: 0.8 }),
  rounded(box(78, 1, 24, 14), 6, jade.edge),
  glazedPlate(box(36, 9, 108, 20), 9, 'jade', 4),
);

/** Each machine at work, as one still picture. */
export const machinePictures = {
  oven: part(ovenBody.svg, at(54, 66, ovenFire.svg)),
  juicer: part(juicerBody.svg, at(50, 48, juicerJuice.svg), juicerLid.svg),
};

/** Tiled worktop under a machine, as large as the four cells that it covers. */
export const worktop: Picture = {
  width: 198,
  height: 198,
  svg: [
    rounded(box(3, 6, 192, 190), 22, '#D9A066'),
    rounded(
      box(3, 2, 192, 188),
      22,
      vertical([
        [0, '#FFF8EA'],
        [1, '#FFE9C8'],
      ]),
    ),
    line('M12 50H186M12 96H186M52 10V120M99 10V120M146 10V120', '#F3D7AE', 2),
    shape('M3 122H195V168Q195 190 173 190H25Q3 190 3 168Z', '#EDBB80'),
    oval(99, 126, 84, 9, shade),
  ].join(''),
};

// ---- juices, for a picture of 80 × 80 ----

const tumbler = 'M17 20H59L54 72Q53 77 48 77H28Q23 77 22 72Z';
/**
 * All three glasses are centred on x 38 and open at y 20, so one position of straw, surface and
 * fruit suits each of them.
 */
const goblet =
  'M14 20H62C62 46 52 55 41 57V70H50Q54 77 48 77H28Q22 77 26 70H35V57C24 55 14 46 14 20Z';
const jar = 'M22 20H54V27Q61 31 61 40V68Q61 77 52 77H24Q15 77 15 68V40Q15 31 22 27Z';

/**
 * Juices differ in the glass and in the fruit on its rim, so that nobody has to distinguish them by
 * colour alone.
 */
const juices: Readonly<Record<string, readonly [glass: string, top: string, foot: string]>> = {
  carrot: [tumbler, '#FFB45C', '#F5761F'],
  blueberries: [tumbler, '#A994F5', '#5E48C4'],
  'ear-of-corn': [jar, '#FFF0A0', '#F7C83A'],
  tangerine: [goblet, '#FFD35C', '#FF9420'],
  tomato: [jar, '#FF8A7A', '#E03A3A'],
  'kiwi-fruit': [tumbler, '#CDEB6E', '#76B82E'],
  broccoli: [jar, '#7FD48A', '#2E9455'],
  avocado: [goblet, '#E4F2A8', '#A3C95A'],
  melon: [goblet, '#B4F5DA', '#3FC8A0'],
};

/**
 * `fruit` is both the key in `juices` and the name of the icon on the rim, so a new juice needs a
 * name that works for both.
 */
export function glassOfJuice(fruit: string): string {
  const look = juices[fruit];
  if (!look)
    throw new Error(`There is no juice of "${fruit}". Add its glass and colours to juices.`);
  const [glass, top, foot] = look;
  const drink = vertical([
    [0, top],
    [1, foot],
  ]);
  // The straw comes first and vanishes behind the opaque glass. The drink starts at y 29 and is
  // cut to the outline: in a goblet it ends at 58, just below the bowl, so the stem stays empty,
  // and in the others at 73, which leaves a thick bottom. The outline is drawn afterwards, over
  // the drink's edges.
  return [
    line('M36 40L31 9L19 4', rose.edge, 6),
    line('M36 40L31 9L19 4', rose.light, 3.5),
    shape(glass, '#EAF7FF'),
    clipped(
      glass,
      rounded(box(0, 29, 80, glass === goblet ? 29 : 44), 0, drink),
      oval(38, 29, 26, 3.5, colors.white, { opacity: 0.55 }),
    ),
    line(glass, '#8FBFE0', 2.2),
    line('M24 34L27 47', colors.white, 4, { opacity: 0.7 }),
    icon(fruit, 59, 24, 38),
  ].join('');
}
