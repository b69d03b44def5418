import type { Snapshot } from './books';
import type { Phone } from './phone';

/** A player's record as it lies on a phone, on the server or in a backup. */
export interface Copy {
  readonly version: number;
  /** What the player had when the game saved it. */
  readonly state: Snapshot;
  /** The version of the server's copy that the game had heard of by then. */
  readonly heard: number;
  /** Versions that the server made by giving something, of which `state` doesn't know. */
  readonly gifts: readonly number[];
  /** The server made this version for a request of that phone, and nobody has built on it since. */
  readonly answerTo?: Phone;
}

/**
 * The copy that the player must find at a start on this phone, whatever the game thinks: the one with
 * the higher version, wherever it lies. Only what the server gave for the phone's own last request,
 * whose reply it never heard, is added to its copy.
 */
export function verdict(
  phone: Phone,
  own: Copy | undefined,
  server: Copy | undefined,
): Copy | undefined {
  if (!own || !server) return own ?? server;
  const asked = server.version - 1;
  if (server.answerTo === phone && own.heard <= asked && asked <= own.version) {
    return { ...own, gifts: [...own.gifts, server.version] };
  }
  return server.version > own.version ? server : own;
}

/** Where an account's record lies, and which state of it. */
export class Copies {
  /** Of the server; a backup may bring an older one back. */
  onServer: Copy | undefined;
  private readonly onPhones = new Map<Phone, Copy>();
  /** What the running app has saved, by version: the server may get any of it. */
  private readonly saves = new Map<number, Copy>();
  /** What the app began with, until the bot has seen it save. */
  private latest: Copy | undefined;

  /** The app logs in. Returns what it must begin with; nothing for a new player. */
  begin(phone: Phone): Copy | undefined {
    this.saves.clear();
    this.latest = verdict(phone, this.onPhones.get(phone), this.onServer);
    return this.latest;
  }

  /** The game has saved this; perhaps the phone refused it, and only the server will get it. */
  noteSave(phone: Phone, copy: Copy, isStored: boolean): void {
    this.saves.set(copy.version, copy);
    if (isStored) this.onPhones.set(phone, copy);
  }

  /** What the game saves while it starts is still what it began with. */
  noteEarlySave(phone: Phone, version: number): void {
    if (this.latest) this.onPhones.set(phone, { ...this.latest, version, answerTo: undefined });
  }

  /** The server has taken a save; with a gift, it has made a version of its own. */
  noteUpload(phone: Phone, version: number, gift: number | undefined): void {
    const sent = this.saves.get(version) ?? this.latest;
    for (const saved of this.saves.keys()) if (saved < version) this.saves.delete(saved);
    if (!sent) return;
    this.latest = gift
      ? { ...sent, version: gift, gifts: [...sent.gifts, gift], answerTo: phone }
      : { ...sent, version, answerTo: undefined };
    this.onServer = this.latest;
  }
}
