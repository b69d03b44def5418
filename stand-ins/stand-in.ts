import { accountOf, proofOf } from '../server/stand-ins/proofs';
import type { Callbacks } from '../src/platform/hosts/host-call';
import type { RawLaunchOptions } from '../src/platform/hosts/life-cycle';
import { checkArguments, type Given, HostRefusal, InvalidCall, type Shape } from './contract';
import { type Memory, PaymentService } from './payments';

/** What a host, or its player, decides. */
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
  /** The player's no. */
  'cancel',
  /** The host's no. */
  'refuse',
  /** Nothing happens, and no answer ever comes. */
  'silence',
  /** Agrees, but only when `catchUp` is called: as late as you like. */
  'late',
  /** Does it, and the game never hears of that. */
  'unheard',
  /** Agrees, and says so twice. */
  'twice',
  /** Does it, and says that it has failed. */
  'denied',
] as const;

export type Answer = (typeof answers)[number];

/** What was decided, and how often the game hears of it. */
export interface Verdict {
  readonly no?: 'cancel' | 'refuse';
  readonly times: number;
  /** It is done, and the game hears of a failure. */
  readonly isDenied?: boolean;
}

export interface StandInOptions {
  /** The game server, without a path. */
  readonly server: string;
  /** Who is signed in at the host. */
  readonly account?: string;
  readonly system?: 'android' | 'ios' | 'mac';
  /** The store that an Android shell was made for. */
  readonly channel?: string;
  /** Whether the phone has the WeChat app; without it, yes. */
  readonly hasWechat?: () => boolean;
  readonly launch?: RawLaunchOptions;
  /** How a mini-game host answers where it can do either; without it, by callbacks. */
  readonly answersBy?: 'callbacks' | 'promise';
  /** Methods that this host is without, as "AppleLogin.getIdentityToken" or "createGameClubButton". */
  readonly lacks?: readonly string[];
  /** Outlives the app. */
  readonly memory?: Memory;
  /** In points. */
  readonly window?: () => { readonly width: number; readonly height: number };
  /** Answers what `next` has not; without it the host agrees. */
  readonly decide?: (matter: Matter, detail: string) => Promise<Answer>;
  /** Ends the app and starts it again; without it, the page is loaded anew. */
  readonly restart?: () => void;
  /** Hears of each call that makes no sense. */
  readonly onComplaint?: (reason: string) => void;
}

/** A button that the host lays over the game. */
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

/** What all hosts' stand-ins share: they record their calls, and answer as they are told. */
export class StandIn {
  /** Oldest first. */
  readonly calls: { readonly name: string; readonly args: readonly unknown[] }[] = [];
  /** Calls that no host would grant: a test with any of them has failed. */
  readonly complaints: string[] = [];
  readonly buttons = new Set<StandInButton>();
  readonly onShow = new Set<(options: RawLaunchOptions) => void>();
  readonly onHide = new Set<() => void>();
  /** What the player has allowed the game, by the host's scopes. */
  readonly permissions: Record<string, boolean> = {};
  readonly memory: Memory;
  readonly payments: PaymentService;
  private readonly plannedAnswers = new Map<Matter, Answer[]>();
  private lateAnswers: (() => void)[] = [];
  /** Counts the starts of the app. */
  private appStarts = 0;
  private pendingCalls = 0;

  constructor(
    readonly options: StandInOptions,
    /** Puts the host's globals in their place. */
    private readonly installGlobals: (standIn: StandIn) => void,
  ) {
    this.memory = options.memory ?? memoryFrom(new Map());
    this.payments = new PaymentService({
      server: options.server,
      memory: this.memory,
      complain: this.complain,
    });
  }

  /** Its name on all devices. */
  get account(): string {
    return accountOf(this.options.account ?? 'player');
  }

  /** What the server's stand-in verifiers take for the account's last login. */
  get loginProof(): string {
    return proofOf(this.account, this.session);
  }

  /** Begins with each login, and ends the one before it. The host seals data for the game's server with it. */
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

  /** The next times that the game asks this, these are the answers. */
  answerNext(matter: Matter, ...given: Answer[]): void {
    this.plannedAnswers.set(matter, [...(this.plannedAnswers.get(matter) ?? []), ...given]);
  }

  /** Gives all answers that are late by now. */
  giveLateAnswers(): void {
    for (const goOn of this.lateAnswers.splice(0)) goOn();
  }

  /** Brings the game to the foreground, as by a link with these options. */
  showApp(options: RawLaunchOptions = {}): void {
    for (const listener of [...this.onShow]) listener(options);
  }

  hideApp(): void {
    for (const listener of [...this.onHide]) listener();
  }

  /** The app was killed, or closed: it hears nothing more of what it has asked for. */
  endApp(): void {
    this.appStarts++;
    this.onShow.clear();
    this.onHide.clear();
    this.buttons.clear();
  }

  /** The app starts, also again. */
  startApp(): void {
    this.endApp();
    this.installGlobals(this);
  }

  /** The game asks its host for a fresh start. */
  restartApp(): void {
    if (this.options.restart) this.options.restart();
    else globalThis.location?.reload();
  }

  /** It tells the game something in a moment, or its servers are at work. */
  get isBusy(): boolean {
    return this.pendingCalls > 0 || this.payments.isBusy;
  }

  /** Tells the game something when that has dealt with the last answer. */
  callSoon(tell: () => void): void {
    const tellIfRunning = this.whileAppRuns(tell);
    this.pendingCalls++;
    setTimeout(() => {
      this.pendingCalls--;
      tellIfRunning();
    });
  }

  /** The listener, for as long as this run of the app. */
  whileAppRuns<Args extends unknown[]>(listener: (...args: Args) => void): (...args: Args) => void {
    const { appStarts: startedWith } = this;
    return (...args) => {
      if (startedWith === this.appStarts) listener(...args);
    };
  }

  /** The arguments of each call of that name. */
  argumentsOfCalls(name: string): (readonly unknown[])[] {
    return this.calls.filter((recorded) => recorded.name === name).map(({ args }) => args);
  }

  readonly record = (name: string, ...args: unknown[]): void =>
    void this.calls.push({ name, args });

  readonly complain = (reason: string): void => {
    this.complaints.push(reason);
    this.options.onComplaint?.(reason);
  };

  /** Settles late, or never, as it was told. */
  async decide(matter: Matter, detail = ''): Promise<Verdict> {
    const planned = this.plannedAnswers.get(matter)?.shift();
    const answer = planned ?? (await this.options.decide?.(matter, detail)) ?? 'agree';
    if (answer === 'silence') return new Promise(() => {});
    if (answer === 'late') await new Promise<void>((resolve) => this.lateAnswers.push(resolve));
    if (answer === 'cancel' || answer === 'refuse') return { no: answer, times: 1 };
    const times = answer === 'unheard' ? 0 : answer === 'twice' ? 2 : 1;
    return { times, isDenied: answer === 'denied' };
  }

  /** A call with options of this shape; `matter` is null for one that the host always grants. */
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

  /** Makes `api` the global `name`. */
  installGlobal<Api extends object>(name: string, api: Api): void {
    Reflect.set(globalThis, name, this.withChecks('', api));
  }

  /** The same object, with every call recorded, and with a complaint about each that makes no sense. */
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

export const memoryFrom = (values: Map<string, string>): Memory => ({
  getItem: (key) => values.get(key) ?? null,
  setItem: (key, text) => void values.set(key, text),
});

export const emptyResult = () => ({});
