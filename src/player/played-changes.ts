import type { MessageClass, pbMsg } from '../protocol/messages';
import { type Areas, DataKeys, decodeAreas, pick } from './record-areas';
import { ResourceType } from './resource-type';

/** `BoxItemState.Unlock` */
const OPEN = 2;

/**
 * Names a field of the record that tells of play, as 'boardData.grids.item.id': something that the
 * player has done between these two states, and would miss. Null when all that is new has come by itself,
 * or by a look round: fields for which that always holds are marked `unplayed` in their .proto file.
 */
export function findPlay(before: Areas, after: Areas): string | null {
  const changed = DataKeys.filter((key) => before.get(key) !== after.get(key));
  const [old, present] = [read(pick(before, changed)), read(pick(after, changed))];
  // A new day renews much by itself. What was played before it has been saved apart.
  if (present.day > old.day) return null;
  return present.energy < old.energy ? 'energy' : compare(old.record, present.record);
}

/** Energy stands apart: it comes back by itself, but is only spent by play. */
function read(areas: readonly Uint8Array[]) {
  const record = decodeAreas(areas);
  const { resMap = [], onlineDay: day = 0 } = record.resourceData ?? {};
  const isEnergy = ({ type }: pbMsg.ResMap) => type === ResourceType.Power;
  const energy = resMap.find(isEnergy)?.value ?? 0;
  if (record.resourceData) record.resourceData.resMap = resMap.filter((one) => !isEnergy(one));
  return { record, energy, day };
}

/** The path of the first difference that tells of play, empty for the values themselves, or null. */
function compare(a: unknown, b: unknown): string | null {
  if (Array.isArray(a) && Array.isArray(b)) return compareLists(a, b);
  const kind = (a ?? b)?.constructor as MessageClass<Fields> | undefined;
  if (!kind?.playedFields) return a === b ? null : '';
  // What isn't there reads as a message in which nothing is set.
  return compareMessages(kind, (a ?? kind.create()) as Fields, (b ?? kind.create()) as Fields);
}

function compareLists(a: readonly unknown[], b: readonly unknown[]): string | null {
  // Ids are dropped once they are of no use any more.
  if (typeof (a[0] ?? b[0]) === 'string') return b.every((id) => a.includes(id)) ? null : '';
  for (let index = 0; index < Math.max(a.length, b.length); index++) {
    const place = compare(a[index], b[index]);
    if (place !== null) return place;
  }
  return null;
}

function compareMessages({ playedFields }: MessageClass, a: Fields, b: Fields): string | null {
  // Every run of an event begins by itself, and with nothing.
  if (a.activityId !== b.activityId || a.joinTimes !== b.joinTimes) return null;
  for (const name of playedFields) {
    const place = comesByItself(name, a, b) ? null : compare(a[name], b[name]);
    if (place !== null) return place ? `${name}.${place}` : name;
  }
  return null;
}

function comesByItself(name: string, a: Fields, b: Fields): boolean {
  // Some producers fill the free cells of an open board by themselves.
  if (name === 'item') return !a[name];
  // A box comes open by itself, but only taps empty it.
  if (name === 'unlockState') return b[name] === OPEN;
  if (name === 'produceCount') return !a.hasRecovered || Number(b[name]) >= Number(a[name]);
  return false;
}

type Fields = Readonly<Record<string, unknown>>;
