import type { Renderer } from 'pixi.js';
import type { Emitter } from '../base/emitter';
import type { Insets, Rect } from '../base/geometry';

/**
 * What the layer needs of the machine it runs on: a browser, a phone's shell, a mini-game platform, or
 * Node.js for pictures and tests. Nothing above this folder knows which one it is.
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
  /** The files that ship with the app lie on the device: to read one costs no network. */
  readonly hasLocalPackage: boolean;

  /** Calls `frame` for every frame of the screen with a steady time in milliseconds. */
  runFrames(frame: (milliseconds: number) => void): void;
  /** Asks for a file that ships with the app, as the network does for others. */
  readPackaged(path: string, request?: FileRequest): Promise<HttpReply>;
  decodeImage(bytes: Uint8Array): Promise<DecodedImage>;
  addFont(family: string, bytes: Uint8Array): Promise<void>;
  /** For a host that keeps count of what the game waits for; see `trackImport`. */
  trackImport?<T>(loading: Promise<T>): Promise<T>;
  /** Opens the system's text entry over that place of the screen. */
  editText(request: TextEntry): TextEntryHandle;
}

export interface HostEvents {
  show: [];
  hide: [];
  /** The device has a network again. Only a browser tells. */
  online: [];
  resize: [];
  /** Raw fingers, in the surface's own units from its upper left corner. `secondsAgo`: the host has kept it back. */
  'pointer-down': [id: number, x: number, y: number, secondsAgo?: number];
  'pointer-move': [id: number, x: number, y: number, secondsAgo?: number];
  'pointer-up': [id: number, x: number, y: number, secondsAgo?: number];
  /** The system took the finger away: a call, a gesture, a lost window. */
  'pointer-lost': [id: number];
  /** A wheel or track pad; the browser only. */
  wheel: [x: number, y: number, deltaX: number, deltaY: number];
}

export interface Surface {
  readonly width: number;
  readonly height: number;
  /** Device pixels for each of its units. */
  readonly resolution: number;
  /** Room that cameras, round corners and system bars take, in its units. */
  readonly safeArea: Insets;
  createRenderer(): Promise<Renderer>;
}

/** Small texts that are there at once, at start and after a restart. */
export interface TextStore {
  /** It takes and gives nothing, as in browsers that allow no cookies. */
  readonly isForbidden?: boolean;
  read(key: string): string | null;
  /** Returns whether it was stored: a full or forbidden store refuses. */
  write(key: string, text: string): boolean;
  remove(key: string): void;
  keys(): string[];
}

/** The app's writable folder. Paths are relative, folders come into being by themselves. */
export interface FileStore {
  read(path: string): Promise<Uint8Array | null>;
  write(path: string, bytes: Uint8Array): Promise<void>;
  remove(path: string): Promise<void>;
  /** Paths that begin with this text. */
  list(prefix: string): Promise<string[]>;
}

export interface Network {
  /** Rejects with a `NetworkError` only; a reply with a failing status is a reply. */
  request(request: HttpRequest): Promise<HttpReply>;
  /** The whole address that a request for `url` goes to, where a relative one leads anywhere. */
  resolve?(url: string): string;
}

export interface HttpRequest {
  readonly url: string;
  readonly method?: 'GET' | 'POST';
  /** Sent as the fields of a form. */
  readonly form?: Readonly<Record<string, string>>;
  readonly headers?: Readonly<Record<string, string>>;
  /** In seconds, for the whole exchange. */
  readonly timeout?: number;
  /** Seconds in which nothing arrives. A long reply on a slow line may take its time. */
  readonly silenceTimeout?: number;
  /** Goes past every cache on the way. */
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

/** A picture that PixiJS takes as the resource of a texture. */
export interface DecodedImage {
  readonly width: number;
  readonly height: number;
  readonly resource: unknown;
}

export interface SoundOutput {
  /** `duration` is what the sound's description says, for hosts that can't listen. */
  decode(bytes: Uint8Array, duration: number): Promise<SoundData>;
  play(data: SoundData, options: { loop: boolean; volume: number }): Voice;
  /** The whole output stops and goes on, as the app leaves and returns. */
  setMuted(muted: boolean): void;
}

export interface SoundData {
  readonly duration: number;
}

export interface Voice {
  volume: number;
  stop(): void;
  /** Called once when it played to its end; not after `stop`. */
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
  /** The address that the game was opened by, where it is a page. Another one is what a reload opens. */
  address?: string;
  /** Opens the system's share sheet. False when there is none; closing it counts as an answer. */
  share?(link: { readonly text: string; readonly url: string }): Promise<boolean>;
  restart(): void;
  exit(): void;
}

/** Where a text is written. */
export interface TextPlace {
  /** As the fingers' places: in the surface's units, from its upper left corner. */
  readonly area: Rect;
  readonly fontSize: number;
}

export interface TextEntry extends TextPlace {
  readonly text: string;
  /** As CSS lists them. */
  readonly fontFamilies?: string;
  readonly color?: string;
  readonly align?: 'left' | 'center' | 'right';
  readonly maxLength: number;
  onChange(text: string): void;
  /** The player is done; the text stands as last told by `onChange`. */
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
  if (!present) throw new Error('No host is set: start the layer with startEngine(host).');
  return present;
}

/** Wraps an `import()`, the only load that does not go through the host. */
export const trackImport = <T>(loading: Promise<T>): Promise<T> =>
  present?.trackImport?.(loading) ?? loading;
