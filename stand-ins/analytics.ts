import type { ThinkingData } from '../src/platform/analytics/mini-game';
import type { GravityEngine } from '../src/platform/analytics/mini-game-gravity';

type Recorder = (name: string, ...args: unknown[]) => void;

const thinkingData: readonly (keyof ThinkingData)[] = [
  'init',
  'login',
  'setSuperProperties',
  'userSetOnce',
  'track',
];

const gravityEngine: readonly (keyof GravityEngine)[] = [
  'init',
  'register',
  'registerEvent',
  'loginEvent',
  'queryUser',
  'setSuperProperties',
  'track',
  'payEvent',
];

/** Answer for every player: nobody came through an advertisement. */
const answer = { data: { user_list: [{ channel: 'stand-in' }] } };

/**
 * Installs the analytics SDKs that are part of a mini-game's package. They send nothing, but pass
 * every call to `record`.
 */
export function installAnalytics(record: Recorder): void {
  const classes = { ThinkingData: thinkingData, GravityEngine: gravityEngine };
  for (const [name, methods] of Object.entries(classes)) {
    const recorder =
      (method: string) =>
      async (...args: unknown[]) => {
        record(`${name}.${method}`, ...args);
        return answer;
      };
    class Sdk {
      constructor(options: object) {
        record(name, options);
        for (const method of methods) Reflect.set(this, method, recorder(method));
      }
    }
    Reflect.set(globalThis, name, Sdk);
  }
}
