import { createUnprotectedProof, standInAccount } from '../server/stand-ins/proofs';
import type { Callbacks } from '../src/platform/hosts/host-call';
import type { RawLaunchOptions } from '../src/platform/hosts/life-cycle';
import { checkArguments, type Given, HostRefusal, InvalidCall, type Shape } from './contract';
import { type Memory, PaymentService } from './payments';

/** Matters that the host or the player decides. */
export const matters = [
  'login',
  'pay',
  'video',
  'share',
  'profile',
  'permission',
  'subscribe',
  'shortcut',
] as const;

export type Matter = (typeof matters)[number];

export const answers = [
  'agree',
  /** The player refuses. */
  'cancel',
  /** The host refuses. */
  'refuse',
  /** Nothing happens, and the game never gets an answer. */
  'silence',
  /** Agrees, but does nothing until `giveLateAnswers` is called. */
  'late',
  /** Does what was asked, but the game never gets an answer. */
  'unheard',
  /** Agrees, and answers twice. */
  'twice',
  /** Does what was asked, but reports a failure. */
  'denied',
] as const;

export type Answer = (typeof answers)[number];

/** The decision about a call of the game, and how many times the game gets the answer. */
export interface Verdict {
  readonly no?: 'cancel' | 'refuse';
  readonly times: number;
  /** Whether the host does what was asked, but reports a failure. */
  readonly isDenied?: boolean;
}

export interface StandInOptions {
  /** Address of the game's server, without a path. */
  readonly server: string;
  /** Name of the account that is logged in at the host. */
  readonly account?: string;
  readonly system?: 'android' | 'ios' | 'mac';
  /** App store for which an Android shell was built. */
  readonly channel?: string;
  /** Whether the WeChat app is installed on the phone. If omitted, it is installed. */
  readonly hasWechat?: () => boolean;
  readonly launch?: RawLaunchOptions;
  /**
   * How a mini-game host answers calls that allow both callbacks and promises. If omitted, it uses
   * callbacks.
   */
  readonly answersBy?: 'callbacks' | 'promise';
  /**
   * Methods that this host lacks, such as "AppleLogin.getIdentityToken" or "createGameClubButton".
   */
  readonly lacks?: readonly string[];
  /** Storage that survives the end of the app. */
  readonly memory?: Memory;
  /** Size of the window in points. */
  readonly window?: () => { readonly width: number; readonly height: number };
  /** Decides everything for which `answerNext` has no answer. If omitted, the host agrees. */
  readonly decide?: (matter: Matter, detail: string) => Promise<Answer>;
  /** Ends the app and starts it again. If omitted, the page is reloaded. */
  readonly restart?: () => void;
  /** Called for each call that no real host would accept. */
  readonly onComplaint?: (reason: string) => void;
}

/** A button that the host draws on top of the game. */
export interface StandInButton {
  readonly kind: 'profile' | 'club';
  readonly style: { left: number; top: number; width: number; height: number };
  isShown: boolean;
  tap(): void;
}

const failures = {
  refuse: { errMsg: 'fail', errCode: -1 },
  cancel: { errMsg: 'fail cancel', errCode: -2 },
};

/**
 * The part that the stand-ins of all hosts share. It records the game's calls, and answers them as
 * a test or a person decides.
 */
export class StandIn {
  /** All calls of the game, the oldest first. */
  readonly calls: { readonly name: string; readonly args: readonly unknown[] }[] = [];
  /** Calls that no real host would accept. A test fails if there are any. */
  readonly complaints: string[] = [];
  readonly buttons = new Set<StandInButton>();
  readonly onShow = new Set<(options: RawLaunchOptions) => void>();
  readonly onHide = new Set<() => void>();
  /** Permissions that the player has given to the game, by the host's names for them. */
  readonly permissions: Record<string, boolean> = {};
  readonly memory: Memory;
  readonly payments: PaymentService;
  private readonly plannedAnswers = new Map<Matter, Answer[]>();
  private lateAnswers: (() => void)[] = [];
  private appStarts = 0;
  private pendingCalls = 0;

  constructor(
    readonly options: StandInOptions,
    /** Installs the host's globals. */
    private readonly installGlobals: (standIn: StandIn) => void,
  ) {
    this.memory = options.memory ?? createMemory(new Map());
    this.payments = new PaymentService({
      server: options.server,
      memory: this.memory,
      complain: this.complain,
    });
  }

  /** Name of the account, which is the same on all devices. */
  get account(): string {
    return standInAccount(this.options.account ?? 'player');
  }

  /** Proof of the account's latest login, which the stand-ins on the server accept. */
  get loginProof(): string {
    return createUnprotectedProof(this.account, this.session);
  }

  /**
   * Id of the account's current session at the host. Each login starts a new session, and ends the
   * previous one. The host uses it to encrypt data for the game's server.
   */
  get session(): string {
    return this.memory.getItem('session') ?? 'none';
  }

  logIn(): string {
    this.memory.setItem('session', crypto.randomUUID().slice(0, 8));
    return this.loginProof;
  }

  get profile() {
    const avatarUrl = `${this.options.server}/stand-in/avatar.png`;
    return { nickName: this.options.account ?? 'player', avatarUrl };
  }

  /**
   * Sets the host's answers to the next requests of the game about `matter`, one for each request.
   */
  answerNext(matter: Matter, ...given: Answer[]): void {
    this.plannedAnswers.set(matter, [...(this.plannedAnswers.get(matter) ?? []), ...given]);
  }

  /** Gives all answers that were held back as "late". */
  giveLateAnswers(): void {
    for (const giveAnswer of this.lateAnswers.splice(0)) giveAnswer();
  }

