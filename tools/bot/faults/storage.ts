import { type FaultContext, type FaultGroup, HOUR, MINUTE, SELDOM } from './fault';

/** With less than this left, only short texts go in. */
const SHORT = 200;

/** For a while the phone has no room: it refuses all that is written, all but short texts, or some keys. */
export function storage({ session, randomBelow, pickOne, schedule }: FaultContext): FaultGroup {
  const kinds = {
    'and refuses everything': () => true,
    'and takes short texts only': (_key: string, length: number) => length > SHORT,
    // By the last letter, each area of the record has its own fate.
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
          // Whoever looks for something to delete swipes the game away.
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
