import { Logger } from '../../../core/logger';
import { HostError, hostObject } from '../host-call';

export type NativeValue = string | number | boolean;

/** What the Android and iOS shells give the game, as the global `nativeShell`. */
export interface NativeShell {
  /** Calls a static method of one of the shell's classes. It throws when there is none. */
  callStatic(className: string, method: string, ...args: NativeValue[]): NativeValue | undefined;
  addListener(event: string, listener: (text: string) => void): void;
  removeListener(event: string, listener: (text: string) => void): void;
}

const shell = () => hostObject<NativeShell>('nativeShell');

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

  static text(className: string, method: string): string {
    return String(NativeManager.call(className, method) ?? '');
  }

  /** Returns what ends it. */
  static on(event: string, listener: (text: string) => void): () => void {
    shell().addListener(event, listener);
    return () => shell().removeListener(event, listener);
  }

  static getNativeChannel(): string {
    return NativeManager.text('NativeUtils', 'getNativeChannel');
  }
  static getPrivacyUrl(): string {
    return NativeManager.text('NativeUtils', 'getPrivacyUrl');
  }
  static getUserUrl(): string {
    return NativeManager.text('NativeUtils', 'getUserUrl');
  }
  static hideStatusBar(): void {
    NativeManager.call('NativeUtils', 'hideStatusBar', '');
  }
  static showProivacy(): void {
    NativeManager.call('NativeUtils', 'showPrivacy');
  }
}

/** A method of the shell that answers by an event. An answer can't say which call it belongs to. */
export class NativeRequest<Answer> {
  private abandon: (() => void) | null = null;

  constructor(
    private readonly className: string,
    private readonly method: string,
    private readonly event: string,
  ) {}

  /** A call that still waits is rejected: the answer goes to the latest. */
  send(...args: NativeValue[]): Promise<Answer> {
    this.abandon?.();
    return new Promise((resolve, reject) => {
      const end = (settle: () => void): void => {
        stop();
        this.abandon = null;
        settle();
      };
      const fail = (reason: string) => end(() => reject(new HostError(`${this.event}: ${reason}`)));
      const stop = NativeManager.on(this.event, (text) => {
        const answer = parseAnswer<Answer>(text);
        if (answer === null) fail('unreadable');
        else end(() => resolve(answer));
      });
      this.abandon = () => fail('asked again');
      try {
        shell().callStatic(this.className, this.method, ...args);
      } catch {
        fail('not offered');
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
