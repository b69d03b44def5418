import type { StoryPage } from '../texts/chapter-stories';
import { laneBackdrop } from './backdrop';
import { grandmother } from './grandmother';
import { lanePhoto } from './lane-photo';
import { npcBody, npcs } from './npc';
import { colors } from './palette';
import type { Picture, Pictures } from './picture';
import { roomArt } from './rooms';
import { furnitureSvg } from './rooms/room-art';
import { roomBounds } from './rooms/shell';
import { at, box, disc, icon, shape } from './svg';

const size = 600;
const corner = 20;
const side = size - 2 * corner;
const arc = (x: number, y: number) => `a${corner} ${corner} 0 0 1 ${x * corner} ${y * corner}`;
const outline = `M${corner} 0h${side}${arc(1, 1)}v${side}${arc(-1, 1)}h${-side}${arc(-1, -1)}v${-side}${arc(1, -1)}z`;

/** The part of a room that a page shows. As on the room's thumbnail, no object is cut off. */
const roomView = box(-180, 236, 1110, 1110);
const laneView = box(0, 250, 900, 900);

/** Props that no icon shows, by the name that a page uses. */
const drawnProps: Readonly<Record<string, string>> = { 'lane-photo': lanePhoto };

/** Returns the frames `page_1`, `page_2` … of a story's atlas. */
export const storyPages = (pages: readonly StoryPage[]): Pictures =>
  Object.fromEntries(pages.map((page, index) => [`page_${index + 1}`, photo(page)]));

/**
 * Draws one page as a photo. A pattern rounds its corners, because resvg aborts if a clip path
 * contains effects that lie far outside it.
 */
function photo(page: StoryPage): Picture {
  const tile = `id="photo" patternUnits="userSpaceOnUse" width="${size}" height="${size}"`;
  const pattern = `<pattern ${tile}>${scenery(page)}${people(page)}</pattern>`;
  return { width: size, height: size, svg: pattern + shape(outline, 'url(#photo)') };
}

function scenery({ scene, isBare }: StoryPage): string {
  const view = scene === 'lane' ? laneView : roomView;
  const scale = size / view.width;
  const inside = scene === 'lane' ? laneBackdrop().svg : roomScenery(scene, isBare);
  return at(-view.x * scale, -view.y * scale, inside, 0, scale);
}

function roomScenery(roomId: number, isBare = false): string {
  const art = roomArt.find(({ id }) => id === roomId);
  if (!art)
    throw new Error(`A story shows room ${roomId}, but content/art/rooms doesn't draw that room.`);
  const built = isBare ? 0 : Number.POSITIVE_INFINITY;
  return art.shell(roomBounds) + (art.sides ?? '') + furnitureSvg(art, () => built);
}

/**
 * Draws the cast along the lower edge, with the middle characters in front. A single character
 * stands at the left, so that the room stays visible.
 */
function people({ cast, prop }: StoryPage): string {
  const scale = cast.length > 3 ? 1.2 : 1.55;
  const step = cast.length === 2 ? 330 : Math.min(200, 460 / Math.max(1, cast.length - 1));
  const middle = cast.length === 1 ? 120 : size / 2;
  const figures = cast
    .map((id, index) => ({ id, offset: index - (cast.length - 1) / 2 }))
    .sort((one, other) => Math.abs(other.offset) - Math.abs(one.offset))
    .map(({ id, offset }) => {
      const figure =
        id === 'grandmother'
          ? grandmother
          : npcBody(npcs[id]).svg + icon(npcs[id].head, 60, 60, 120, { turn: offset < 0 ? 6 : -6 });
      return at(middle + offset * step - 60 * scale, size - 160 * scale, figure, 0, scale);
    });
  const [x, y] = cast.length > 2 ? [size - 100, 100] : [cast.length === 1 ? 270 : 300, size - 96];
  return figures.join('') + (prop ? shownProp(prop, x, y) : '');
}

function shownProp(prop: string, x: number, y: number): string {
  const drawn = drawnProps[prop];
  return (
    disc(x, y, 72, colors.white, { opacity: 0.85 }) +
    (drawn ? at(x, y, drawn, 8, 0.66) : icon(prop, x, y, 108, { turn: 8 }))
  );
}
