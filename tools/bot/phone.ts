import { clock, dropPendingWork, type Size, timers } from '../../src/engine';
import {
  type FileStore,
  type HttpReply,
  type HttpRequest,
  type Network,
  NetworkError,
  type TextStore,
} from '../../src/engine/host/host';
import { DeviceTexts, type Shelf } from '../../src/engine/storage/device-texts';
import { MemoryFiles, MemoryTexts } from '../../src/engine/storage/memory';
import { DEVICE_ID_KEY } from '../../src/player/device-id';
import { FORMER_LOGIN_KEY, LOGIN_KEY, parseLogins } from '../../src/player/stored-login';
import { DefaultBaseURL } from '../../src/protocol/network-defines';
import { GameHost } from '../../tests/game/game-host';
import { fileFaults } from '../../tests/support/file-faults';
import type { Account } from './account';
import type { SessionServer } from './servers';
import type { World } from './world';

/** What happens to a request. `unanswered` means that it took effect, but its reply got lost. */
export type Fate = 'fine' | 'lost' | 'unanswered' | 'slow' | 'cut';

/** Seconds of the game's time until a slow reply arrives. */
const SLOW = 6;

/** A phone and its storage. Both outlive the app, which can end at any moment. */
export class Phone {
  readonly texts = new MemoryTexts();
  readonly files = new MemoryFiles();
  /** What happens to each of the next requests. The first entry is for the next request. */
  readonly fates: Fate[] = [];
  /** Until this time, in the world's milliseconds, no request reaches the server. */
  offlineUntil = 0;
  /** When a reply was last cut off, in the world's milliseconds. */
  lastCutReply = Number.NEGATIVE_INFINITY;
  /**
   * Set while the phone's storage is full. Returns whether it refuses a text or a file of this
   * length.
   */
  refusesWrite: ((key: string, length: number) => boolean) | null = null;
  /** Milliseconds by which the phone's clock is wrong. */
  clockError = 0;
  /**
   * Name of the phone's time zone, such as "Asia/Tokyo". If undefined, it is that of this machine.
   */
  timeZone: string | undefined;
  /** The account that was played here last. */
  account: Account | undefined;
  /**
   * Number of texts that the app can still store on the phone. When it stores the next one, it is
   * killed halfway, so that only half of that text is written.
   */
  killAtWrite = Number.POSITIVE_INFINITY;
  /** Number of frames after which the app is killed. */
  killAtFrame = Number.POSITIVE_INFINITY;
  /**
   * Called for each text that the app writes, with its key and whether the phone has accepted it.
   */
  onWrite: (key: string, isStored: boolean) => void = () => {};
  /**
   * Called for each message that the server has answered, even if the reply never reaches the app.
   */
  onReply: (request: HttpRequest, reply: Uint8Array) => void = () => {};

  constructor(
    readonly server: SessionServer,
    readonly world: World,
  ) {}

  /** Decides what happens to a request. */
  fateOf: (request: HttpRequest) => Fate = () =>
    this.world.now < this.offlineUntil ? 'lost' : (this.fates.shift() ?? 'fine');

  /** Cancels all faults that are still to come on this phone. */
  clearFaults(): void {
    this.fates.length = 0;
    this.offlineUntil = 0;
    this.refusesWrite = null;
    this.killAtWrite = this.killAtFrame = Number.POSITIVE_INFINITY;
  }

  /**
   * Login that the game has stored for the latest player, or the previous login if the app was
   * killed while it stored that one.
   */
  get login(): string | null {
    const texts = [LOGIN_KEY, FORMER_LOGIN_KEY].map((key) => this.texts.read(key));
    return texts.find((text) => parseLogins(text ?? '').length > 0) ?? null;
  }
  set login(login: string) {
    this.texts.write(LOGIN_KEY, login);
  }

  /**
   * Whether the phone has stored all these texts. A text also counts if it is only a part of a
   * stored text.
   */
  containsTexts(parts: readonly string[]): boolean {
    const texts = parts.length > 0 ? this.texts.keys().map((key) => this.texts.read(key)) : [];
    return parts.every((part) => texts.some((text) => text?.includes(part)));
  }

  /** Removes the phone's id. The next start creates another one. */
  forgetDeviceId(): void {
    this.texts.remove(DEVICE_ID_KEY);
  }

  /**
   * Makes this a new phone, which only has the player's login. With `keepsId`, it also keeps the
   * phone's id.
   */
  resetToNewPhone({ keepsId = false } = {}): void {
    const isKept = (key: string) => key.startsWith('login') || (keepsId && key === DEVICE_ID_KEY);
    for (const key of this.texts.keys()) if (!isKept(key)) this.texts.remove(key);
  }
}

