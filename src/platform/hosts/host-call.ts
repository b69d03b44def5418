import { Logger } from '../../core/logger';
import { timers } from '../../engine';

/** Mini-game hosts fill the first two, quick-game hosts any. */
export interface HostFailure {
  readonly errMsg?: string;
  readonly errCode?: number;
  readonly code?: number;
}

export interface Callbacks<Result> {
  success?(result: Result): void;
  /** One host passes the code beside the message. */
  fail?(failure: HostFailure | string, code?: number): void;
}

/** The form of nearly all that a mini-game host does. */
export type HostCall<Options = object, Result = unknown> = (
  options: Options & Callbacks<Result>,
) => void;

export class HostError extends Error {
  constructor(
    message: string,
    readonly errCode = -1,
  ) {
    super(message);
  }
}

/** The host has left a call unanswered. */
export class HostSilence extends HostError {}

/** Rejects with a `HostError`, also where an old host lacks the call. */
export function callHost<Options extends object, Result>(
  call: HostCall<Options, Result> | undefined,
  options: NoInfer<Options>,
): Promise<Result> {
  return new Promise((success, reject) => {
    if (!call) throw new HostError('The host does not offer this.');
    const fail = (failure: HostFailure | string, code?: number): void => {
      const told = typeof failure === 'string' ? { errMsg: failure } : failure;
      reject(new HostError(told.errMsg ?? 'The host refused.', code ?? told.errCode ?? told.code));
    };
    call({ ...options, success, fail });
  });
}

/** Gives up on a host that stays silent for so many seconds of the game's clock. */
export function within<T>(seconds: number, answer: Promise<T>): Promise<T> {
  return new Promise((resolve, reject) => {
    const timer = timers.delay(seconds, () => reject(new HostSilence('The host did not answer.')));
    answer.then(resolve, reject).finally(() => timers.cancel(timer));
  });
}

/** The object that a host puts into the global scope before the game starts. */
export function hostObject<T>(name: string): T {
  const found = (globalThis as Record<string, unknown>)[name];
  if (!found) throw new HostError(`This build runs only in a host that provides "${name}".`);
  return found as T;
}

/** For a call whose failure leaves the game as it was. Returns whether it worked. */
export const tryHost = <Options extends object>(
  call: HostCall<Options> | undefined,
  options: NoInfer<Options>,
): Promise<boolean> =>
  callHost(call, options).then(
    () => true,
    (error) => {
      Logger.info(`The host refused: ${error}`);
      return false;
    },
  );
