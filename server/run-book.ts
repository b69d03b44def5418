import { DAY } from '../src/core/calendar-time';
import type { pbMsg } from '../src/protocol/messages';
import { activityTypeOfRun, type Calendar, calendarDay, isOpen, type Run } from './calendar';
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
  oneRunPerType(now: number): Run[] {
    const types = new Set([...this.calendar.types, ...this.runs.map(({ type }) => type)]);
    return [...types].flatMap(
      (type) => this.shownOrNextRun(type, now) ?? lastRunOfType(this.runs, type) ?? [],
    );
  }

  /** The run that is shown at that time; its own times tell whether it can be played. */
  shownRun(type: pbMsg.EnActivityType, time: number): Run | null {
    const run = this.shownOrNextRun(type, time);
    return run && run.startShowTime <= time ? run : null;
  }

  /** The run that can be played at that time. */
  openRun(type: pbMsg.EnActivityType, time: number): Run | null {
    const run = this.shownRun(type, time);
    return run && isOpen(run, time) ? run : null;
  }

  /** Null for an id that no run has, such as one that a client made up. */
  runById(id: number): Run | null {
    const known = this.stored.find(({ activityId }) => activityId === id);
    if (known) return known;
    const next = this.shownOrNextRun(activityTypeOfRun(id), this.seenAt);
    return next?.activityId === id ? next : null;
  }

  /** Those that have left the screen, and may still owe something to players who are away. */
  runsToSettle(now: number): Run[] {
    return this.runs.filter(({ endShowTime, isSettled }) => endShowTime <= now && !isSettled);
  }

  /**
   * Comes before all that happens at that time, so that no player begins what could be forgotten.
   * Returns whether a day has begun since the last time; runs open and close at no other moment.
   */
  async updateOnNewDay(now: number): Promise<boolean> {
    await this.lastChange;
    if (calendarDay(now) === calendarDay(this.seenAt)) return false;
    await this.updateStored((runs) => this.updateRuns(now, runs));
    const isNews = calendarDay(now) !== calendarDay(this.seenAt);
    this.seenAt = now;
    return isNews;
  }

  /** The last of each kind stays: players who come late learn from it that theirs is over. */
  markSettled(settled: readonly Run[]): Promise<void> {
    const ids = new Set(settled.map(({ activityId }) => activityId));
    return this.updateStored((runs) => {
      const marked = runs.map((run) =>
        ids.has(run.activityId) ? { ...run, isSettled: true } : run,
      );
      return marked.filter((run) => !run.isSettled || run === lastRunOfType(marked, run.type));
    });
  }

  private get runs(): readonly KnownRun[] {
    return this.stored.filter((run) => !isFarAhead(run, this.seenAt));
  }

  private shownOrNextRun(type: pbMsg.EnActivityType, time: number): Run | null {
    const known = this.runs.filter((run) => run.type === type);
    const shown = known.findLast((run) => run.startTime <= time && time < run.endShowTime);
    // The clock may have been set back a little.
    const ahead = known.find((run) => run.startTime > time);
    return shown ?? ahead ?? this.calendar.shownOrNextRun(type, time, known.at(-1));
  }

  /** Closes and adds what has to be since these were stored. */
  private updateRuns(now: number, runs: readonly KnownRun[]): readonly KnownRun[] {
    const isOff = this.calendar.types.length === 0;
    const ahead = runs.filter((run) => isFarAhead(run, now));
    const current = runs
      .filter((run) => !ahead.includes(run))
      .map((run) => (isOff && run.endShowTime > now ? closeRun(now, run) : run));
    for (const type of this.calendar.types) {
      const next = this.calendar.shownOrNextRun(type, now, lastRunOfType(current, type));
      if (next && next.startTime <= now) current.push(next);
    }
    return [...current, ...ahead];
  }

  /** One after the other. What could not be stored has not happened. */
  private updateStored(update: (runs: readonly KnownRun[]) => readonly KnownRun[]): Promise<void> {
    const change = this.lastChange.then(async () => {
      this.stored = await this.store.transact(async (transaction) => {
        const runs = (await books.getIfIntact(transaction, BOOK)) ?? [];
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

const lastRunOfType = (
  runs: readonly KnownRun[],
  type: pbMsg.EnActivityType,
): KnownRun | undefined => runs.findLast((run) => run.type === type);

function closeRun(now: number, run: KnownRun): KnownRun {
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
