import { Logger } from '../../../core/logger';
import { HostError, requireHostGlobal } from '../host-call';

export type NativeValue = string | number | boolean;

/** Functions that the Android and iOS shells give the game, as the global `nativeShell`. */
export interface NativeShell {
  /** Calls a static method of one of the shell's classes. Throws if there is no such method. */
  callStatic(className: string, method: string, ...args: NativeValue[]): NativeValue | undefined;
  sendEvent(event: string, text: string): void;
  addListener(event: string, listener: (text: string) => void): void;
  removeListener(event: string, listener: (text: string) => void): void;
}

const shell = () => requireHostGlobal<NativeShell>('nativeShell');

/** Calls the native shell. Arguments and answers with several fields are passed as JSON. */
export class NativeManager {
  /**
   * Calls a method of the shell. If it fails, the error is logged without the arguments, and the
   * result is undefined.
   */
  static call(className: string, method: string, ...args: NativeValue[]): NativeValue | undefined {
    try {
      return shell().callStatic(className, method, ...args);
    } catch (error) {
      Logger.warn(`${className}.${method} failed:`, error);
      return undefined;
    }
  }

  static callForText(className: string, method: string): string {
    return String(NativeManager.call(className, method) ?? '');
  }

  /**
   * Returns whether the method answers with yes. A class that can't return booleans answers 1 or
   * "1".
   */
  static callForBoolean(className: string, method: string): boolean {
    return isYes(NativeManager.call(className, method));
  }

  /**
   * Calls a method, and returns whether it worked. Only an error or a negative answer counts as a
   * failure. A method that returns nothing has worked.
   */
  static callSucceeds(className: string, method: string, ...args: NativeValue[]): boolean {
    try {
      const answer = shell().callStatic(className, method, ...args);
      return answer === undefined || answer === null || isYes(answer);
    } catch (error) {
      Logger.warn(`${className}.${method} failed:`, error);
      return false;
    }
  }

  /** Listens to an event of the shell. Returns a function that removes the listener. */
  static on(event: string, listener: (text: string) => void): () => void {
    shell().addListener(event, listener);
    return () => shell().removeListener(event, listener);
  }

  static getNativeChannel(): string {
    return NativeManager.callForText('NativeUtils', 'getNativeChannel');
  }
  static getPrivacyUrl(): string {
    return NativeManager.callForText('NativeUtils', 'getPrivacyUrl');
  }
  static getUserUrl(): string {
    return NativeManager.callForText('NativeUtils', 'getUserUrl');
  }
  static hideStatusBar(): void {
    shell().sendEvent('hideStatusBar', '');
  }
  /**
   * Opens the channel's own page with the privacy terms. Returns whether the shell could do that.
   */
  static showProivacy(): boolean {
    return NativeManager.callSucceeds('NativeUtils', 'showPrivacy');
  }
}

const isYes = (answer: unknown): boolean => [true, 1, 'true', '1'].includes(answer as NativeValue);

let calls = 0;

/** A method of the shell that answers with an event. The event repeats the number of the call. */
export class NativeRequest<Answer extends object> {
  constructor(
    private readonly className: string,
    private readonly method: string,
    private readonly event: string,
  ) {}

  /**
   * Calls the method, and waits for as long as the shell takes. The last argument is the number of
   * the call, which the shell returns with its answer.
   */
  send(...args: NativeValue[]): Promise<Answer> {
    const number = ++calls;
    const call = () => shell().callStatic(this.className, this.method, ...args, number);
    return new NativeAnswer<Answer & { readonly call?: number }>(
      this.event,
      call,
      (answer) => answer.call === number,
    ).promise;
  }
}

/**
 * A method of the shell whose answering event doesn't say to which call it belongs. So each answer
 * counts for the latest call.
 */
export class UnnumberedRequest<Answer> {
  private latest: NativeAnswer<Answer> | null = null;

  constructor(
    private readonly className: string,
    private readonly method: string,
    private readonly event: string,
  ) {}

  /** Calls the method. An earlier call that is still waiting for its answer is rejected. */
  sendInsteadOfEarlier(...args: NativeValue[]): Promise<Answer> {
    this.latest?.fail('asked again');
    const call = () => shell().callStatic(this.className, this.method, ...args);
    this.latest = new NativeAnswer(this.event, call);
    return this.latest.promise;
  }
}

/** Calls the shell, and waits for the first event that belongs to the call. */
class NativeAnswer<Answer> {
  readonly promise: Promise<Answer>;
  fail!: (reason: string) => void;

  constructor(event: string, call: () => unknown, isMeant = (_answer: Answer): boolean => true) {
    this.promise = new Promise((resolve, reject) => {
      const stop = NativeManager.on(event, (text) => {
        const answer = parseAnswer<Answer>(text);
        if (answer === null) return this.fail('unreadable');
        if (!isMeant(answer)) return;
        stop();
        resolve(answer);
      });
      this.fail = (reason) => {
        stop();
        reject(new HostError(`${event}: ${reason}`));
      };
      try {
        call();
      } catch {
        this.fail('not offered');
      }
    });
  }
}

/**
 * Parses an answer of the shell; null if it is damaged. The parser's error is dropped, because it
 * would quote the text, which may contain a token.
 */
export function parseAnswer<Answer>(text: string): Answer | null {
  try {
    return JSON.parse(text);
  } catch {
    return null;
  }
}
