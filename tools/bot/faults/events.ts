import { schedules } from '../../../content/calendar';
import { Calendar } from '../../../server/calendar';
import { DAY, type FaultContext, type FaultGroup, SELDOM } from './fault';

/** Returns the calendar of a release in which every live event opens `days` days later. */
const calendarMovedBy = (days: number): Calendar =>
  Reflect.construct(Calendar, [
    Object.values(schedules).map((one) => ({ ...one, opens: one.opens + days })),
  ]);

/**
 * The server restarts with other live events, with none for a day, or with a calendar that was
 * moved by some days.
 */
export function events({ session, randomBelow, pickOne, schedule }: FaultContext): FaultGroup {
  const { operator } = session;
  const names = Object.keys(schedules) as (keyof typeof schedules)[];

  const changes = {
    async 'other events'() {
      const chosen = new Set(Array.from({ length: 1 + randomBelow(4) }, () => pickOne(names)));
      await operator.restartWithCalendar((now) => Calendar.openingToday([...chosen], now));
      return [...chosen].join(',');
    },
    async 'no events for a day'() {
      await operator.restartWithCalendar(() => Calendar.empty);
      schedule(DAY, 'the usual calendar is back', () => operator.restartWithCalendar(undefined));
    },
    async 'a calendar that was moved'() {
      const days = pickOne([-3, -1, 1, 2]);
      await operator.restartWithCalendar(() => calendarMovedBy(days));
      return `by ${days} days`;
    },
    'the usual calendar': () => operator.restartWithCalendar(undefined),
  };
  const kinds = Object.entries<() => Promise<unknown>>(changes);

  return {
    faults: [
      {
        name: 'the server restarts with another calendar',
        odds: SELDOM,
        async strike() {
          const [kind, change] = pickOne(kinds);
          return `(${kind} ${(await change()) ?? ''})`;
        },
      },
    ],
  };
}
