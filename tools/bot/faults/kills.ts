import { type FaultContext, type FaultGroup, OFTEN } from './fault';

/**
 * The app is killed within this many seconds, so that the move is half done or has just been saved.
 */
const SOON = 2.5;

/** The system ends the app, at any frame or in the middle of a write. */
export function kills({ session, randomBelow }: FaultContext): FaultGroup {
  return {
    faults: [
      {
        name: 'the app is killed',
        odds: OFTEN,
        strike() {
          session.phone.killAtFrame = randomBelow(SOON / Math.min(session.driver.frameSeconds, 1));
        },
      },
      {
        name: 'the app is killed while it saves',
        odds: OFTEN,
        strike() {
          session.phone.killAtWrite = randomBelow(6);
        },
      },
    ],
  };
}
