import type { FaultContext, FaultGroup } from './fault';

/** Ten times a day by touch. */
const ODDS = 1 / 250;

/** A thumb that taps on at one point, through whatever opens there. */
export function thumb({ session, scheduleWhilePlaying }: FaultContext): FaultGroup {
  if (!session.driver.tapRapidly) return { faults: [] };
  return {
    faults: [
      {
        name: 'a thumb begins to drum',
        odds: ODDS,
        strike: () => scheduleWhilePlaying(0, 'a thumb drums', () => session.tapRapidly()),
      },
    ],
  };
}
