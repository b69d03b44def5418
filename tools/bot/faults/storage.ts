import { type FaultContext, type FaultGroup, HOUR, MINUTE, SELDOM } from './fault';

/** Longest text for which a nearly full storage still has room. */
const SHORT = 200;

/**
 * The phone's storage is full for a while. It refuses everything, everything but short texts, or
 * some keys.
 */
export function storage({ session, randomBelow, pickOne, schedule }: FaultContext): FaultGroup {
  const kinds = {
    'and refuses everything': () => true,
    'and takes short texts only': (_key: string, length: number) => length > SHORT,
    // This depends on the key's letters, so some areas of the record are always refused, and others
    // never.
    'and refuses some keys': (key: string) => sumOf(key) % 3 === 0,
  };
  return {
    faults: [
      {
        name: "the phone's storage is full",
        odds: SELDOM,
        strike() {
          const { phone } = session;
          const kind = pickOne(Object.keys(kinds) as (keyof typeof kinds)[]);
          phone.refusesWrite = kinds[kind];
          const seconds = randomBelow(pickOne([10 * MINUTE, 3 * HOUR]));
          schedule(seconds, "the phone's storage is free again", () => {
            phone.refusesWrite = null;
          });
          // Sometimes the app is also killed while the storage is full, because players close it to
          // look for something to delete.
          if (randomBelow(2) === 0) {
            schedule(randomBelow(seconds), 'the app is killed with a full storage', () => {
              phone.killAtFrame = 0;
            });
          }
          return kind;
        },
      },
    ],
  };
}

const sumOf = (text: string): number =>
  [...text].reduce((sum, letter) => sum + letter.charCodeAt(0), 0);
