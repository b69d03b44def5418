import { DAY } from '../src/core/calendar-time';
import type { pbMsg } from '../src/protocol/messages';
import { type Calendar, dayOf, isOpen, kindOf, type Run } from './calendar';
import { Documents } from './store/documents';
import type { Store } from './store/store';

interface KnownRun extends Run {
  /** Nobody is owed anything for it any more. */
  readonly isSettled?: boolean;
}

const books = new Documents<readonly KnownRun[]>('runs');
const BOOK = 'all';

/**
 * Which runs of the activities there are. What has begun is remembered, and goes on as it began
 * until its end, whatever the calendar says by then; only an empty calendar closes it.
 */
export class RunBook {
  /** In the order in which they opened. */
  private stored: readonly KnownRun[] = [];
  /** When the runs were last looked through. */
  private seenAt = Number.NaN;
  private lastChange: Promise<unknown> = Promise.resolve();

  constructor(
    private readonly store: Store,
    private readonly calendar: Calendar,
  ) {}

  /** One run of each kind: the one that is shown, or else the next, or else the last. */
  list(now: number): Run[] {
    const types = new Set([...this.calendar.types, ...this.runs.map(({ type }) => type)]);
    return [...types].flatMap((type) => this.runFrom(type, now) ?? lastOf(this.runs, type) ?? []);
  }

  /** The run that is shown at that time; its own times tell whether it can be played. */
  runAt(type: pbMsg.EnActivityType, time: number): Run | null {
    const run = this.runFrom(type, time);
    return run && run.startShowTime <= time ? run : null;
  }

  /** The run that can be played at that time. */
  openRun(type: pbMsg.EnActivityType, time: number): Run | null {
    const run = this.runAt(type, time);
    return run && isOpen(run, time) ? run : null;
  }

  /** Null for an id that no run has, such as one that a client made up. */
  runById(id: number): Run | null {
    const known = this.stored.find(({ activityId }) => activityId === id);
    if (known) return known;
    const next = this.runFrom(kindOf(id), this.seenAt);
    return next?.activityId === id ? next : null;
  }

  /** Those that have left the screen, and may still owe something to players who are away. */
  closed(now: number): Run[] {
    return this.runs.filter(({ endShowTime, isSettled }) => endShowTime <= now && !isSettled);
  }

  /**
   * Comes before all that happens at that time, so that no player begins what could be forgotten.
   * Returns whether a day has begun since the last time; runs open and close at no other moment.
   */
  async keepUp(now: number): Promise<boolean> {
    await this.lastChange;
    if (dayOf(now) === dayOf(this.seenAt)) return false;
    await this.change((runs) => this.runsAsOf(now, runs));
    const isNews = dayOf(now) !== dayOf(this.seenAt);
    this.seenAt = now;
    return isNews;
  }

  /** The last of each kind stays: players who come late learn from it that theirs is over. */
  settle(settled: readonly Run[]): Promise<void> {
    const ids = new Set(settled.map(({ activityId }) => activityId));
    return this.change((runs) => {
      const marked = runs.map((run) =>
        ids.has(run.activityId) ? { ...run, isSettled: true } : run,
      );
      return marked.filter((run) => !run.isSettled || run === lastOf(marked, run.type));
    });
  }

  private get runs(): readonly KnownRun[] {
    return this.stored.filter((run) => !isFarAhead(run, this.seenAt));
  }

  private runFrom(type: pbMsg.EnActivityType, time: number): Run | null {
    const known = this.runs.filter((run) => run.type === type);
    const shown = known.findLast((run) => run.startTime <= time && time < run.endShowTime);
    // The clock may have been set back a little.
    const ahead = known.find((run) => run.startTime > time);
    return shown ?? ahead ?? this.calendar.runFrom(type, time, known.at(-1));
  }

  /** Closes and adds what has to be since these were stored. */
  private runsAsOf(now: number, runs: readonly KnownRun[]): readonly KnownRun[] {
    const isOff = this.calendar.types.length === 0;
    const ahead = runs.filter((run) => isFarAhead(run, now));
    const current = runs
      .filter((run) => !ahead.includes(run))
      .map((run) => (isOff && run.endShowTime > now ? closedAt(now, run) : run));
    for (const type of this.calendar.types) {
      const next = this.calendar.runFrom(type, now, lastOf(current, type));
      if (next && next.startTime <= now) current.push(next);
    }
    return [...current, ...ahead];
  }

  /** One after the other. What could not be stored has not happened. */
  private change(update: (runs: readonly KnownRun[]) => readonly KnownRun[]): Promise<void> {
    const change = this.lastChange.then(async () => {
      this.stored = await this.store.transact(async (transaction) => {
        const runs = (await books.getIntact(transaction, BOOK)) ?? [];
        const updated = update(runs);
        if (JSON.stringify(updated) !== JSON.stringify(runs)) {
          books.put(transaction, BOOK, updated);
        }
        return updated;
      });
    });
    this.lastChange = change.catch(() => {});
    return change;
  }
}

/**
 * It began while the clock was wrong, or the clock is wrong now. Nobody can tell, so it is left out of
 * everything until its time comes, and players find their run again once the clock is right.
 */
const isFarAhead = ({ startTime }: Run, now: number): boolean => startTime > now + DAY;

const lastOf = (runs: readonly KnownRun[], type: pbMsg.EnActivityType): KnownRun | undefined =>
  runs.findLast((run) => run.type === type);

function closedAt(now: number, run: KnownRun): KnownRun {
  const { startShowTime, startTime, endTime } = run;
  const until = (time: number) => Math.min(time, now);
  return {
    ...run,
    startShowTime: until(startShowTime),
    startTime: until(startTime),
    endTime: until(endTime),
    endShowTime: now,
  };
}
