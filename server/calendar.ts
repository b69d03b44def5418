import { CALENDAR_START, type Schedule, type ScheduleName, schedules } from '../content/calendar';
import { DAY } from '../src/core/calendar-time';
import type { pbMsg } from '../src/protocol/messages';
import { SetupError } from './setup-error';

const CYCLE_DAYS = 28;
const RUN_IDS_PER_DAY = 100;

/** From "all", "none" or a list such as "candy,chef". */
export function readScheduleNames(text: string): ScheduleName[] {
  if (text === 'none') return [];
  const all = Object.keys(schedules) as ScheduleName[];
  const words = new Set(text === 'all' ? all : text.split(','));
  const names = all.filter((name) => words.has(name));
  if (names.length === words.size) return names;
  throw new SetupError(
    `The events are "${text}", but must be "all", "none" or some of ${all.join(', ')}.`,
  );
}

/** A run of an activity, as players see it, and for how many days it was planned. */
export interface Run extends pbMsg.Activity {
  readonly days: number;
}

/** Whether it can be played. It is shown for longer than that. */
export const isOpen = ({ startTime, endTime }: Run, now: number): boolean =>
  startTime <= now && now < endTime;

/**
 * Which runs of the activities there would be. It is worked out and not stored, so every start and
 * every release can bring another one: `RunBook` knows what has begun. Times are seconds since 1970.
 */
export class Calendar {
  static readonly regular = new Calendar(Object.values(schedules));
  /** It also closes what has begun. */
  static readonly empty = new Calendar([]);

  /** Only these, open from the morning of `now` on, each run followed by the next. */
  static openingToday(names: readonly ScheduleName[], now: number): Calendar {
    const opens = calendarDay(now);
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
    /** No day is theirs: the next run opens when the last one has left the screen. */
    private readonly isContinuous = false,
  ) {}

  get types(): pbMsg.EnActivityType[] {
    return this.schedules.map(({ type }) => type);
  }

  /** One run of each kind: the one that is shown, or else the next. */
  oneRunPerType(now: number): Run[] {
    return this.types.flatMap((type) => this.shownOrNextRun(type, now) ?? []);
  }

  /** The run that is shown at that time; its own times tell whether it can be played. */
  shownRun(type: pbMsg.EnActivityType, time: number): Run | null {
    const run = this.shownOrNextRun(type, time);
    return run && run.startShowTime <= time ? run : null;
  }

  /**
   * The run that is shown at that time, or else the next; null for a kind without a schedule. Where
   * `last` is still open it begins late, or is left out when too little of it would be left.
   */
  shownOrNextRun(type: pbMsg.EnActivityType, time: number, last?: Run): Run | null {
    const schedule = this.schedules.find((one) => one.type === type);
    if (!schedule) return null;
    const { days } = schedule;
    const fitted = last && this.isContinuous ? scheduleAfter(schedule, last) : schedule;
    const closed = last ? calendarDay(last.endTime) : Number.NEGATIVE_INFINITY;
    for (let turn = firstUnfinishedTurn(fitted, time); ; turn++) {
      const late = Math.max(closed - openingDay(fitted, turn), 0);
      if (days - late >= Math.min(days / 2, CYCLE_DAYS)) return createRun(fitted, turn, late, last);
    }
  }
}

/** The schedule as it goes on after that run, as if the server had never been started again. */
function scheduleAfter(schedule: Schedule, last: Run): Schedule {
  const isOpen = schedule.opens < calendarDay(last.endTime);
  return { ...schedule, opens: isOpen ? calendarDay(last.endShowTime) : schedule.opens };
}

/** Days since the calendar's start; each begins at five in the morning. */
export const calendarDay = (time: number): number => Math.floor((time - CALENDAR_START) / DAY);

/** The number of the first run that is still to leave the screen. */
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

/** One that was closed before its time goes on with the next run. */
const hasRunFullLength = ({ startTime, endTime, days }: Run): boolean =>
  endTime >= startTime + days * DAY;

/**
 * The day on which it opens, followed by two digits for its kind: a restored server finds the ids
 * that players hold. No id comes twice, so a second run that opens on one day takes the next day's.
 */
function runIdFor(type: pbMsg.EnActivityType, startTime: number, last?: Run): number {
  const lastDay = last ? Math.floor(last.activityId / RUN_IDS_PER_DAY) : 0;
  return Math.max(Math.floor(startTime / DAY), lastDay + 1) * RUN_IDS_PER_DAY + type;
}

export const activityTypeOfRun = (runId: number): pbMsg.EnActivityType => runId % RUN_IDS_PER_DAY;
