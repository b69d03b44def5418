import type { Phone } from '../phone';
import { DAY, type FaultContext, type FaultGroup, HOUR, SELDOM } from './fault';

/** The clock is wrong by at most this many seconds, in either direction. */
const MAX_ERROR = 2 * DAY;
const ZONES = ['Asia/Shanghai', 'America/Los_Angeles', 'Pacific/Kiritimati', 'Asia/Kolkata'];

/**
 * Somebody changes the phone's clock, or travels to another time zone, and corrects the clock
 * later. The game can be open, asleep or closed at both times.
 */
export function clock({
  session,
  randomBelow,
  pickOne,
  schedule,
  scheduleAtWakeUp,
}: FaultContext): FaultGroup {
  function correct(phone: Phone): void {
    phone.clockError = 0;
    phone.timeZone = undefined;
    session.applyPhoneClock();
  }

  function turn(): string {
    const { phone } = session;
    const seconds = randomBelow(2 * MAX_ERROR) - MAX_ERROR;
    phone.clockError = seconds * 1000;
    phone.timeZone = pickOne([undefined, ...ZONES]);
    session.applyPhoneClock();
    schedule(randomBelow(2 * DAY), "the phone's clock is corrected", () => correct(phone));
    return `by ${(seconds / HOUR).toFixed(1)} h, to ${phone.timeZone ?? 'the usual zone'}`;
  }

  const name = "the phone's clock is changed";
  return {
    faults: [
      { name, odds: SELDOM, strike: turn },
      {
        name: "the phone's clock will be changed",
        odds: SELDOM,
        strike: () => schedule(randomBelow(DAY), name, turn),
      },
      {
        // Without a network, the game can only ask the phone's clock how long it has slept, and
        // that clock is wrong.
        name: 'the clock will be changed during a sleep without a network',
        odds: SELDOM,
        strike: () =>
          scheduleAtWakeUp(name, () => {
            session.phone.offlineUntil = session.world.now + randomBelow(HOUR / 6) * 1000;
            return turn();
          }),
      },
    ],
  };
}
