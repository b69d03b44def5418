import type { NodeData, PropValue } from '../../../src/engine/assets/format';
import type { Point } from '../../../src/engine/base/geometry';
import { frame, node, sprite } from '../../kit';
import { cupRooms, objectId, rooms } from '../../tables/rooms';
import { solidArea } from './furniture-skeleton';
import { furnitureAssetPath, type Part, type RoomArt, roomFolder } from './room-art';
import { roomBounds as whole } from './shell';

/**
 * The section of a room that every screen shows, whatever its shape. It contains everything that
 * can be built.
 */
const important = { x: 0, y: 246, width: 750, height: 1090 };
const middle = { x: important.x + important.width / 2, y: important.y + important.height / 2 };

export const relativeToMiddle = ({ x, y }: { readonly x: number; readonly y: number }) => ({
  x: x - middle.x,
  y: middle.y - y,
});

/** Puzzles that the player solves before anything is built in the room. */
export interface Puzzles {
  readonly editor: Readonly<Record<string, PropValue>>;
  readonly nodes: readonly NodeData[];
  /** Files that the puzzles add to the room's folder. */
  readonly assets?: Readonly<Record<string, unknown>>;
}

/** Returns where the parts of a step appear, in relation to the object's node. */
function placeOfStep(step: readonly Part[], anchor: Point) {
  const { x, y, width, height } = solidArea(step);
  return { x: x - anchor.x, y: anchor.y - y - height, width, height };
}

/** Snowflakes that fall from above the upper edge of even the tallest screen. */
function snowfall(art: RoomArt): NodeData[] {
  const flakes = Object.keys(art.snow ?? {});
  if (flakes.length === 0) return [];
  const spriteFrames = flakes.map((name) => ({ $frame: `${roomFolder(art)}/bg/snow#${name}` }));
  return [node('snow', { y: 820, components: [['snowVfx', { spriteFrames }]] })];
}

/**
 * Returns the prefab of a room. The objects in it load their own pictures, so that the room itself
 * appears sooner.
 */
export function roomPrefab(art: RoomArt, puzzles: Puzzles = { editor: {}, nodes: [] }): NodeData {
  const { id, furniture } = art;
  const table = [...rooms, ...cupRooms].find((room) => room.id === id);
  if (!table)
    throw new Error(
      `Room ${id} is drawn, but the tables don't contain it. Add it to content/tables/rooms.ts.`,
    );
  const shell = relativeToMiddle({ x: whole.x + whole.width / 2, y: whole.y + whole.height / 2 });
  return node(
    'room',
    { components: [['RoomEditor', puzzles.editor]] },
    node(
      'fit',
      {
        width: important.width,
        height: important.height,
        components: [['FitScreen', { backdrop: { $to: 'shell' } }]],
      },
      sprite('shell', `${roomFolder(art)}/bg/shell`, {
        ...shell,
        width: whole.width,
        height: whole.height,
      }),
      ...furniture.map((object) => {
        const objectIds = object.steps.map((_, step) => objectId(table, object.place, step));
        const places = object.steps.map((step) => placeOfStep(step, object.anchor));
        const props = { objectIds, places, spinePath: furnitureAssetPath(art, object) };
        return node(
          object.name,
          {
            ...relativeToMiddle(object.anchor),
            components: [['Skeleton'], ['RoomObjectParent', props]],
          },
          node('anchor'),
        );
      }),
      ...snowfall(art),
      ...puzzles.nodes,
      node('smoke', {
        components: [['BuildSmoke', { puff: frame('gameassets/room/smoke_puff') }]],
      }),
    ),
  );
}
