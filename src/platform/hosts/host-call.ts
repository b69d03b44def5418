import { Logger } from '../../core/logger';
import { host, timers } from '../../engine';

/** Mini-game hosts fill the first two, quick-game hosts any. */
export interface HostFailure {
  readonly errMsg?: string;
  readonly errCode?: number;
  readonly code?: number;
}

export interface Callbacks<Result> {
  success?(result: Result): void;
  /** One host passes the code beside the message. */
  fail?(failure: HostFailure | string, code?: number | string): void;
}

/** The form of nearly all that a mini-game host does. Some answer by a promise instead. */
export type HostCall<Options = object, Result = unknown> = (
  options: Options & Callbacks<Result>,
) => unknown;

export class HostError extends Error {
  constructor(
    message: string,
    readonly errCode = -1,
  ) {
    super(message);
  }

  static from(failure: unknown, code?: unknown): HostError {
    if (failure instanceof HostError) return failure;
    const told = typeof failure === 'string' ? { errMsg: failure } : Object(failure);
    const message = told.errMsg ?? told.message ?? 'The host refused.';
    // Some hosts write their codes as texts.
    return new HostError(message, Number(code ?? told.errCode ?? told.code ?? -1));
  }
}

/** Seconds for an answer in which neither the player nor a long download has a part. */
export const ANSWER_TIMEOUT = 5;

/** The host has left a call unanswered. */
export class HostTimeout extends HostError {}

/**
 * What a host answers, whether by callbacks or by a promise: the first answer counts. `toError` makes
 * one of whatever it fails with.
 */
export function callbacksToPromise<Result>(
  ask: (callbacks: Required<Callbacks<Result>>) => unknown,
  toError: (failure: unknown, code?: unknown) => Error,
): Promise<Result> {
  return new Promise((success, reject) => {
    const fail = (failure: unknown, code?: unknown): void => reject(toError(failure, code));
    try {
      const answer = Object(ask({ success, fail }));
      // A host may have promises of its own.
      if (typeof answer.then === 'function') answer.then(success, fail);
    } catch (error) {
      fail(error);
    }
  });
}

/**
 * Rejects with a `HostError`, also where an old host lacks the call, throws, or stays silent for `patience`
 * seconds. Without those it may take its time: then nothing may wait for it.
 */
export function callHost<Options extends object, Result>(
  call: HostCall<Options, Result> | undefined,
  options: NoInfer<Options>,
  timeout?: number,
): Promise<Result> {
  const answer = callbacksToPromise<Result>((callbacks) => {
    if (!call) throw new HostError('The host does not offer this.');
    return call({ ...options, ...callbacks });
  }, HostError.from);
  return timeout ? withHostTimeout(timeout, answer) : answer;
}

/** Gives up on a host that stays silent for so many seconds of the game's clock. */
export function withHostTimeout<T>(seconds: number, answer: Promise<T>): Promise<T> {
  return new Promise((resolve, reject) => {
    const timer = timers.delay(seconds, () => reject(new HostTimeout('The host did not answer.')));
    answer.then(resolve, reject).finally(() => timers.cancel(timer));
  });
}

/** Whether something of the host has opened. One that never says so shows it: the game is covered. */
export async function waitUntilOpened(asking: Promise<boolean>): Promise<boolean> {
  const { events } = host();
  const covered = new Promise<true>((resolve) => {
    events.once('hide', () => resolve(true), asking);
  });
  const answer = timers.withTimeout(ANSWER_TIMEOUT, Promise.race([asking, covered]));
  return (await answer.finally(() => events.off('hide', null, asking))) ?? false;
}

/** The object that a host puts into the global scope before the game starts. */
export function requireHostGlobal<T>(name: string): T {
  const found = (globalThis as Record<string, unknown>)[name];
  if (!found) throw new HostError(`This build runs only in a host that provides "${name}".`);
  return found as T;
}

/** For a call whose failure leaves the game as it was. Returns whether it worked. */
export const tryHostCall = <Options extends object>(
  call: HostCall<Options> | undefined,
  options: NoInfer<Options>,
  timeout?: number,
): Promise<boolean> =>
  callHost(call, options, timeout).then(
    () => true,
    (error) => {
      Logger.info(`The host refused: ${error}`);
      return false;
    },
  );

/** The same for what answers at once, if at all: null where the host lacks it, or throws. */
export function tryOrNull<Result>(call: () => Result): Result | null {
  try {
    return call();
  } catch (error) {
    Logger.info(`The host refused: ${error}`);
    return null;
  }
}
