import type { TableSet } from './table-set';

const modules = [
  ['lockAreas', 'scenes', 'chapters'],
  ['challengeLockAreas', 'challengeScenes', 'challengeChapters'],
] as const;

/** The room screen has places for five lines, and for no line of a single step. */
const maxLines = 5;

export function checkRooms(set: TableSet): void {
  for (const [rooms, objects, chapters] of modules) {
    const rows = set.tables[rooms] ?? [];
    rows.forEach((room, index) => {
      const before = rows[index - 1]?.id ?? '0';
      // Each cup has one room, which waits for no other.
      const follows = rooms === 'lockAreas' ? before : '0';
      if (room.exunlockArea !== follows) {
        const advice = `Let it follow "${follows}"`;
        set.report(rooms, room, `it follows "${room.exunlockArea}"`, advice);
      }
      if (index > 0 && (before.length !== room.id?.length || before >= room.id)) {
        const advice = 'Number rooms upwards with as many digits';
        set.report(rooms, room, 'its id does not come after the one before', advice);
      }
      const listed = (set.tables[chapters] ?? []).filter(({ belongArea }) =>
        belongArea?.includes(room.id ?? ''),
      );
      if (listed.length !== 1) {
        const reason = `it is in ${listed.length} chapters`;
        set.report(rooms, room, reason, `List it in one row of ${chapters}`);
      }

      const own = (set.tables[objects] ?? []).filter((row) => String(row.belongArea) === room.id);
      const heads = own.filter(({ unlockType }) => !unlockType);
      if (heads.length === 0 || heads.length > maxLines) {
        const reason = `it has ${heads.length} lines to build`;
        set.report(rooms, room, reason, `Give it 1 to ${maxLines}`);
      }
      for (const head of heads) {
        if (own.some(({ unlockType }) => unlockType === head.id)) continue;
        set.report(objects, head, 'nothing is built after it', 'Give its line a second step');
      }
      const counts = room.unlockprogress?.map(Number) ?? [];
      if (counts.some((count, place) => count > own.length || count <= (counts[place - 1] ?? 0))) {
        const reason = `unlockprogress ${counts.join(', ')} can't be reached in turn`;
        set.report(rooms, room, reason, `Use rising numbers up to ${own.length}`);
      }
    });
  }
}
