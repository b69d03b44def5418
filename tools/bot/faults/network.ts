import type { Fate } from '../phone';
import { type FaultContext, type FaultGroup, MINUTE, OFTEN, SELDOM } from './fault';

const MAX_OFFLINE_TIME = 10 * MINUTE;

/** Requests and replies are lost, slow or cut off, and for minutes there is no network at all. */
export function network({ session, randomBelow, scheduleAtWakeUp }: FaultContext): FaultGroup {
  const requestFault = (name: string, fate: Fate) => ({
    name,
    odds: OFTEN,
    strike() {
      for (let left = 1 + randomBelow(4); left > 0; left--) session.phone.fates.push(fate);
    },
  });
  const goOffline = () => {
    const seconds = randomBelow(MAX_OFFLINE_TIME);
    session.phone.offlineUntil = session.world.now + seconds * 1000;
    return `for ${seconds} s`;
  };
  return {
    faults: [
      requestFault('requests are lost', 'lost'),
      requestFault('replies are lost', 'unanswered'),
      requestFault('replies are slow', 'slow'),
      requestFault('replies are cut off', 'cut'),
      { name: 'the network is gone', odds: OFTEN, strike: goOffline },
      {
        name: 'the phone will wake up without a network',
        odds: SELDOM,
        strike: () => scheduleAtWakeUp('the phone wakes up without a network', goOffline),
      },
    ],
    isExpectedError(error) {
      // A reply that is cut between two fields can be read, but lacks its id or its signature.
      const wasCut = session.world.now - session.phone.lastCutReply < 2000;
      if (wasCut && /(msgId|sign) invalid/.test(error)) return true;
      return /NetworkError|Game network prepare failed|can't be (read|loaded)|is cut off/.test(
        error,
      );
    },
  };
}
