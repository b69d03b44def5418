import { leaf } from './cell';
import { blossom } from './effects';
import { type House, house } from './lane';
import { colors } from './palette';
import type { Picture, Pictures } from './picture';
import { stallNpcPictures } from './stall';
import { at, box, clipped, disc, group, icon, line, oval, rounded, shape, vertical } from './svg';

/*
 * The old house at the end of the lane, as it was found and as it will be. Both pictures have the
 * house on the same ground, so that one can replace the other.
 */
const width = 460;
const height = 560;
const ground = height - 24;

const walls: Pick<House, 'x' | 'width' | 'height' | 'windows'> = {
  x: 40,
  width: width - 80,
  height: 330,
  windows: 2,
};

const shadowBelow = oval(width / 2, ground, 212, 18, colors.ink, { opacity: 0.16 });

export function oldHouse(): Picture {
  const plank = (x: number, y: number, turn: number) =>
    at(
      x,
      y,
      rounded(box(-62, -9, 124, 20), 6, '#8C6A52') + rounded(box(-62, -9, 124, 15), 6, '#B08A6A'),
      turn,
    );
  const ivy = [
    [52, 300, 200],
    [66, 334, 150],
    [54, 372, 210],
    [74, 404, 160],
    [58, 440, 195],
    [80, 474, 140],
    [398, 250, -20],
    [412, 284, 30],
  ] as const;
  return {
    width,
    height,
    svg: [
      shadowBelow,
      house(ground, { ...walls, wall: '#DCD3D2', roof: '#A596AC' }),
      // The windows are dark: nobody has lit a lamp here for a long time.
      ...[167, 293].map((x) => rounded(box(x - 23, 298, 46, 55), 7, '#8B7C9B')),
      disc(width / 2, 170, 11, '#8B7C9B'),
      plank(230, 468, -14),
      plank(230, 500, 9),
      ...ivy.map(([x, y, turn], index) => leaf(x, y, 2.6, turn, index % 3 === 0)),
      icon('spider-web', 366, 226, 64, { opacity: 0.8 }),
    ].join(''),
  };
}

function newHouse(): Picture {
  return {
    width,
    height,
    svg: [
      shadowBelow,
      house(ground, { ...walls, wall: '#FFEBCB', roof: '#F08A94', shop: 'jade' }),
      icon('potted-plant', 86, ground - 40, 84),
      icon('potted-plant', 374, ground - 40, 84, { mirrored: true }),
    ].join(''),
  };
}

const roomWidth = 900;
const roomHeight = 1760;
const floor = 1150;

/** A room of the old house, with the light of one afternoon and the dust of many years. */
export function emptyRoom(): Picture {
  const paper = vertical([
    [0, '#C9D6CF'],
    [1, '#B7C6C3'],
  ]);
  const boards = vertical([
    [0, '#D8B99A'],
    [1, '#A98678'],
  ]);
  const light = vertical([
    [0, '#FFF3C8', 0.75],
    [1, '#FFF3C8', 0],
  ]);
  const stripes = Array.from({ length: 13 }, (_, index) =>
    rounded(box(index * 72 + 8, 0, 30, floor), 0, colors.white, { opacity: 0.14 }),
  );
  const planks = Array.from({ length: 9 }, (_, index) => {
    const y = floor + 26 + index * index * 8.4;
    return line(`M0 ${y}H${roomWidth}`, '#8E6B62', 4, { opacity: 0.35 });
  });
  // The wallpaper has kept its colour where pictures used to hang.
  const hung = (x: number, y: number, wide: number, high: number) =>
    rounded(box(x, y, wide, high), 8, '#DDE9DF', { opacity: 0.8 }) +
    disc(x + wide / 2, y - 12, 5, '#8E6B62');
  return {
    width: roomWidth,
    height: roomHeight,
    svg: [
      rounded(box(0, 0, roomWidth, floor), 0, paper),
      ...stripes,
      hung(560, 420, 130, 160),
      hung(716, 480, 92, 110),
      rounded(box(0, floor - 150, roomWidth, 150), 0, '#EFE7DF'),
      rounded(box(0, floor - 156, roomWidth, 14), 6, colors.white, { opacity: 0.8 }),
      rounded(box(0, floor, roomWidth, roomHeight - floor), 0, boards),
      rounded(box(0, floor - 16, roomWidth, 20), 0, '#CDBFB6'),
      ...planks,
      roomWindow(236, 360),
      shape(`M156 620L316 620L620 ${floor + 330}L190 ${floor + 330}Z`, light, { opacity: 0.8 }),
      icon('spider-web', 846, 190, 200, { opacity: 0.6 }),
      icon('spider-web', 60, 210, 130, { opacity: 0.5, turn: -80 }),
    ].join(''),
  };
}

function roomWindow(x: number, y: number): string {
  const glass = `M${x - 80} ${y}h160v240h-160z`;
  return [
    rounded(box(x - 100, y - 20, 200, 284), 18, '#E5D8CF'),
    clipped(
      glass,
      rounded(box(x - 80, y, 160, 240), 0, '#BFE6F2'),
      rounded(box(x - 80, y + 120, 160, 120), 0, '#FFE9C2'),
      disc(x - 30, y + 210, 60, '#9BD5B0'),
      disc(x + 50, y + 230, 70, '#B7E3CB'),
    ),
    line(`M${x} ${y}v240M${x - 80} ${y + 110}h160`, '#E5D8CF', 12),
    rounded(box(x - 116, y + 256, 232, 22), 9, colors.white, { opacity: 0.85 }),
  ].join('');
}

/** An open door that lets in the light of the lane. Visitors are shown in front of it. */
function openDoor(): Picture {
  const arch = 'M20 620V180A150 150 0 0 1 320 180V620Z';
  const day = vertical([
    [0, '#BFE9F2'],
    [0.6, '#FFF0CC'],
    [1, '#FFE0B0'],
  ]);
  return {
    width: 340,
    height: 620,
    svg: [
      group({ opacity: 0.55 }, disc(170, 320, 165, '#FFF3C8')),
      line(arch, colors.white, 30),
      shape(arch, day),
      clipped(arch, icon('deciduous-tree', 84, 470, 190), icon('deciduous-tree', 270, 500, 150)),
    ].join(''),
  };
}

const prop = (name: string, size: number): Picture => ({
  width: size,
  height: size,
  svg: icon(name, size / 2, size / 2, size),
});

/**
 * Pictures of the opening story's first page. They have an atlas of their own, because this page is
 * shown before the others have loaded.
 */
export const firstPagePictures: Pictures = {
  blossom: { width: 28, height: 28, svg: blossom(14, 14, 1, '#FFC445', '#FFEFB7') },
  key: prop('old-key', 120),
  luggage: prop('luggage', 190),
  ...Object.fromEntries(
    Object.entries(stallNpcPictures).filter(([name]) => name.startsWith('npc1/')),
  ),
};

export const laterPagePictures: Pictures = {
  'house/new': newHouse(),
  door: openDoor(),
  broom: prop('broom', 220),
  crate: prop('package', 180),
  pie: prop('pie', 130),
  bouquet: prop('bouquet', 140),
  teapot: prop('teapot', 130),
};
