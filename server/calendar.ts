import { CALENDAR_START, type Schedule, type ScheduleName, schedules } from '../content/calendar';
import { pbMsg } from '../src/protocol/messages';
import { SetupError } from './setup-error';

const DAY = 86_400;
const CYCLE_DAYS = 28;
/** A run's id is the day on which it opens, followed by two digits for its kind. */
const KINDS = 100;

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

/**
 * Which run of an activity there is at any time, past or future. Nothing is stored: runs follow from
 * the schedules. Times are seconds since 1970; a kind without a schedule has no runs.
 */
export class Calendar {
  static readonly regular = new Calendar(Object.values(schedules));
  static readonly empty = new Calendar([]);

  /** Only these, open from the morning of `now` on, each run followed by the next. */
  static running(names: readonly ScheduleName[], now: number): Calendar {
    const opens = Math.floor((now - CALENDAR_START) / DAY);
    return new Calendar(
      names.map((name) => {
        const schedule = schedules[name];
        return { ...schedule, opens, every: schedule.days + (schedule.after ?? 1), before: 0 };
      }),
    );
  }

  constructor(private readonly schedules: readonly Schedule[]) {}

  /** One run of each kind: the one that is shown, or else the next. */
  list(now: number): pbMsg.Activity[] {
    return this.schedules.map((schedule) => runOf(schedule, currentTurn(schedule, now)));
  }

  /** The run that is shown at that time; its own times tell whether it can be played. */
  runAt(type: pbMsg.EnActivityType, time: number): pbMsg.Activity | null {
    const schedule = this.scheduleOf(type);
    const run = schedule && runOf(schedule, currentTurn(schedule, time));
    return run && run.startShowTime <= time ? run : null;
  }

  /** Null for an id that no run has, such as one that a client made up. */
  runById(id: number): pbMsg.Activity | null {
    const opening = Math.floor(id / KINDS) * DAY + (CALENDAR_START % DAY);
    const run = this.runAt(id % KINDS, opening);
    return run?.activityId === id ? run : null;
  }

  private scheduleOf(type: pbMsg.EnActivityType): Schedule | undefined {
    return this.schedules.find((schedule) => schedule.type === type);
  }
}

/** The number of the first run that is still to leave the screen. */
function currentTurn(schedule: Schedule, time: number): number {
  const { opens, days, after = 1, every = CYCLE_DAYS } = schedule;
  return Math.floor(((time - CALENDAR_START) / DAY - opens - days - after) / every) + 1;
}

function runOf(schedule: Schedule, turn: number): pbMsg.Activity {
  const { type, opens, days, before = 1, after = 1, every = CYCLE_DAYS } = schedule;
  const startTime = CALENDAR_START + (opens + turn * every) * DAY;
  const endTime = startTime + days * DAY;
  const params = [schedule.param ?? ''].flat();
  return pbMsg.Activity.create({
    activityId: Math.floor(startTime / DAY) * KINDS + type,
    type,
    startTime,
    endTime,
    startShowTime: startTime - before * DAY,
    endShowTime: endTime + after * DAY,
    activityParam: params.at(turn % params.length) ?? '',
    activityName: schedule.name,
    activityDesc: schedule.description,
  });
}
