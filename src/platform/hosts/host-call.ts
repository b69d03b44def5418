import { Logger } from '../../core/logger';
import { host, timers } from '../../engine';

/**
 * Why a call of the host has failed. Mini-game hosts fill the first two fields, quick-game hosts
 * may fill any of them.
 */
export interface HostFailure {
  readonly errMsg?: string;
  readonly errCode?: number;
  readonly code?: number;
}

export interface Callbacks<Result> {
  success?(result: Result): void;
  /** One host passes the message and the code as two arguments. */
  fail?(failure: HostFailure | string, code?: number | string): void;
}

/**
 * Signature of almost all methods of a mini-game host, which answer by callbacks. Some hosts return
 * a promise instead.
 */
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
    // Some hosts write their codes as text.
    return new HostError(message, Number(code ?? told.errCode ?? told.code ?? -1));
  }
}

/**
 * Seconds within which a host must answer a call that waits neither for the player nor for a long
 * download.
 */
export const ANSWER_TIMEOUT = 5;

export class HostTimeout extends HostError {}

/**
 * Returns the host's answer to `ask` as a promise. The host may use the callbacks or a promise of
 * its own. The first answer counts. `toError` turns every failure into an error.
 */
export function callbacksToPromise<Result>(
  ask: (callbacks: Required<Callbacks<Result>>) => unknown,
  toError: (failure: unknown, code?: unknown) => Error,
): Promise<Result> {
  return new Promise((success, reject) => {
    const fail = (failure: unknown, code?: unknown): void => reject(toError(failure, code));
    try {
      const answer = Object(ask({ success, fail }));
      // This doesn't use `instanceof Promise`, because a host may have its own class for promises.
      if (typeof answer.then === 'function') answer.then(success, fail);
    } catch (error) {
      fail(error);
    }
  });
}

/**
 * Calls a method of the host. Rejects with a `HostError` if the method fails, if an old host lacks
 * it, or if there is no answer within `timeout` seconds. Without `timeout` the answer may never
 * arrive, so nothing may wait for it.
 */
export function callHost<Options extends object, Result>(
  call: HostCall<Options, Result> | undefined,
  options: NoInfer<Options>,
  timeout?: number,
): Promise<Result> {
  const answer = callbacksToPromise<Result>((callbacks) => {
    if (!call) throw new HostError('This version of the host lacks the method.');
    return call({ ...options, ...callbacks });
  }, HostError.from);
  return timeout ? withHostTimeout(timeout, answer) : answer;
}

/**
 * Rejects if the host has not answered after `seconds` of the game's clock, which stands still in
 * the background.
 */
export function withHostTimeout<T>(seconds: number, answer: Promise<T>): Promise<T> {
  return new Promise((resolve, reject) => {
    const timer = timers.delay(seconds, () =>
      reject(new HostTimeout('The host did not answer in time.')),
    );
    answer.then(resolve, reject).finally(() => timers.cancel(timer));
  });
}

/**
 * Returns whether a window of the host has opened, such as a conversation. Some hosts never report
 * this, so it also counts if the game goes into the background.
 */
export async function hasHostWindowOpened(opening: Promise<boolean>): Promise<boolean> {
  const { events } = host();
  const covered = new Promise<true>((resolve) => {
    events.once('hide', () => resolve(true), opening);
  });
  const answer = timers.withTimeout(ANSWER_TIMEOUT, Promise.race([opening, covered]));
  return (await answer.finally(() => events.off('hide', null, opening))) ?? false;
}

/**
 * Returns the object that a host puts into the global scope before the game starts. Throws if it is
 * missing.
 */
export function requireHostGlobal<T>(name: string): T {
  const found = (globalThis as Record<string, unknown>)[name];
  if (!found) throw new HostError(`This build runs only in a host that provides "${name}".`);
  return found as T;
}

/**
 * Calls a method of the host that may fail without consequences for the game. Returns whether it
 * worked.
 */
export const hostCallSucceeds = <Options extends object>(
  call: HostCall<Options> | undefined,
  options: NoInfer<Options>,
  timeout?: number,
): Promise<boolean> =>
  callHost(call, options, timeout).then(
    () => true,
    (error) => {
      Logger.info(`A call of the host failed: ${error}`);
      return false;
    },
  );

/**
 * Runs a call that the host answers at once. Returns null if the host lacks the method, or throws.
 */
export function tryOrNull<Result>(call: () => Result): Result | null {
  try {
    return call();
  } catch (error) {
    Logger.info(`A call of the host failed: ${error}`);
    return null;
  }
}
