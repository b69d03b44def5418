import { answers } from '../../../stand-ins/stand-in';
import { HostDriver } from '../host-driver';
import { type FaultContext, type FaultGroup, HOUR, MINUTE, SELDOM } from './fault';

/** What comes to the same, whenever and however often the game hears of it, is answered in any way. */
const oddAnswers = {
  login: answers.filter((answer) => answer !== 'agree'),
  pay: answers.filter((answer) => answer !== 'agree'),
  video: ['cancel', 'refuse'],
} as const;

/**
 * A mini-game host or a phone's shell refuses, is late or silent, or says what isn't so. The browser
 * has none.
 */
export function hosts({ session, randomBelow, pickOne, schedule }: FaultContext): FaultGroup {
  const { driver } = session;
  if (!(driver instanceof HostDriver)) return { faults: [] };
  const catchUpLater = () => {
    const { standIn } = driver;
    schedule(randomBelow(pickOne([MINUTE, HOUR])), 'the host catches up', () => {
      standIn.giveLateAnswers();
      standIn.payments.holdsNotices = false;
      return standIn.payments.sendNotices();
    });
  };
  return {
    faults: [
      {
        name: 'the host will answer oddly',
        odds: 8 * SELDOM,
        strike() {
          const matter = pickOne(['login', 'pay', 'video'] as const);
          const answer = pickOne(oddAnswers[matter]);
          driver.oddAnswers.set(matter, answer);
          if (answer === 'late') catchUpLater();
          return `(${matter}: ${answer})`;
        },
      },
      {
        name: 'the host tells late of payments',
        odds: SELDOM,
        strike() {
          driver.standIn.payments.holdsNotices = true;
          catchUpLater();
        },
      },
    ],
    isExpectedError(error) {
      // What was ordered after the backup is paid, and the restored server has never heard of it.
      if (error.endsWith('fits no order.')) return session.operator.wasRestored;
      // The channel's SDK logs whatever fails.
      return error.startsWith('[kvsdk]');
    },
  };
}
