import { answers } from '../../../stand-ins/stand-in';
import { HostDriver } from '../host-driver';
import { type FaultContext, type FaultGroup, HOUR, MINUTE, SELDOM } from './fault';

/**
 * Odd answers that the host may give. A login or a payment has the same result, however late or
 * often the game hears of it, so any odd answer is allowed there. Videos are only cancelled or
 * refused.
 */
const oddAnswers = {
  login: answers.filter((answer) => answer !== 'agree'),
  pay: answers.filter((answer) => answer !== 'agree'),
  video: ['cancel', 'refuse'],
} as const;

/**
 * Faults of the host, which is a mini-game platform or a phone's shell: it refuses something,
 * answers late or never, or says something untrue. The browser build has no such host.
 */
export function hosts({ session, randomBelow, pickOne, schedule }: FaultContext): FaultGroup {
  const { driver } = session;
  if (!(driver instanceof HostDriver)) return { faults: [] };
  const catchUpLater = () => {
    const { standIn } = driver;
    schedule(randomBelow(pickOne([MINUTE, HOUR])), 'the host sends its late answers', () => {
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
        name: 'the host reports payments late',
        odds: SELDOM,
        strike() {
          driver.standIn.payments.holdsNotices = true;
          catchUpLater();
        },
      },
    ],
    isExpectedError(error) {
      // The paid order may have been made after the backup. In that case, the restored server
      // doesn't know it.
      if (error.endsWith('fits no order.')) return session.operator.wasRestored;
      // The channel's SDK logs everything that fails.
      return error.startsWith('[kvsdk]');
    },
  };
}
