import { describe, expect, it } from 'vitest';
import { cupRooms, rooms, roomTables } from '../../tables/rooms';
import { roomArt } from '.';
import { furnitureSkeleton } from './furniture-skeleton';
import { bathroomPuzzles, ferryPuzzles, kitchenPuzzles } from './room-puzzles';

describe('the art of rooms', () => {
  it('contains every object and every step that the tables let the player build', () => {
    const inTables = [...rooms, ...cupRooms].map(({ id, lines }) => [
      id,
      lines.map(({ length }) => length),
    ]);
    const drawn = roomArt.map(({ id, furniture }) => [
      id,
      furniture.toSorted((a, b) => a.place - b.place).map(({ steps }) => steps.length),
    ]);
    expect(drawn).toEqual(inTables);
  });

  // If the tables contained a puzzle that the room can't show, the player could never solve it.
  it('contains every puzzle of the tables', () => {
    const drawn = { 1060002: kitchenPuzzles, 1060004: bathroomPuzzles, 1060008: ferryPuzzles };
    const shown = Object.entries(drawn).flatMap(([room, { editor }]) =>
      (editor.puzzles as { id: number }[]).map(({ id }) => [room, id]),
    );
    expect(shown).toEqual(roomTables.puzzles.map(({ room, puzzleID }) => [room, puzzleID]));
  });

  // Parts that move by themselves stand still for a while after each round. If they didn't end
  // where they began, they would visibly jump.
  const objects = roomArt.flatMap((room) =>
    room.furniture.map((object) => [object.name, room, object] as const),
  );
  it.each(objects)('ends each round of the motion at the %s as it began', (_, room, object) => {
    const { bones, animations } = furnitureSkeleton(room, object.name);
    expect(new Set(bones.map(({ name }) => name)).size).toBe(bones.length);
    const { bones: keys } = animations[`NormalIdle${object.steps.length}`]!;
    for (const { opacity, picture: _pictures, ...moves } of Object.values(keys)) {
      const visible = (opacity?.[0]?.[1] ?? 255) > 0;
      expect(opacity?.at(-1)?.[1]).toBe(opacity?.[0]?.[1]);
      if (!visible) continue;
      for (const list of Object.values(moves)) expect(list.at(-1)?.[1]).toBe(list[0]?.[1]);
    }
  });
});
