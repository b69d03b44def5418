import { Logger } from '../../../core/logger';
import { HostError, requireHostGlobal } from '../host-call';

export type NativeValue = string | number | boolean;

/** What the Android and iOS shells give the game, as the global `nativeShell`. */
export interface NativeShell {
  /** Calls a static method of one of the shell's classes. It throws when there is none. */
  callStatic(className: string, method: string, ...args: NativeValue[]): NativeValue | undefined;
  /** Tells the shell something. */
  sendEvent(event: string, text: string): void;
  addListener(event: string, listener: (text: string) => void): void;
  removeListener(event: string, listener: (text: string) => void): void;
}

const shell = () => requireHostGlobal<NativeShell>('nativeShell');

/** The way into the shell. Records cross it as JSON. */
export class NativeManager {
  /** A call that fails is logged, without its arguments, and returns nothing. */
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

  /** Whether the shell says yes. A class that knows no booleans answers 1 or "1". */
  static callForBoolean(className: string, method: string): boolean {
    return isYes(NativeManager.call(className, method));
  }

  /** Whether the shell has done it. Only a no or a failure says that it has not. */
  static callSucceeds(className: string, method: string, ...args: NativeValue[]): boolean {
    try {
      const answer = shell().callStatic(className, method, ...args);
      return answer === undefined || answer === null || isYes(answer);
    } catch (error) {
      Logger.warn(`${className}.${method} failed:`, error);
      return false;
    }
  }

  /** Returns what ends it. */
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
  static showProivacy(): boolean {
    return NativeManager.callSucceeds('NativeUtils', 'showPrivacy');
  }
}

const isYes = (answer: unknown): boolean => [true, 1, 'true', '1'].includes(answer as NativeValue);

let calls = 0;

/** A method of the shell that answers by an event, which repeats the number of the call. */
export class NativeRequest<Answer extends object> {
  constructor(
    private readonly className: string,
    private readonly method: string,
    private readonly event: string,
  ) {}

  /** Waits for as long as the shell takes. The number goes last. */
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

/** The same for a method whose answers have no number: they are for the latest call. */
export class UnnumberedRequest<Answer> {
  private latest: NativeAnswer<Answer> | null = null;

  constructor(
    private readonly className: string,
    private readonly method: string,
    private readonly event: string,
  ) {}

  /** A call that still waits is rejected. */
  send(...args: NativeValue[]): Promise<Answer> {
    this.latest?.fail('asked again');
    const call = () => shell().callStatic(this.className, this.method, ...args);
    this.latest = new NativeAnswer(this.event, call);
    return this.latest.promise;
  }
}

/** The first event that is meant for a call. */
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

/** The parser's error is dropped: it would quote the text, which may hold a token. */
export function parseAnswer<Answer>(text: string): Answer | null {
  try {
    return JSON.parse(text);
  } catch {
    return null;
  }
}
