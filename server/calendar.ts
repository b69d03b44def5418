import { CALENDAR_START, type Schedule, type ScheduleName, schedules } from '../content/calendar';
import { DAY } from '../src/core/calendar-time';
import type { pbMsg } from '../src/protocol/messages';
import { SetupError } from './setup-error';

const CYCLE_DAYS = 28;
export const RUN_IDS_PER_DAY = 100;

/** The setting is "all", "none" or a list such as "candy,chef". */
export function parseEventsSetting(text: string): ScheduleName[] {
  if (text === 'none') return [];
  const all = Object.keys(schedules) as ScheduleName[];
  const words = new Set(text === 'all' ? all : text.split(','));
  const names = all.filter((name) => words.has(name));
  if (names.length === words.size) return names;
  throw new SetupError(
    `There are no such live events: "${text}". Use "all", "none", or names from this list, separated by commas: ${all.join(', ')}.`,
  );
}

/**
 * One run of a live event, that is, one period in which it is open: the message that the game
 * receives, and the number of days for which the run was planned.
 */
export interface Run extends pbMsg.Activity {
  readonly days: number;
}

/** Whether the run can be played at that time. It may be shown for longer than that. */
export const isOpen = ({ startTime, endTime }: Run, now: number): boolean =>
  startTime <= now && now < endTime;

/**
 * Calculates the runs of all live events from their schedules. Nothing is stored, so a restart or a
 * new release can change the result. Therefore `RunBook` stores the runs that have begun. Times are
 * in seconds since 1970.
 */
export class Calendar {
  static readonly regular = new Calendar(Object.values(schedules));
  /**
   * A calendar without live events. With it, `RunBook` also closes the live events that are open.
   */
  static readonly empty = new Calendar([]);

  /**
   * Returns a calendar with only the named events. All of them open on the day of `now`, and each
   * opens again when its previous run has left the screen.
   */
  static openingToday(names: readonly ScheduleName[], now: number): Calendar {
    const opens = daysSinceCalendarStart(now);
    return new Calendar(
      names.map((name) => {
        const schedule = schedules[name];
        return { ...schedule, opens, every: schedule.days + (schedule.after ?? 1), before: 0 };
      }),
      true,
    );
  }

  private constructor(
    private readonly schedules: readonly Schedule[],
    /**
     * Whether a run opens as soon as the previous one has left the screen, instead of on a fixed
     * day.
     */
    private readonly isContinuous = false,
  ) {}

  get types(): pbMsg.EnActivityType[] {
    return this.schedules.map(({ type }) => type);
  }

  /** Returns one run of each type: the run that is shown, or else the next one. */
  shownOrNextRuns(now: number): Run[] {
    return this.types.flatMap((type) => this.shownOrNextRun(type, now) ?? []);
  }

  /**
   * Returns the run that is shown at `time`. Use `isOpen` to find out whether it can be played as
   * well.
   */
  shownRun(type: pbMsg.EnActivityType, time: number): Run | null {
    const run = this.shownOrNextRun(type, time);
    return run && run.startShowTime <= time ? run : null;
  }

  /**
   * Returns the run that is shown at `time`, or else the next one; null for a type without a
   * schedule. If `previousRun` is still open on the day on which a run should open, that run opens
   * late, or is skipped if too few of its days would be left.
   */
  shownOrNextRun(type: pbMsg.EnActivityType, time: number, previousRun?: Run): Run | null {
    const schedule = this.schedules.find((one) => one.type === type);
    if (!schedule) return null;
    const { days } = schedule;
    const fitted =
      previousRun && this.isContinuous ? scheduleAfter(schedule, previousRun) : schedule;
    const closed = previousRun
      ? daysSinceCalendarStart(previousRun.endTime)
      : Number.NEGATIVE_INFINITY;
    for (let turn = firstUnfinishedTurn(fitted, time); ; turn++) {
      const late = Math.max(closed - openingDay(fitted, turn), 0);
      if (days - late >= Math.min(days / 2, CYCLE_DAYS))
        return createRun(fitted, turn, late, previousRun);
    }
  }
}

/**
 * Returns the schedule for the runs after `last` in a continuous calendar. If `last` was still open
 * when the server started, the next run opens when `last` is no longer shown, as it would have
 * without the restart.
 */
function scheduleAfter(schedule: Schedule, last: Run): Schedule {
  const isOpen = schedule.opens < daysSinceCalendarStart(last.endTime);
  return { ...schedule, opens: isOpen ? daysSinceCalendarStart(last.endShowTime) : schedule.opens };
}

/** Returns the number of days since `CALENDAR_START`. Each day begins at five in the morning. */
export const daysSinceCalendarStart = (time: number): number =>
  Math.floor((time - CALENDAR_START) / DAY);

/**
 * Returns the number of the first run that has not left the screen at `time`. The schedule's first
 * run has the number 0.
 */
function firstUnfinishedTurn(schedule: Schedule, time: number): number {
  const { opens, days, after = 1, every = CYCLE_DAYS } = schedule;
  return Math.floor(((time - CALENDAR_START) / DAY - opens - days - after) / every) + 1;
}

const openingDay = ({ opens, every = CYCLE_DAYS }: Schedule, turn: number): number =>
  opens + turn * every;

function createRun(schedule: Schedule, turn: number, late: number, last?: Run): Run {
  const { type, before = 1, after = 1 } = schedule;
  const days = schedule.days - late;
  const startTime = CALENDAR_START + (openingDay(schedule, turn) + late) * DAY;
  const endTime = startTime + days * DAY;
  const params = [schedule.param ?? ''].flat();
  const next = last ? params.indexOf(last.activityParam) + Number(hasRunFullLength(last)) : turn;
  return {
    activityId: runIdFor(type, startTime, last),
    type,
    startTime,
    endTime,
    startShowTime: startTime - before * DAY,
    endShowTime: endTime + after * DAY,
    activityParam: params.at(next % params.length) ?? '',
    activityName: schedule.name,
    activityDesc: schedule.description,
    days,
  };
}

/**
 * Whether the run stayed open for all its planned days. If it was closed early, the next run
 * repeats its `activityParam`, such as the season of the cards.
 */
const hasRunFullLength = ({ startTime, endTime, days }: Run): boolean =>
  endTime >= startTime + days * DAY;

/**
 * Returns the number of the day on which the run opens, followed by two digits for its type. So a
 * server that was restored from a backup gives a run the same id that players already hold. If two
 * runs of a type open on the same day, the second gets the number of the next day, because ids must
 * be unique.
 */
function runIdFor(type: pbMsg.EnActivityType, startTime: number, last?: Run): number {
  const lastDay = last ? Math.floor(last.activityId / RUN_IDS_PER_DAY) : 0;
  return Math.max(Math.floor(startTime / DAY), lastDay + 1) * RUN_IDS_PER_DAY + type;
}

export const activityTypeOfRun = (runId: number): pbMsg.EnActivityType => runId % RUN_IDS_PER_DAY;
