import type { FaultContext, FaultGroup } from './fault';

/** Odds of a fault that happens about ten times a day, if the bot plays with a screen. */
const ODDS = 1 / 250;

/** A thumb taps quickly at one point, whatever opens there. */
export function thumb({ session, scheduleWhilePlaying }: FaultContext): FaultGroup {
  if (!session.driver.tapRapidly) return { faults: [] };
  return {
    faults: [
      {
        name: 'a thumb will tap quickly',
        odds: ODDS,
        strike: () =>
          scheduleWhilePlaying(0, 'a thumb taps quickly at one point', () =>
            session.tapRapidlyAndAudit(),
          ),
      },
    ],
  };
}
