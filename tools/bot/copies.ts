import { closeTrail, containsPlayOf, type Copy as Described } from '../../src/player/record-trail';
import type { Snapshot } from './books';
import type { Phone } from './phone';
import type { Gift } from './settlements';

/** A player's record as it lies on a phone, on the server or in a backup. */
export interface Copy extends Described {
  /** It saved this last. */
  readonly phone: Phone;
  /** Higher when the server has changed it since. */
  readonly version: number;
  /** What the player had at that save. */
  readonly state: Snapshot;
  /** The version of the server's copy that the game had heard of by then. */
  readonly knownServerVersion: number;
  /** What the server has given, and `state` doesn't know of. */
  readonly gifts: readonly Gift[];
  /** The server made this version for a request of its phone, and nobody has built on it since. */
  readonly isAnswer?: boolean;
}

/**
 * The copy that the player must find at a start on this phone, whatever the game thinks: the one with all
 * that was played, and where both were played on, the one with the higher version, wherever it lies. Only
 * what the server gave for the phone's own last request, whose reply it never heard, is added to its copy.
 */
export function expectedCopyAtStart(
  phone: Phone,
  own: Copy | undefined,
  server: Copy | undefined,
): Copy | undefined {
  if (!own || !server) return own ?? server;
  const asked = server.version - 1;
  const isUnheard = server.isAnswer && server.phone === phone && own.knownServerVersion <= asked;
  // Without play since the request the server's copy will do: energy that came back after it comes anew.
  if (isUnheard && asked < own.version) {
    return { ...own, gifts: [...own.gifts, ...server.gifts.slice(-1)] };
  }
  const lacksOwn = !containsPlayOf(server, own);
  if (lacksOwn === containsPlayOf(own, server)) return lacksOwn ? own : server;
  return server.version > own.version ? server : own;
}

type Save = Pick<Copy, 'version' | 'trail' | 'state' | 'knownServerVersion'>;

/** Where an account's record lies, and which state of it. */
export class Copies {
  onServer: Copy | undefined;
  private readonly onPhones = new Map<Phone, Copy>();
  /** The version that was last saved on each, also before the phone was new. */
  private readonly latestOn = new Map<Phone, number>();
  /** What the running app has saved, by version: the server may get any of it. */
  private readonly saves = new Map<number, Copy>();
  /** Requests whose save the server has taken: a retry only gets the same reply again. */
  private readonly uploadedRequests = new Set<string>();
  /** What the app began with, and what the server has had of it since. */
  private current: Copy | undefined;
  /** The bot has seen what the start has made of that. */
  private hasStarted = false;
  /** The version that the server took during a start, before the bot had seen anything saved. */
  private earlyVersion: number | undefined;
  /** What the start has saved last. */
  private earlyTrail: string | undefined;

  /** The app logs in. Returns what it must begin with; nothing for a new player. */
  noteLogin(phone: Phone): Copy | undefined {
    this.saves.clear();
    this.uploadedRequests.clear();
    this.hasStarted = false;
    this.earlyTrail = undefined;
    this.current = expectedCopyAtStart(phone, this.onPhones.get(phone), this.onServer);
    if (this.current) this.earlyVersion = undefined;
    return this.current;
  }

  /** What was played on this phone gives way to that copy, which lacks some of it. */
  isPlayLost(phone: Phone, winner: Copy): boolean {
    const own = this.onPhones.get(phone);
    return own !== undefined && !containsPlayOf(winner, own);
  }

  /**
   * The phone is new since it last saved, and goes on from an older copy of a restored server: its id
   * would stand for two saves of one version.
   */
  wouldReuseVersion(phone: Phone): boolean {
    const isNew = !this.onPhones.has(phone);
    return isNew && (this.onServer?.version ?? 0) < (this.latestOn.get(phone) ?? 0);
  }

  /** That phone is new again. */
  forgetPhone(phone: Phone): void {
    this.onPhones.delete(phone);
  }

  /** Another device has saved what the server had, without a change. */
  noteOtherDeviceSave(version: number): void {
    const { onServer } = this;
    if (!onServer) return;
    const trail = closeTrail(onServer);
    this.onServer = { ...onServer, version, saved: version, trail, isAnswer: false };
  }

  /** The game has saved this; perhaps the phone refused it, and only the server will get it. */
  noteSave(phone: Phone, save: Save, isStored: boolean): void {
    const copy = { ...save, phone, saved: save.version, gifts: [] };
    this.saves.set(save.version, copy);
    this.latestOn.set(phone, save.version);
    if (!this.hasStarted) {
      if (this.earlyVersion)
        this.onServer = { ...copy, saved: this.earlyVersion, version: this.earlyVersion };
      this.earlyVersion = undefined;
      this.current = copy;
      this.hasStarted = true;
    }
    if (isStored) this.onPhones.set(phone, copy);
  }

  /** What the game saves while it starts is still what it began with. */
  noteSaveDuringStart(phone: Phone, version: number, trail: string): void {
    this.earlyTrail = trail;
    if (!this.current) return;
    const saved = { phone, version, saved: version, trail };
    this.onPhones.set(phone, { ...this.current, ...saved, isAnswer: false });
  }

  /** The server has this from a backup, and knows nothing of what came later. */
  restore(copy: Copy | undefined): void {
    this.onServer = copy;
    this.uploadedRequests.clear();
  }

  /** The server has taken a save; with a gift, it has made a version of its own. */
  noteUpload(phone: Phone, request: string, version: number, gift: Gift | undefined): void {
    if (this.uploadedRequests.has(request)) return;
    this.uploadedRequests.add(request);
    const sent = this.saves.get(version) ?? this.current;
    // Under the version that the start began with, the server has that very state.
    const isNew = version !== this.current?.version;
    if (!this.hasStarted && isNew) this.earlyVersion = gift ? undefined : version;
    for (const saved of this.saves.keys()) if (saved < version) this.saves.delete(saved);
    if (!sent) return;
    const trail = (this.hasStarted ? undefined : this.earlyTrail) ?? sent.trail;
    const origin = { phone, saved: version, trail };
    this.current = gift
      ? { ...sent, ...origin, version: gift.version, gifts: [...sent.gifts, gift], isAnswer: true }
      : { ...sent, ...origin, version, isAnswer: false };
    this.onServer = this.current;
  }
}
