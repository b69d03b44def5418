import { boundsOf } from '../../../src/engine/base/geometry';
import type { Picture, Pictures } from '../picture';
import { at, box } from '../svg';
import { furnitureSvg, type Part, type RoomArt } from './room-art';
import { roomBounds } from './shell';

/** Width and height of an icon in the list of objects to build. */
const size = 88;
/**
 * Empty border round an icon. Without this space, nested blurs abort the renderer. The build trims
 * most of the border again.
 */
const reach = 30;

/** Returns an icon for each step that can be built, for the list in which the player chooses. */
export const roomIcons = ({ furniture }: RoomArt): Pictures =>
  Object.fromEntries(
    furniture.flatMap(({ place, steps }) =>
      steps.map((parts, step) => {
        const bought = gathered(parts.filter(({ extra }) => !extra));
        const area = boundsOf(bought.map((part) => part.area));
        const scale = Math.min(size / area.width, size / area.height, 1.1);
        const svg = at(
          size / 2 - (area.x + area.width / 2) * scale,
          size / 2 - (area.y + area.height / 2) * scale,
          bought.map((part) => part.svg).join(''),
          0,
          scale,
        );
        const picture: Picture = {
          width: size,
          height: size,
          overhang: [reach, reach, reach, reach],
          svg,
        };
        return [`build_${place + 1}_${step + 1}`, picture];
      }),
    ),
  );

/**
 * Closes the gaps between parts, because small things that stand far apart would be tiny in an
 * icon.
 */
function gathered(parts: readonly Part[]): Pick<Part, 'area' | 'svg'>[] {
  const moves = new Map<Part, number>();
  let end = Math.min(...parts.map(({ area }) => area.x));
  let moved = 0;
  for (const part of [...parts].sort((one, other) => one.area.x - other.area.x)) {
    moved += Math.max(part.area.x - moved - end - 12, 0);
    moves.set(part, moved);
    end = Math.max(end, part.area.x - moved + part.area.width);
  }
  return parts.map((part) => {
    const left = moves.get(part) ?? 0;
    if (left === 0) return part;
    return { area: { ...part.area, x: part.area.x - left }, svg: at(-left, 0, part.svg) };
  });
}

/** Returns wall and floor in a size that fits screens of every shape. */
export const roomShell = ({ shell, sides = '' }: RoomArt): Picture => ({
  width: roomBounds.width,
  height: roomBounds.height,
  svg: at(-roomBounds.x, -roomBounds.y, shell(roomBounds) + sides),
});

/** The area of a room that is visible in pictures of the whole room. */
export const roomView = box(0, 236, 750, 1110);

const finishedRooms = new Map<RoomArt, Picture>();

/**
 * Returns the room with everything built, for pictures that are cut out of it. It is always the
 * same object for the same room, so that the build draws it only once.
 */
export function finishedRoom(art: RoomArt): Picture {
  const picture = finishedRooms.get(art) ?? {
    width: roomView.width,
    height: roomView.height,
    svg: at(
      0,
      -roomView.y,
      art.shell(roomView) + furnitureSvg(art, () => Number.POSITIVE_INFINITY),
    ),
  };
  finishedRooms.set(art, picture);
  return picture;
}

/**
 * A small picture of the finished room, for the map and the list of cups. It must show the whole
 * room: if its edge cut through a blurred shape, the process that draws it could crash.
 */
export function roomThumbnail(art: RoomArt): Picture {
  const width = 240;
  const scale = width / roomView.width;
  return {
    width,
    height: Math.round(roomView.height * scale),
    svg: at(0, 0, finishedRoom(art).svg, 0, scale),
  };
}
