import type { BoneKeys } from '../../../src/engine/assets/format';
import type { Point } from '../../../src/engine/base/geometry';
import { boundsOf } from '../../../src/engine/base/geometry';
import { cupRooms } from '../../tables/rooms';
import type { Pictures } from '../picture';
import type { Box } from '../svg';
import { dustBalls, silhouette } from './silhouette';

/*
 * What a room is made of. Everything is drawn where it stands, in the room's own units, y down: so
 * the room, its thumbnail and the moving parts come from the same drawings.
 */

/** A picture that moves as a whole. */
export interface Part {
  readonly name: string;
  /** The solid part, without shadows. It stands on the lower edge, or hangs from the upper one. */
  readonly area: Box;
  readonly svg: string;
  /** Light that it throws on what is behind it; icons have none. */
  readonly glow?: string;
  /** How far shadow and glow reach beyond the area; 36 when left out. */
  readonly reach?: number;
  /** How it comes: up from its foot (when left out), down from its top, from above, or as light. */
  readonly comes?: 'up' | 'down' | 'falling' | 'light';
  /** Comes together with the part before it, not a moment later. */
  readonly together?: boolean;
  /** Stands behind what was built before it. */
  readonly behind?: boolean;
  /** Comes along with what was paid for: icons and sparks leave it out. */
  readonly extra?: boolean;
  /** What it does by itself once it stands; it ends as it began. */
  readonly life?: BoneKeys;
  /** Turns and grows round this point in place of the middle of its foot or top. */
  readonly pivot?: Point;
  /** Other pictures that the life may show in its place, by name. */
  readonly looks?: Readonly<Record<string, string>>;
}

/** Things that are built one after the other at the same place. */
export interface Line {
  readonly name: string;
  /** Where its price hangs. */
  readonly anchor: Point;
  /** It lies in water, where no dust gathers. */
  readonly isAfloat?: boolean;
  readonly steps: readonly (readonly Part[])[];
}

export interface RoomArt {
  readonly id: number;
  /** Wall and floor, as much of them as the area shows. */
  readonly shell: (area: Box) => string;
  /** What stands beyond the middle, where only wide screens look. */
  readonly sides?: string;
  /** Flakes that fall over all of it. */
  readonly snow?: Pictures;
  /** From the back to the front, with their places in the table of rooms, from 0. */
  readonly lines: readonly (Line & { readonly place: number })[];
}

export function roomFolder({ id }: RoomArt): string {
  const isCup = cupRooms.some((room) => room.id === id);
  return `remote/${isCup ? '-cuproom' : '-rooms'}/-room${id}`;
}

/** Skeleton and atlas of a line have the same path. */
export const lineFolder = (room: RoomArt, { name }: Line): string =>
  `${roomFolder(room)}/-spines/${name}/${name}`;

export function findLine({ id, lines }: RoomArt, name: string): Line {
  const line = lines.find((one) => one.name === name);
  if (!line) throw new Error(`there is no "${name}" in room ${id}`);
  return line;
}

/** What stands in a line's place before anything is built: the silhouette of its first step. */
export function cutOut({ steps: [first = []], isAfloat }: Line): { area: Box; svg: string } {
  const parts = first.filter(({ extra }) => !extra);
  const area = boundsOf(parts.map((part) => part.area));
  const body = silhouette(parts.map(({ svg }) => svg).join(''), area);
  return { area, svg: isAfloat ? body : body + dustBalls(area) };
}

/** All that stands when so many steps of each line are built. */
export function furnitureSvg({ lines }: RoomArt, built: (place: number) => number): string {
  return lines
    .map((line) => {
      const parts = line.steps.slice(0, built(line.place)).flat();
      if (parts.length === 0) return cutOut(line).svg;
      return [...parts.filter(({ behind }) => behind), ...parts.filter(({ behind }) => !behind)]
        .map(({ glow = '', svg }) => glow + svg)
        .join('');
    })
    .join('');
}
