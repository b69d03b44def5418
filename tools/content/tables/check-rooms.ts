/*
 * Reports rooms whose place in the order, chapter, lines of objects or progress steps don't fit
 * together. Both modules go through the same steps: a room is compared with the row before it,
 * then with the chapters and objects that name it. Faults go to `set.report` and the checks go on,
 * so one room can bring several.
 */
import type { TableSet } from './table-set';

/**
 * Each entry gives the tables of rooms, objects and chapters, in the order in which `checkRooms`
 * unpacks them.
 */
const modules = [
  ['lockAreas', 'scenes', 'chapters'],
  ['challengeLockAreas', 'challengeScenes', 'challengeChapters'],
] as const;

/**
 * A room's objects form lines: in each line, players build one object after the other. The room
 * screen has space for five lines, and can't show a line with a single object.
 */
const maxLines = 5;

export function checkRooms(set: TableSet): void {
  for (const [rooms, objects, chapters] of modules) {
    const rows = set.tables[rooms] ?? [];
    rows.forEach((room, index) => {
      // The first room has no row before it, so its `exunlockArea` must be "0".
      const before = rows[index - 1]?.id ?? '0';
      // Each cup has only one room, which comes after no other.
      const follows = rooms === 'lockAreas' ? before : '0';
      if (room.exunlockArea !== follows) {
        const advice = `Use "${follows}"${follows === '0' ? '' : ', the room before it'}`;
        set.report(rooms, room, `exunlockArea is "${room.exunlockArea}"`, advice);
      }
      // Ids are compared as text, which matches their numeric order only for equal lengths: "9"
      // would come after "10".
      if (index > 0 && (before.length !== room.id?.length || before >= room.id)) {
        const advice = 'Give each room a higher id than the one before, with as many digits';
        set.report(rooms, room, `its id is not higher than "${before}"`, advice);
      }
      const listed = (set.tables[chapters] ?? []).filter(({ belongArea }) =>
        belongArea?.includes(room.id ?? ''),
      );
      if (listed.length !== 1) {
        const reason = `it belongs to ${listed.length} chapters`;
        set.report(
          rooms,
          room,
          reason,
          `List it in the belongArea of exactly one row of ${chapters}`,
        );
      }

      // Objects can hold the room's id as a number, as in 11 for "11".
      const own = (set.tables[objects] ?? []).filter((row) => String(row.belongArea) === room.id);
      const heads = own.filter(({ unlockType }) => !unlockType);
      if (heads.length === 0 || heads.length > maxLines) {
        const reason = `it has ${heads.length} objects without unlockType, which each begin a series of objects to build`;
        set.report(rooms, room, reason, `Use 1 to ${maxLines} of them`);
      }
      for (const head of heads) {
        if (own.some(({ unlockType }) => unlockType === head.id)) continue;
        set.report(
          objects,
          head,
          'no object is built after it',
          `Add an object whose unlockType is "${head.id}"`,
        );
      }
      // The first count is compared with 0. With 3 objects, 1, 3 passes, but 2, 2 doesn't rise and
      // 4 is too high.
      const counts = room.unlockprogress?.map(Number) ?? [];
      if (counts.some((count, place) => count > own.length || count <= (counts[place - 1] ?? 0))) {
        const reason = `unlockprogress is ${counts.join(', ')}, which players can't reach in this order`;
        set.report(
          rooms,
          room,
          reason,
          `Use ascending numbers up to ${own.length}, the number of its objects`,
        );
      }
    });
  }
}
