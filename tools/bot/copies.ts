import {
  containsPlayOf,
  type Copy as Described,
  trailWithDeviceVersions,
} from '../../src/player/record-trail';
import type { Snapshot } from './books';
import type { Phone } from './phone';
import type { Gift } from './settlements';

/** One copy of a player's record: on a phone, on the server or in a backup. */
export interface Copy extends Described {
  /** The phone that saved this copy. */
  readonly phone: Phone;
  /**
   * Version of this copy. It is higher than `saved`, the version that the phone saved, if the
   * server has changed the copy since.
   */
  readonly version: number;
  /** What the player owned when the copy was saved. */
  readonly state: Snapshot;
  /**
   * The newest version of the server's copy that the game knew when it saved the copy described
   * here.
   */
  readonly knownServerVersion: number;
  /**
   * What the server has given to the player since the phone saved this copy. It isn't part of
   * `state`.
   */
  readonly gifts: readonly Gift[];
  /**
   * Whether the server made this version itself, when it gave something for a request of `phone`,
   * and nobody has saved a newer version since.
   */
  readonly isAnswer?: boolean;
}

/**
 * Returns the copy with which the app must start on this phone, whatever the game itself decides.
 * The copy that contains everything that was played wins. If that is true of both copies or of
 * neither, the higher version wins.
 *
 * There is one exception: if the phone has missed the reply to its latest request, it keeps its own
 * copy and gets what the server gave for that request.
 */
export function expectedCopyAtStart(
  phone: Phone,
  own: Copy | undefined,
  server: Copy | undefined,
): Copy | undefined {
  if (!own || !server) return own ?? server;
  const asked = server.version - 1;
  const isUnheard = server.isAnswer && server.phone === phone && own.knownServerVersion <= asked;
  // If nothing was played after that request, the exception isn't needed, because the server's copy
  // is just as good. It may lack energy that has recovered since, but that energy will recover
  // again.
  if (isUnheard && asked < own.version) {
    return { ...own, gifts: [...own.gifts, ...server.gifts.slice(-1)] };
  }
  const lacksOwn = !containsPlayOf(server, own);
  if (lacksOwn === containsPlayOf(own, server)) return lacksOwn ? own : server;
  return server.version > own.version ? server : own;
}

type Save = Pick<Copy, 'version' | 'trail' | 'state' | 'knownServerVersion'>;

/** All copies of an account's record: the server's, and one on each phone. */
export class Copies {
  onServer: Copy | undefined;
  private readonly onPhones = new Map<Phone, Copy>();
  /** The version that each phone saved last, even if the phone has been reset since. */
  private readonly latestOn = new Map<Phone, number>();
  /** What the running app has saved, by version. It may upload any of these saves. */
  private readonly saves = new Map<number, Copy>();
  /**
   * Ids of requests whose save the server has accepted. A retry has the same id and saves nothing
   * new, so it is ignored.
   */
  private readonly uploadedRequests = new Set<string>();
  /**
   * The copy with which the app started. After each upload from the app, the copy that the server
   * has stored.
   */
  private current: Copy | undefined;
  /** False until the app has finished starting and the bot has seen the result. */
  private hasStarted = false;
  /**
   * The version that the server accepted while the app was starting, when the bot didn't know yet
   * what the save contained.
   */
  private earlyVersion: number | undefined;
  /**
   * Trail of the latest save that the app made during its start: the devices on which the record
   * was played.
   */
  private earlyTrail: string | undefined;

  /**
   * Called when the app logs in. Returns the copy with which it must start, or undefined for a new
   * player.
   */
  expectCopyAtLogin(phone: Phone): Copy | undefined {
    this.saves.clear();
    this.uploadedRequests.clear();
    this.hasStarted = false;
    this.earlyTrail = undefined;
    this.current = expectedCopyAtStart(phone, this.onPhones.get(phone), this.onServer);
    if (this.current) this.earlyVersion = undefined;
    return this.current;
  }

  /** Whether this phone's copy contains play that `winner` lacks. */
  isPlayLost(phone: Phone, winner: Copy): boolean {
    const own = this.onPhones.get(phone);
    return own !== undefined && !containsPlayOf(winner, own);
  }

  /**
   * Whether the phone's next save could get the version number of an earlier, different save. That
   * happens if the phone was reset, and now continues from the older copy of a restored server.
   */
  wouldReuseVersion(phone: Phone): boolean {
    const isNew = !this.onPhones.has(phone);
    return isNew && (this.onServer?.version ?? 0) < (this.latestOn.get(phone) ?? 0);
  }

  /** Removes the phone's copy of the record, because the phone was reset. */
  forgetPhone(phone: Phone): void {
    this.onPhones.delete(phone);
  }

  /**
   * Called when another device has saved the server's copy again: the version is new, but the
   * content is the same.
   */
  noteOtherDeviceSave(version: number): void {
    const { onServer } = this;
    if (!onServer) return;
    const trail = trailWithDeviceVersions(onServer);
    this.onServer = { ...onServer, version, saved: version, trail, isAnswer: false };
  }

  /**
   * Called when the game saves. `isStored` is false if the phone refuses the save; the server may
   * still get it.
   */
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

  /**
   * Called for each save during the start. Such a save still contains the state with which the app
   * started.
   */
  noteSaveDuringStart(phone: Phone, version: number, trail: string): void {
    this.earlyTrail = trail;
    if (!this.current) return;
    const saved = { phone, version, saved: version, trail };
    this.onPhones.set(phone, { ...this.current, ...saved, isAnswer: false });
  }

  /**
   * Called when the server has been restored from a backup. `restoredCopy` is the record in that
   * backup, so the server knows nothing that was saved later.
   */
  noteServerRestore(restoredCopy: Copy | undefined): void {
    this.onServer = restoredCopy;
    this.uploadedRequests.clear();
  }

  /**
   * Called when the server accepts a save. If the server also gave the player something with its
   * reply, it has stored that as a further version.
   */
  noteUpload(phone: Phone, request: string, version: number, gift: Gift | undefined): void {
    if (this.uploadedRequests.has(request)) return;
    this.uploadedRequests.add(request);
    const sent = this.saves.get(version) ?? this.current;
    // The app may upload the version with which it started. Such a save contains nothing new.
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
