import { DAY } from '../src/core/calendar-time';
import type { pbMsg } from '../src/protocol/messages';
import {
  activityTypeOfRun,
  type Calendar,
  daysSinceCalendarStart,
  isOpen,
  type Run,
} from './calendar';
import { Documents } from './store/documents';
import type { Store } from './store/store';

interface KnownRun extends Run {
  /** Whether the run's results are settled for all players, even those who stay away. */
  readonly isSettled?: boolean;
}

const books = new Documents<readonly KnownRun[]>('runs');
const BOOK = 'all';

/**
 * Knows all runs of live events. A run that has begun is stored, and continues as planned even if
 * the calendar changes. Only an empty calendar closes it early.
 */
export class RunBook {
  /** The runs that have begun, in the order in which they opened. */
  private stored: readonly KnownRun[] = [];
  /** When the runs were last updated. */
  private seenAt = Number.NaN;
  private lastChange: Promise<unknown> = Promise.resolve();

  constructor(
    private readonly store: Store,
    private readonly calendar: Calendar,
  ) {}

  /**
   * Returns one run of each type: the run that is shown now. If there is none, returns the next
   * run, and otherwise the last one.
   */
  shownNextOrLastRuns(now: number): Run[] {
    const types = new Set([
      ...this.calendar.types,
      ...this.runsNotFarAhead.map(({ type }) => type),
    ]);
    return [...types].flatMap(
      (type) => this.shownOrNextRun(type, now) ?? lastRunOfType(this.runsNotFarAhead, type) ?? [],
    );
  }

  /**
   * Returns the run that is shown at `time`. Use `isOpen` to find out whether it can be played as
   * well.
   */
  shownRun(type: pbMsg.EnActivityType, time: number): Run | null {
    const run = this.shownOrNextRun(type, time);
    return run && run.startShowTime <= time ? run : null;
  }

  /** Returns the run that can be played at `time`. */
  findOpenRun(type: pbMsg.EnActivityType, time: number): Run | null {
    const run = this.shownRun(type, time);
    return run && isOpen(run, time) ? run : null;
  }

  /** Returns null if no run has this id, for example because a client made it up. */
  runById(id: number): Run | null {
    const known = this.stored.find(({ activityId }) => activityId === id);
    if (known) return known;
    const next = this.shownOrNextRun(activityTypeOfRun(id), this.seenAt);
    return next?.activityId === id ? next : null;
  }

  /**
   * Returns the runs that have left the screen, but may still owe prizes to players who stay away.
   */
  runsToSettle(now: number): Run[] {
    return this.runsNotFarAhead.filter(
      ({ endShowTime, isSettled }) => endShowTime <= now && !isSettled,
    );
  }

  /**
   * Stores the runs that have opened by `now`. Returns true for the first call after a start and on
   * each day, because runs open and close only when a day begins. Must be called before a request
   * is handled: otherwise a player could take part in a run that the server later forgets.
   */
  async updateIfNewDay(now: number): Promise<boolean> {
    await this.lastChange;
    if (daysSinceCalendarStart(now) === daysSinceCalendarStart(this.seenAt)) return false;
    // An empty calendar means that live events are switched off.
    const isOff = this.calendar.types.length === 0;
    await this.updateStored((runs) => this.addOpenedRuns(now, isOff ? closeRuns(now, runs) : runs));
    const isNews = daysSinceCalendarStart(now) !== daysSinceCalendarStart(this.seenAt);
    this.seenAt = now;
    return isNews;
  }

  /**
   * Marks these runs as settled and forgets them, except for the latest run of each type: it shows
   * players who return late that the event is over.
   */
  markSettledAndPrune(settledRuns: readonly Run[]): Promise<void> {
    const ids = new Set(settledRuns.map(({ activityId }) => activityId));
    return this.updateStored((runs) => {
      const marked = runs.map((run) =>
        ids.has(run.activityId) ? { ...run, isSettled: true } : run,
      );
      return marked.filter((run) => !run.isSettled || run === lastRunOfType(marked, run.type));
    });
  }

  private get runsNotFarAhead(): readonly KnownRun[] {
    return this.stored.filter((run) => !isFarAhead(run, this.seenAt));
  }

  private shownOrNextRun(type: pbMsg.EnActivityType, time: number): Run | null {
    const known = this.runsNotFarAhead.filter((run) => run.type === type);
    const shown = known.findLast((run) => run.startTime <= time && time < run.endShowTime);
    // A stored run can start later than `time` if the clock was set back a little.
    const ahead = known.find((run) => run.startTime > time);
    return shown ?? ahead ?? this.calendar.shownOrNextRun(type, time, known.at(-1));
  }

  private addOpenedRuns(now: number, runs: readonly KnownRun[]): readonly KnownRun[] {
    const ahead = runs.filter((run) => isFarAhead(run, now));
    const current = runs.filter((run) => !ahead.includes(run));
    for (const type of this.calendar.types) {
      const next = this.calendar.shownOrNextRun(type, now, lastRunOfType(current, type));
      if (next && next.startTime <= now) current.push(next);
    }
    return [...current, ...ahead];
  }

  /** Changes the stored runs, one change after the other. If the write fails, nothing changes. */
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
 * Whether the run starts more than a day after `now`. Either the clock was wrong when the run was
 * stored, or it is wrong now. Because the server can't know which, it ignores the run until that
 * time comes, and players find it again when the clock is right.
 */
const isFarAhead = ({ startTime }: Run, now: number): boolean => startTime > now + DAY;

const lastRunOfType = (
  runs: readonly KnownRun[],
  type: pbMsg.EnActivityType,
): KnownRun | undefined => runs.findLast((run) => run.type === type);

/** Closes the runs that are still shown, except those that are far ahead. */
function closeRuns(now: number, runs: readonly KnownRun[]): readonly KnownRun[] {
  const until = (time: number) => Math.min(time, now);
  return runs.map((run) => {
    const { startShowTime, startTime, endTime, endShowTime } = run;
    if (endShowTime <= now || isFarAhead(run, now)) return run;
    return {
      ...run,
      startShowTime: until(startShowTime),
      startTime: until(startTime),
      endTime: until(endTime),
      endShowTime: now,
    };
  });
}
