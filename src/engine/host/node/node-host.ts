import { createCanvas, GlobalFonts, loadImage } from '@napi-rs/canvas';
import { CanvasRenderer, type Renderer } from 'pixi.js';
import { Emitter } from '../../base/emitter';
import type { Insets } from '../../base/geometry';
import type {
  DecodedImage,
  Device,
  FileStore,
  Host,
  HostEvents,
  HttpReply,
  HttpRequest,
  Network,
  SoundData,
  SoundOutput,
  Surface,
  TextEntry,
  TextEntryHandle,
  TextStore,
  Voice,
} from '../host';
import { NetworkError } from '../host';
import { adaptPixi, type Canvas } from './adapter';

export interface NodeHostOptions {
  width?: number;
  height?: number;
  resolution?: number;
  safeArea?: Partial<Insets>;
  /** Folder of the files that ship with the app. */
  packageFolder?: string;
}

/** Runs the layer without a browser: time stands still until somebody steps the clock. */
export class NodeHost implements Host {
  readonly name = 'node';
  readonly events = new Emitter<HostEvents>();
  readonly surface: CanvasSurface;
  readonly preferences: TextStore = new MemoryTexts();
  readonly files: FileStore = new MemoryFiles();
  readonly network: Network = { request: fetchReply };
  readonly sound: SoundOutput = silence;
  readonly device: Device = device;
  private readonly packageFolder: string;

  constructor(options: NodeHostOptions = {}) {
    adaptPixi();
    this.surface = new CanvasSurface(options);
    this.packageFolder = options.packageFolder ?? 'build/app';
  }

  run(): void {}

  async readPackaged(path: string): Promise<Uint8Array> {
    const { readFile } = await import('node:fs/promises');
    return readFile(`${this.packageFolder}/${path}`);
  }

  async decodeImage(bytes: Uint8Array): Promise<DecodedImage> {
    const image = await loadImage(Buffer.from(bytes));
    return { width: image.width, height: image.height, resource: image };
  }

  async addFont(family: string, bytes: Uint8Array): Promise<void> {
    if (!GlobalFonts.register(Buffer.from(bytes), family)) throw new Error(`Not a font: ${family}`);
  }

  editText(_request: TextEntry): TextEntryHandle {
    return { close: () => {} };
  }
}

class CanvasSurface implements Surface {
  readonly width: number;
  readonly height: number;
  readonly resolution: number;
  readonly safeArea: Insets;
  readonly canvas: Canvas;

  constructor({ width = 750, height = 1624, resolution = 1, safeArea }: NodeHostOptions) {
    this.width = width;
    this.height = height;
    this.resolution = resolution;
    this.safeArea = { top: 0, right: 0, bottom: 0, left: 0, ...safeArea };
    this.canvas = createCanvas(width * resolution, height * resolution);
  }

  async createRenderer(): Promise<Renderer> {
    const renderer = new CanvasRenderer();
    await renderer.init({
      canvas: this.canvas as unknown as HTMLCanvasElement,
      width: this.width,
      height: this.height,
      resolution: this.resolution,
      skipExtensionImports: true,
      backgroundAlpha: 0,
    });
    return renderer as unknown as Renderer;
  }

  png(): Buffer {
    return this.canvas.toBuffer('image/png');
  }
}

class MemoryTexts implements TextStore {
  private readonly texts = new Map<string, string>();
  read(key: string): string | null {
    return this.texts.get(key) ?? null;
  }
  write(key: string, text: string): boolean {
    this.texts.set(key, text);
    return true;
  }
  remove(key: string): void {
    this.texts.delete(key);
  }
  keys(): string[] {
    return [...this.texts.keys()];
  }
}

class MemoryFiles implements FileStore {
  private readonly contents = new Map<string, Uint8Array>();
  async read(path: string): Promise<Uint8Array | null> {
    return this.contents.get(path) ?? null;
  }
  async write(path: string, bytes: Uint8Array): Promise<void> {
    this.contents.set(path, bytes);
  }
  async remove(path: string): Promise<void> {
    this.contents.delete(path);
  }
  async list(prefix: string): Promise<string[]> {
    return [...this.contents.keys()].filter((path) => path.startsWith(prefix));
  }
}

async function fetchReply(request: HttpRequest): Promise<HttpReply> {
  const limit = request.timeout ? AbortSignal.timeout(request.timeout * 1000) : undefined;
  const signals = [limit, request.signal].filter((signal) => signal !== undefined);
  try {
    const reply = await fetch(request.url, {
      method: request.method ?? 'GET',
      headers: request.headers,
      body: request.form && new URLSearchParams(request.form),
      signal: signals.length > 0 ? AbortSignal.any(signals) : undefined,
    });
    return { status: reply.status, bytes: new Uint8Array(await reply.arrayBuffer()) };
  } catch {
    const kind = request.signal?.aborted ? 'aborted' : limit?.aborted ? 'timeout' : 'offline';
    throw new NetworkError(kind, request.url);
  }
}

const silence: SoundOutput = {
  decode: async (): Promise<SoundData> => ({ duration: 1 }),
  play: (): Voice => ({ volume: 1, position: 0, stop: () => {}, onEnd: null }),
  setMuted: () => {},
};

const device: Device = {
  system: 'node',
  language: 'zh',
  vibrate: () => {},
  copyText: async () => true,
  openUrl: () => {},
  restart: () => {},
  exit: () => {},
};
