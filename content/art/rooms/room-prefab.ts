import type { NodeData, PropValue } from '../../../src/engine/assets/format';
import { node, sprite } from '../../kit';
import { cupRooms, objectId, rooms } from '../../tables/rooms';
import { furnitureAssetPath, type RoomArt, roomFolder } from './room-art';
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
        const props = { objectIds, spinePath: furnitureAssetPath(art, object) };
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
    ),
  );
}
