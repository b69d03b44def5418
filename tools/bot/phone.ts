import { clock, haltEngine, type Size, timers } from '../../src/engine';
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

/** What becomes of a request: `unanswered` took effect, but its reply got lost. */
export type Fate = 'fine' | 'lost' | 'unanswered' | 'slow' | 'cut';

/** Seconds of the game until a slow reply is there. */
const SLOW = 6;

/** What the game keeps here outlives the app, which can end at any moment. */
export class Phone {
  readonly texts = new MemoryTexts();
  readonly files = new MemoryFiles();
  /** What becomes of the next requests. */
  readonly fates: Fate[] = [];
  /** Until then nothing reaches the server, in the world's milliseconds. */
  offlineUntil = 0;
  /** When a reply was last cut off. */
  lastCutReply = Number.NEGATIVE_INFINITY;
  /** While its storage is full: whether it refuses a text or a file of that length. */
  refusesWrite: ((key: string, length: number) => boolean) | null = null;
  /** Milliseconds by which its clock is wrong. */
  clockError = 0;
  /** By its name, as "Asia/Tokyo"; that of this machine when left out. */
  timeZone: string | undefined;
  /** Who played here last. */
  account: Account | undefined;
  /** The app is killed at its write of that number, in the middle of the text. */
  killAtWrite = Number.POSITIVE_INFINITY;
  /** Or in the frame of that number. */
  killAtFrame = Number.POSITIVE_INFINITY;
  /** Called with the key of each text that the app writes, and whether the phone has taken it. */
  onWrite: (key: string, isStored: boolean) => void = () => {};
  /** Called with each message that the server has answered, also when the app never hears of it. */
  onReply: (request: HttpRequest, reply: Uint8Array) => void = () => {};

  constructor(
    readonly server: SessionServer,
    readonly world: World,
  ) {}

  /** Decides about each request. */
  fateOf: (request: HttpRequest) => Fate = () =>
    this.world.now < this.offlineUntil ? 'lost' : (this.fates.shift() ?? 'fine');

  /** Calls off all that is still to go wrong with it. */
  clearFaults(): void {
    this.fates.length = 0;
    this.offlineUntil = 0;
    this.refusesWrite = null;
    this.killAtWrite = this.killAtFrame = Number.POSITIVE_INFINITY;
  }

  /** Who played here last, as the game has stored it, and may have died while it did. */
  get login(): string | null {
    const texts = [LOGIN_KEY, FORMER_LOGIN_KEY].map((key) => this.texts.read(key));
    return texts.find((text) => parseLogins(text ?? '').length > 0) ?? null;
  }
  set login(login: string) {
    this.texts.write(LOGIN_KEY, login);
  }

  /** Whether all these are somewhere in its texts. */
  containsTexts(parts: readonly string[]): boolean {
    const texts = parts.length > 0 ? this.texts.keys().map((key) => this.texts.read(key)) : [];
    return parts.every((part) => texts.some((text) => text?.includes(part)));
  }

  /** The next start gives it another one. */
  forgetDeviceId(): void {
    this.texts.remove(DEVICE_ID_KEY);
  }

  /** Becomes a new phone, which knows the login and nothing else but perhaps its id. */
  resetToNewPhone({ keepsId = false } = {}): void {
    const isKept = (key: string) => key.startsWith('login') || (keepsId && key === DEVICE_ID_KEY);
    for (const key of this.texts.keys()) if (!isKept(key)) this.texts.remove(key);
  }
}

/** One run of the app on a phone. Once it is dead it neither writes nor hears anything. */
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
    clock.on('input', this.countFrame, this);
  }

  /** Counts each request that meets a fault when it begins, and once more when it ends. */
  get faultyRequestCount(): number {
    return this.faultyRequests + fileFaults.hitCount;
  }

  /** Whatever the app still does in this frame, nobody will ever know. */
  kill(): void {
    this.isDead = true;
    clock.offOwner(this);
    haltEngine();
  }

  /** Results come in the order of asking, or a fault would meet another request in each run. */
  protected override trackPending<T>(work: Promise<T>): Promise<T> {
    this.earlierWork = Promise.allSettled([this.earlierWork, work]).then(() => {});
    return super.trackPending(this.earlierWork.then(() => work));
  }

  private countFrame(): void {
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
      // Heard outside the app's life: what is under way when the app is killed still takes effect.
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
      // A server that goes down takes its connections with it.
      if (phone.server.restores > restores) throw new NetworkError('offline', url);
      const { bytes } = reply;
      return fate === 'cut' ? { ...reply, bytes: bytes.slice(0, bytes.length / 2) } : reply;
    } finally {
      if (fate !== 'fine') this.faultyRequests++;
      if (this.isDead) await new Promise(() => {});
    }
  }
}
