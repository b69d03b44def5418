import type { Renderer } from 'pixi.js';
import type { Emitter } from '../base/emitter';
import type { Insets, Rect } from '../base/geometry';

/**
 * Everything that the engine needs from the machine on which it runs: a browser, a phone app's
 * shell, a mini-game platform, or Node.js for pictures and tests. The code above this folder
 * doesn't know which one it is.
 */
export interface Host {
  readonly name: string;
  readonly events: Emitter<HostEvents>;
  readonly surface: Surface;
  readonly preferences: TextStore;
  readonly files: FileStore;
  readonly network: Network;
  readonly sound: SoundOutput;
  readonly device: Device;
  /**
   * Whether the files that ship with the app are on the device, so that reading them needs no
   * network.
   */
  readonly hasLocalPackage: boolean;

  /**
   * Calls `frame` for each frame of the screen, with the time of a steady clock in milliseconds.
   */
  runFrames(frame: (milliseconds: number) => void): void;
  /**
   * Requests a file that ships with the app. The reply has the same form as a reply from the
   * network.
   */
  readPackaged(path: string, request?: FileRequest): Promise<HttpReply>;
  decodeImage(bytes: Uint8Array): Promise<DecodedImage>;
  addFont(family: string, bytes: Uint8Array): Promise<void>;
  /**
   * Tells the host that the game is waiting for an `import()`. Only hosts that keep count of such
   * things have this method, so call the function `trackImport` instead.
   */
  trackImport?<T>(loading: Promise<T>): Promise<T>;
  /** Opens the system's own text field at this place on the screen. */
  editText(request: TextEntry): TextEntryHandle;
}

export interface HostEvents {
  show: [];
  hide: [];
  /** The device has a network again. Only browsers report this. */
  online: [];
  resize: [];
  /**
   * Touches, in the surface's units from its upper left corner. `secondsAgo` is how long the host
   * has held the event back.
   */
  'pointer-down': [id: number, x: number, y: number, secondsAgo?: number];
  'pointer-move': [id: number, x: number, y: number, secondsAgo?: number];
  'pointer-up': [id: number, x: number, y: number, secondsAgo?: number];
  /**
   * The system has taken the finger away, for example for a call or a gesture, or because the
   * window lost the focus.
   */
  'pointer-lost': [id: number];
  /** A wheel or track pad was used. Only browsers report this. */
  wheel: [x: number, y: number, deltaX: number, deltaY: number];
}

export interface Surface {
  readonly width: number;
  readonly height: number;
  /** Number of device pixels in one unit of the surface. */
  readonly resolution: number;
  /**
   * Room at the edges that cameras, round corners and system bars cover, in the surface's units.
   */
  readonly safeArea: Insets;
  createRenderer(): Promise<Renderer>;
}

/** Short texts that can be read without waiting, even after a restart. */
export interface TextStore {
  /** Whether the store keeps nothing at all, as in browsers that allow no cookies. */
  readonly isForbidden?: boolean;
  read(key: string): string | null;
  /** Returns whether the text was stored. A store that is full or forbidden refuses it. */
  write(key: string, text: string): boolean;
  remove(key: string): void;
  keys(): string[];
}

/**
 * The app's own folder on the device. Paths are relative, and missing folders are created
 * automatically.
 */
export interface FileStore {
  read(path: string): Promise<Uint8Array | null>;
  write(path: string, bytes: Uint8Array): Promise<void>;
  remove(path: string): Promise<void>;
  /** Returns the paths that begin with `prefix`. */
  list(prefix: string): Promise<string[]>;
}

export interface Network {
  /** Only rejects with a `NetworkError`. A reply with an error status is a normal result. */
  request(request: HttpRequest): Promise<HttpReply>;
  /**
   * Returns the complete address to which a request for `url` goes. Hosts that use `url` unchanged
   * don't have this method.
   */
  resolve?(url: string): string;
}

export interface HttpRequest {
  readonly url: string;
  readonly method?: 'GET' | 'POST';
  /** Sent as the fields of a form. */
  readonly form?: Readonly<Record<string, string>>;
  readonly headers?: Readonly<Record<string, string>>;
  /** Seconds for the whole exchange. */
  readonly timeout?: number;
  /**
   * Seconds without any data after which the request fails. A long reply on a slow connection may
   * take longer than this in total.
   */
  readonly silenceTimeout?: number;
  /** Whether the request must reach the server itself, instead of a cache on the way. */
  readonly bypassCaches?: boolean;
  readonly signal?: AbortSignal;
}

export type FileRequest = Pick<HttpRequest, 'silenceTimeout' | 'bypassCaches'>;

export interface HttpReply {
  readonly status: number;
  readonly bytes: Uint8Array;
}

export class NetworkError extends Error {
  override readonly name = 'NetworkError';

  constructor(
    readonly kind: 'offline' | 'timeout' | 'aborted',
    readonly url: string,
  ) {
    super(`${url}: ${kind}`);
  }
}

/** An image that PixiJS accepts as the resource of a texture. */
export interface DecodedImage {
  readonly width: number;
  readonly height: number;
  readonly resource: unknown;
}

export interface SoundOutput {
  /** `duration` comes from the sound's description, for hosts that can't decode the sound. */
  decode(bytes: Uint8Array, duration: number): Promise<SoundData>;
  play(data: SoundData, options: { loop: boolean; volume: number }): Voice;
  /** Stops all sound while the app is in the background, and lets it continue afterwards. */
  setMuted(muted: boolean): void;
}

export interface SoundData {
  readonly duration: number;
}

export interface Voice {
  volume: number;
  stop(): void;
  /** Called once when the sound has played to its end, but not after `stop`. */
  onEnd: (() => void) | null;
}

export interface Device {
  /** "browser", "android", "ios", "node" … */
  readonly system: string;
  readonly language: string;
  readonly canVibrate: boolean;
  vibrate(strength: 'light' | 'medium' | 'heavy'): void;
  copyText(text: string): Promise<boolean>;
  openUrl(url: string): void;
  /**
   * Address of the web page in which the game runs. Undefined outside a browser. A new value
   * doesn't reload the page, but the next reload opens the new address.
   */
  pageUrl?: string;
  /**
   * Opens the system's share sheet. Returns false if there is none. If the player closes it without
   * sharing, the result is still true.
   */
  share?(link: { readonly text: string; readonly url: string }): Promise<boolean>;
  restart(): void;
  exit(): void;
}

/** Position and size of a text that the player edits. */
export interface TextPlace {
  /**
   * The text's area in the surface's units, from the surface's upper left corner, like the
   * positions of touches.
   */
  readonly area: Rect;
  readonly fontSize: number;
}

export interface TextEntry extends TextPlace {
  readonly text: string;
  /** A list of font families for CSS. */
  readonly fontFamilies?: string;
  readonly color?: string;
  readonly align?: 'left' | 'center' | 'right';
  readonly maxLength: number;
  onChange(text: string): void;
  /**
   * Called when the player has finished. The last call of `onChange` has reported the final text.
   */
  onClose(): void;
}

export interface TextEntryHandle {
  moveTo(place: TextPlace): void;
  close(): void;
}

let present: Host | null = null;

export function setHost(host: Host): void {
  present = host;
}

export function host(): Host {
  if (!present) throw new Error('No host is set. Call startEngine(host) first.');
  return present;
}

/** Tells the host about an `import()`, the only kind of load that it doesn't do itself. */
export const trackImport = <T>(loading: Promise<T>): Promise<T> =>
  present?.trackImport?.(loading) ?? loading;
