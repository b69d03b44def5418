import type { ChannelName, Payment } from '../server/channels/verifier';
import type { Callbacks } from '../src/platform/hosts/host-call';
import type { RawLaunchOptions } from '../src/platform/hosts/life-cycle';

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

/** `cancel` is the player's no, `refuse` the host's; after `silence` no answer ever comes. */
export type Answer = 'agree' | 'refuse' | 'cancel' | 'silence';

type WithoutId<T> = T extends unknown ? Omit<T, 'id'> : never;

export interface StandInOptions {
  /** The game server, without a path. */
  readonly server: string;
  /** Who is signed in at the host. */
  readonly account?: string;
  readonly system?: 'android' | 'ios' | 'mac';
  /** The store that an Android shell was made for. */
  readonly channel?: string;
  readonly launch?: RawLaunchOptions;
  /** In points. */
  readonly window?: () => { readonly width: number; readonly height: number };
  /** Answers what `next` has not; without it the host agrees. */
  readonly decide?: (matter: Matter, detail: string) => Promise<Answer>;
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
  readonly buttons = new Set<StandInButton>();
  readonly onShow = new Set<(options: RawLaunchOptions) => void>();
  readonly onHide = new Set<() => void>();
  private readonly told = new Map<Matter, Answer[]>();

  constructor(readonly options: StandInOptions) {}

  /** What the server's stand-in verifiers take for a login of the account. */
  get proof(): string {
    return `stand-in:${this.options.account ?? 'player'}`;
  }

  get profile() {
    const avatarUrl = `${this.options.server}/stand-in/avatar.png`;
    return { nickName: this.options.account ?? 'player', avatarUrl };
  }

  /** The next times that the game asks this, these are the answers. */
  next(matter: Matter, ...answers: Answer[]): void {
    this.told.set(matter, [...(this.told.get(matter) ?? []), ...answers]);
  }

  /** Brings the game to the foreground, as by a link with these options. */
  show(options: RawLaunchOptions = {}): void {
    for (const listener of [...this.onShow]) listener(options);
  }

  hide(): void {
    for (const listener of [...this.onHide]) listener();
  }

  /** The arguments of each call of that name. */
  callsOf(name: string): (readonly unknown[])[] {
    return this.calls.filter((call) => call.name === name).map(({ args }) => args);
  }

  readonly record = (name: string, ...args: unknown[]): void =>
    void this.calls.push({ name, args });

  /** Never settles for a host that is to stay silent. */
  async ask(matter: Matter, detail = ''): Promise<Exclude<Answer, 'silence'>> {
    const told = this.told.get(matter)?.shift();
    const answer = told ?? (await this.options.decide?.(matter, detail)) ?? 'agree';
    return answer === 'silence' ? new Promise(() => {}) : answer;
  }

  /** A call with callbacks; `matter` is null for one that the host always grants. */
  call<Options, Result>(
    matter: Matter | null,
    work: (options: Options) => Result | Promise<Result>,
  ) {
    return (options: Options & Callbacks<Result>): void => {
      const asked = matter ? this.ask(matter) : Promise.resolve('agree' as const);
      void asked.then(async (answer) => {
        if (answer !== 'agree') return options.fail?.(failures[answer]);
        await Promise.resolve(work(options)).then(options.success, () =>
          options.fail?.(failures.refuse),
        );
      });
    };
  }

  /** Tells the game server of a payment, as the channel's own servers would. */
  async notify(channel: ChannelName, payment: WithoutId<Payment>): Promise<void> {
    const body = JSON.stringify({ ...payment, id: crypto.randomUUID() });
    const reply = await fetch(`${this.options.server}/paid/${channel}`, { method: 'POST', body });
    if (!reply.ok) throw new Error(`The game server answered ${reply.status}.`);
  }

  /** Makes `api` the global `name`, with every call recorded. */
  expose<Api extends object>(name: string, api: Api): void {
    const recorded = Object.entries(api).map(([key, member]) => {
      if (typeof member !== 'function') return [key, member];
      const call = (...args: unknown[]) => {
        this.record(key, ...args);
        return member(...args);
      };
      return [key, call];
    });
    Reflect.set(globalThis, name, Object.fromEntries(recorded));
  }
}

export const done = () => ({});