/**
 * One run of the app on a phone. After it has been killed, it can neither write anything nor get a
 * reply.
 */
export class AppHost extends GameHost {
  override readonly preferences: TextStore;
  override readonly files: FileStore;
  override readonly network: Network;
  isDead = false;
  private faultyRequests = 0;
  private earlierWork: Promise<unknown> = Promise.resolve();

  constructor(
    private readonly phone: Phone,
    screen?: Size,
  ) {
    super(phone.server.address, screen);
    const { texts, files } = phone;
    this.files = {
      read: (path) => files.read(path),
      list: (prefix) => files.list(prefix),
      remove: (path) => files.remove(path),
      async write(path, bytes) {
        if (phone.refusesWrite?.(path, bytes.length))
          throw new Error('No space is left on the phone.');
        await files.write(path, bytes);
      },
    };
    const shelf: Shelf = {
      getItem: (key) => texts.read(key),
      setItem: (key, text) => {
        if (!this.write(key, text)) throw new Error('No space is left on the phone.');
      },
      removeItem: (key) => {
        if (!this.isDead) texts.remove(key);
      },
      key: (index) => texts.keys()[index] ?? null,
      get length() {
        return texts.keys().length;
      },
    };
    this.preferences = new DeviceTexts(() => shelf, '');
    this.network = { request: (request) => this.send(request) };
    Object.assign(this, { device: { ...this.device, restart: () => this.kill() } });
    clock.on('input', this.countDownToKill, this);
  }

  /** Counts the requests that meet a fault: once when they begin, and once more when they end. */
  get faultyRequestCount(): number {
    return this.faultyRequests + fileFaults.hitCount;
  }

  /**
   * Kills the app. Its code may run until the end of the frame, but can no longer store texts or
   * reach the server.
   */
  kill(): void {
    this.isDead = true;
    clock.offOwner(this);
    dropPendingWork();
  }

  /**
   * Makes results arrive in the order of their requests. Otherwise, a fault could hit a different
   * request each time the same seed is played.
   */
  protected override trackPending<T>(work: Promise<T>): Promise<T> {
    this.earlierWork = Promise.allSettled([this.earlierWork, work]).then(() => {});
    return super.trackPending(this.earlierWork.then(() => work));
  }

  private countDownToKill(): void {
    const { phone } = this;
    if (--phone.killAtFrame >= 0) return;
    phone.killAtFrame = Number.POSITIVE_INFINITY;
    this.kill();
  }

  private write(key: string, text: string): boolean {
    const { phone } = this;
    if (this.isDead) return false;
    if (--phone.killAtWrite < 0) {
      phone.killAtWrite = Number.POSITIVE_INFINITY;
      this.kill();
      phone.texts.write(key, text.slice(0, text.length / 2));
      return false;
    }
    const isStored = !phone.refusesWrite?.(key, text.length);
    if (isStored) phone.texts.write(key, text);
    phone.onWrite(key, isStored);
    return isStored;
  }

  private async send(request: HttpRequest): Promise<HttpReply> {
    const { phone } = this;
    const url = new URL(request.url, phone.server.address).href;
    const { restores } = phone.server;
    const fate = this.isDead ? 'lost' : phone.fateOf(request);
    if (fate !== 'fine') this.faultyRequests++;
    if (fate === 'cut') phone.lastCutReply = phone.world.now;
    try {
      if (fate === 'lost') throw new NetworkError('offline', url);
      const isMessage = url.endsWith(DefaultBaseURL);
      // `trackPending` waits for the request even if the app is killed meanwhile, because the
      // request still takes effect on the server.
      const ask = (one: HttpRequest) =>
        this.trackPending(
          phone.server.request(one).then((reply) => {
            if (isMessage && reply.status === 200) phone.onReply(request, reply.bytes);
            return reply;
          }),
        );
      const asked = { ...request, url };
      const reply = await (isMessage ? ask(asked) : fileFaults.sendThroughFaults(asked, ask));
      if (fate === 'unanswered') throw new NetworkError('offline', url);
      if (fate === 'slow') await timers.sleep(SLOW);
      // A restored server has closed all its connections, so this reply is lost.
      if (phone.server.restores > restores) throw new NetworkError('offline', url);
      const { bytes } = reply;
      return fate === 'cut' ? { ...reply, bytes: bytes.slice(0, bytes.length / 2) } : reply;
    } finally {
      if (fate !== 'fine') this.faultyRequests++;
      if (this.isDead) await new Promise(() => {});
    }
  }
}
