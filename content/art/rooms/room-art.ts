import type { BoneKeys } from '../../../src/engine/assets/format';
import type { Point } from '../../../src/engine/base/geometry';
import { boundsOf } from '../../../src/engine/base/geometry';
import { cupRooms } from '../../tables/rooms';
import type { Pictures } from '../picture';
import type { Box } from '../svg';
import { dustBalls, silhouette } from './silhouette';

/*
 * What a room consists of. Everything is drawn where it stands, in the room's own units, with y
 * down. The room, its thumbnail and its moving parts can therefore use the same drawings.
 */

/** A picture that moves as a whole. */
export interface Part {
  readonly name: string;
  /** The solid part, without shadows. It stands on its lower edge, or hangs from its upper one. */
  readonly area: Box;
  readonly svg: string;
  /**
   * Light that the part throws on things behind it. The object's icon in the list of builds leaves
   * it out.
   */
  readonly glow?: string;
  /** How far shadow and glow reach beyond `area`; 36 if omitted. */
  readonly reach?: number;
  /**
   * How the part appears: "up" grows it from its lower edge, "down" from its upper edge, "falling"
   * drops it from above, and "light" fades it in. It is "up" if omitted. The player sees the whole
   * motion only of `extra` parts and of light. Other parts are already there when the smoke clears,
   * and just spring up a little.
   */
  readonly comes?: 'up' | 'down' | 'falling' | 'light';
  /** Whether the part appears together with the previous part, not a moment later. */
  readonly together?: boolean;
  /** Whether the part stands behind the parts that were built before it. */
  readonly behind?: boolean;
  /**
   * Whether the part is only an addition to what the player has paid for. The silhouette, the icon
   * in the list and the sparks leave such parts out.
   */
  readonly extra?: boolean;
  /** How the part moves by itself after it has appeared. The motion must end as it began. */
  readonly life?: BoneKeys;
  /**
   * The point round which the part turns and grows. If omitted, it is the middle of the lower edge,
   * or of the upper one if the part hangs.
   */
  readonly pivot?: Point;
  /** Other pictures that `life` may show in place of this one, by name. */
  readonly looks?: Readonly<Record<string, string>>;
}

/** An object of the room, with everything that is built at its place, step by step. */
export interface Furniture {
  readonly name: string;
  /** The point at which the object's price marker hangs. */
  readonly anchor: Point;
  /** Whether the object lies in water, where no dust gathers. */
  readonly isAfloat?: boolean;
  readonly steps: readonly (readonly Part[])[];
}

export interface RoomArt {
  readonly id: number;
  /** Draws the part of the wall and the floor that lies in `area`. */
  readonly shell: (area: Box) => string;
  /** Things at both sides of the room that only wide screens show. */
  readonly sides?: string;
  /** Snowflakes that fall in front of everything. */
  readonly snow?: Pictures;
  /**
   * The room's objects, from the back to the front. `place` is an object's index in the table of
   * rooms.
   */
  readonly furniture: readonly (Furniture & { readonly place: number })[];
}

export function roomFolder({ id }: RoomArt): string {
  const isCup = cupRooms.some((room) => room.id === id);
  return `remote/${isCup ? '-cuproom' : '-rooms'}/-room${id}`;
}

/** Returns the path that the skeleton and the atlas of an object have in common. */
export const furnitureAssetPath = (room: RoomArt, { name }: Furniture): string =>
  `${roomFolder(room)}/-spines/${name}/${name}`;

export function findFurniture({ id, furniture }: RoomArt, name: string): Furniture {
  const object = furniture.find((one) => one.name === name);
  if (!object)
    throw new Error(
      `Room ${id} has no object called "${name}". It has: ${furniture.map((one) => one.name).join(', ')}.`,
    );
  return object;
}

/**
 * Draws the silhouette that takes an object's place until something is built there. It has the
 * shape of the object's first step.
 */
export function furnitureSilhouette({ steps: [first = []], isAfloat }: Furniture): {
  area: Box;
  svg: string;
} {
  const parts = first.filter(({ extra }) => !extra);
  const area = boundsOf(parts.map((part) => part.area));
  const body = silhouette(parts.map(({ svg }) => svg).join(''), area);
  return { area, svg: isAfloat ? body : body + dustBalls(area) };
}

/**
 * Draws all objects of a room. `builtSteps` returns how many steps of an object are built.
 * Objects without any are drawn as silhouettes.
 */
export function furnitureSvg(
  { furniture }: RoomArt,
  builtSteps: (place: number) => number,
): string {
  return furniture
    .map((object) => {
      const parts = object.steps.slice(0, builtSteps(object.place)).flat();
      if (parts.length === 0) return furnitureSilhouette(object).svg;
      return [...parts.filter(({ behind }) => behind), ...parts.filter(({ behind }) => !behind)]
        .map(({ glow = '', svg }) => glow + svg)
        .join('');
    })
    .join('');
}