  /** Brings the game to the foreground, as if the player had opened a link with these options. */
  showApp(options: RawLaunchOptions = {}): void {
    for (const listener of [...this.onShow]) listener(options);
  }

  hideApp(): void {
    for (const listener of [...this.onHide]) listener();
  }

  /**
   * Ends the app, as if it was killed or closed. The game gets no more answers to its earlier
   * calls.
   */
  endApp(): void {
    this.appStarts++;
    this.onShow.clear();
    this.onHide.clear();
    this.buttons.clear();
  }

  /** Starts the app. If it is running, it is ended first. */
  startApp(): void {
    this.endApp();
    this.installGlobals(this);
  }

  /** Restarts the app because the game has asked for it. */
  restartApp(): void {
    if (this.options.restart) this.options.restart();
    else globalThis.location?.reload();
  }

  /** Whether an answer to the game, or a request to its server, is still under way. */
  get isBusy(): boolean {
    return this.pendingCalls > 0 || this.payments.isBusy;
  }

  /** Calls `callback` after the game has handled the previous answer. */
  callSoon(callback: () => void): void {
    const callIfRunning = this.whileAppRuns(callback);
    this.pendingCalls++;
    setTimeout(() => {
      this.pendingCalls--;
      callIfRunning();
    });
  }

  /** Returns a function that calls `listener` only until the app ends. */
  whileAppRuns<Args extends unknown[]>(listener: (...args: Args) => void): (...args: Args) => void {
    const { appStarts: startedWith } = this;
    return (...args) => {
      if (startedWith === this.appStarts) listener(...args);
    };
  }

  /** Returns the arguments of each recorded call with this name. */
  argumentsOfCalls(name: string): (readonly unknown[])[] {
    return this.calls.filter((recorded) => recorded.name === name).map(({ args }) => args);
  }

  readonly record = (name: string, ...args: unknown[]): void =>
    void this.calls.push({ name, args });

  readonly complain = (reason: string): void => {
    this.complaints.push(reason);
    this.options.onComplaint?.(reason);
  };

  /**
   * Decides how the host answers a request of the game about `matter`. Depending on the answer, the
   * promise resolves late or never.
   */
  async decide(matter: Matter, detail = ''): Promise<Verdict> {
    const planned = this.plannedAnswers.get(matter)?.shift();
    const answer = planned ?? (await this.options.decide?.(matter, detail)) ?? 'agree';
    if (answer === 'silence') return new Promise(() => {});
    if (answer === 'late') await new Promise<void>((resolve) => this.lateAnswers.push(resolve));
    if (answer === 'cancel' || answer === 'refuse') return { no: answer, times: 1 };
    const times = answer === 'unheard' ? 0 : answer === 'twice' ? 2 : 1;
    return { times, isDenied: answer === 'denied' };
  }

  /**
   * Creates a function of the host. It accepts options that match `shape`, and does `work` if the
   * decision about `matter` is positive. For calls that hosts always accept, `matter` is null.
   */
  createCall<S extends Shape, Result>(
    matter: Matter | null,
    shape: S,
    work: (options: Given<S>) => Result | Promise<Result>,
    by = this.options.answersBy ?? 'callbacks',
  ) {
    return (options: object & Callbacks<Result>): unknown => {
      const given: unknown = options;
      checkArguments(given, shape);
      const answer = (success: (result: Result) => void, fail: (failure: object) => void) =>
        this.answer(matter, () => work(given), this.whileAppRuns(success), this.whileAppRuns(fail));
      if (by === 'promise') return new Promise<Result>((...settle) => void answer(...settle));
      void answer(
        (result) => options.success?.(result),
        (failure) => options.fail?.(failure),
      );
      return undefined;
    };
  }

  private async answer<Result>(
    matter: Matter | null,
    work: () => Result | Promise<Result>,
    success: (result: Result) => void,
    fail: (failure: object) => void,
  ): Promise<void> {
    const { no, times, isDenied }: Verdict = matter ? await this.decide(matter) : { times: 1 };
    if (no) return fail(failures[no]);
    try {
      const result = await work();
      if (isDenied) return fail(failures.refuse);
      for (let time = 0; time < times; time++) success(result);
    } catch (error) {
      if (!(error instanceof HostRefusal)) this.complain(String(error));
      fail(failures.refuse);
    }
  }

  /** Installs `api` as the global variable `name`. */
  installGlobal<Api extends object>(name: string, api: Api): void {
    Reflect.set(globalThis, name, this.withChecks('', api));
  }

  /**
   * Returns a copy of `api` that records every call. Calls that no real host would accept become
   * complaints.
   */
  withChecks<Api extends object>(prefix: string, api: Api): Api {
    const present = Object.entries(api).filter(
      ([key]) => !this.options.lacks?.includes(prefix + key),
    );
    const members = present.map(([key, member]) => {
      if (typeof member !== 'function') return [key, member];
      const checked = (...args: unknown[]) => {
        this.record(prefix + key, ...args);
        try {
          return member(...args);
        } catch (error) {
          if (!(error instanceof InvalidCall)) throw error;
          this.complain(`${prefix}${key}: ${error.message}`);
          Object(args[0]).fail?.({ errMsg: error.message, errCode: -1 });
          return undefined;
        }
      };
      return [key, checked];
    });
    return Object.fromEntries(members);
  }
}

export const createMemory = (values: Map<string, string>): Memory => ({
  getItem: (key) => values.get(key) ?? null,
  setItem: (key, text) => void values.set(key, text),
});

export const emptyResult = () => ({});
