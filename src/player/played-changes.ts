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
  if (present.energy < old.energy) return 'energy';
  const comparison = new Comparison();
  comparison.compare('', old.record, present.record);
  return comparison.hasNewRun ? null : comparison.play;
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

/** Of two messages, field by field. */
class Comparison {
  /** The path of the first field that tells of play. */
  play: string | null = null;
  /** An event has begun or ended a run, which changes much by itself: it pays out, and clears up. */
  hasNewRun = false;

  compare(path: string, a: unknown, b: unknown): void {
    const kind = (a ?? b)?.constructor as MessageClass<Fields> | undefined;
    if (Array.isArray(a) && Array.isArray(b)) {
      this.compareLists(path, a, b);
    } else if (kind?.playedFields) {
      this.hasNewRun ||= isNewRun(a as Fields | null, b as Fields | null);
      // What isn't there reads as a message in which nothing is set.
      const [old, present] = [a ?? kind.create(), b ?? kind.create()] as [Fields, Fields];
      for (const name of kind.playedFields) {
        if (!comesByItself(name, old, present)) {
          this.compare(path ? `${path}.${name}` : name, old[name], present[name]);
        }
      }
    } else if (a !== b) {
      this.play ??= path;
    }
  }

  private compareLists(path: string, a: readonly unknown[], b: readonly unknown[]): void {
    if (typeof (a[0] ?? b[0]) === 'string') {
      // Ids are dropped once they are of no use any more.
      if (!b.every((id) => a.includes(id))) this.play ??= path;
      return;
    }
    for (let index = 0; index < Math.max(a.length, b.length); index++) {
      this.compare(path, a[index], b[index]);
    }
  }
}

function isNewRun(a: Fields | null | undefined, b: Fields | null | undefined): boolean {
  if (!a || !b) return false;
  const isPaidOut = (b.isSettled && !a.isSettled) || (b.isSettle && !a.isSettle);
  return Boolean(isPaidOut) || a.activityId !== b.activityId || a.joinTimes !== b.joinTimes;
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
