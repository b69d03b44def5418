import { readFile } from 'node:fs/promises';
import { type Canvas, createCanvas, GlobalFonts, loadImage } from '@napi-rs/canvas';
import { CanvasRenderer, type Renderer } from 'pixi.js';
import { Emitter } from '../../base/emitter';
import type { Insets } from '../../base/geometry';
import { MemoryFiles, MemoryTexts } from '../../storage/memory';
import { fetchNetwork } from '../fetch';
import type {
  DecodedImage,
  Device,
  FileRequest,
  FileStore,
  Host,
  HostEvents,
  HttpReply,
  Network,
  SoundOutput,
  Surface,
  TextEntry,
  TextEntryHandle,
  TextStore,
} from '../host';
import { SilentVoice } from '../silent-voice';
import { adaptPixi } from './adapter';
import { CanvasMasks } from './canvas-masks';
import { FolderFiles, FolderTexts } from './folder-stores';

export interface NodeHostOptions {
  width?: number;
  height?: number;
  resolution?: number;
  safeArea?: Partial<Insets>;
  /** Colour behind the first picture; transparent if omitted. */
  background?: string;
  /** Folder of the files that ship with the app. */
  packageFolder?: string;
  /**
   * Folder in which preferences and files survive a restart. If omitted, they are kept in memory.
   */
  dataFolder?: string;
  /** Replaces the real network, so that a test can delay, lose or damage replies. */
  network?: Network['request'];
}

/** Runs the engine without a browser. Time stands still until other code steps the clock. */
export class NodeHost implements Host {
  readonly name = 'node';
  readonly events = new Emitter<HostEvents>();
  readonly surface: CanvasSurface;
  readonly preferences: TextStore;
  readonly files: FileStore;
  readonly network: Network;
  readonly sound: SoundOutput = silence;
  readonly device: Device = device;
  readonly hasLocalPackage: boolean = true;
  /** The text field that is open. A test writes by calling its `onChange` and `onClose`. */
  textEntry: TextEntry | null = null;
  /** If false, frames aren't drawn, which saves time. */
  isWatched = true;
  /** Folder of the files that ship with the app. It changes when a test updates the app. */
  packageFolder: string;

  constructor(options: NodeHostOptions = {}) {
    adaptPixi();
    this.surface = new CanvasSurface(options, () => this.isWatched);
    this.packageFolder = options.packageFolder ?? 'build/app';
    const { dataFolder, network } = options;
    this.preferences = dataFolder
      ? new FolderTexts(`${dataFolder}/preferences`)
      : new MemoryTexts();
    this.files = dataFolder ? new FolderFiles(`${dataFolder}/files`) : new MemoryFiles();
    this.network = network ? { request: network } : fetchNetwork;
  }

  runFrames(): void {}

  async readPackaged(path: string, _request?: FileRequest): Promise<HttpReply> {
    try {
      return { status: 200, bytes: await readFile(`${this.packageFolder}/${path}`) };
    } catch {
      return { status: 404, bytes: new Uint8Array() };
    }
  }

  async decodeImage(bytes: Uint8Array): Promise<DecodedImage> {
    const image = await loadImage(Buffer.from(bytes));
    return { width: image.width, height: image.height, resource: image };
  }

  async addFont(family: string, bytes: Uint8Array): Promise<void> {
    if (!GlobalFonts.register(Buffer.from(bytes), family)) throw new Error(`Not a font: ${family}`);
  }

  editText(request: TextEntry): TextEntryHandle {
    this.textEntry = request;
    return {
      moveTo: (place) => void Object.assign(request, place),
      close: () => {
        if (this.textEntry !== request) return;
        this.textEntry = null;
        request.onClose();
      },
    };
  }

  /** Changes the screen's size, as when a phone is turned or a window is resized. */
  resize(width: number, height: number): void {
    this.surface.width = width;
    this.surface.height = height;
    this.events.emit('resize');
  }
}

class CanvasSurface implements Surface {
  width: number;
  height: number;
  readonly resolution: number;
  readonly safeArea: Insets;
  readonly canvas: Canvas;
  private readonly background: string | undefined;

  constructor(
    { width = 750, height = 1624, resolution = 1, safeArea, background }: NodeHostOptions,
    private readonly isWatched: () => boolean,
  ) {
    this.background = background;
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
      background: this.background ?? '#000',
      backgroundAlpha: this.background ? 1 : 0,
    });
    renderer.renderPipes.stencilMask = new CanvasMasks(renderer);
    const render = renderer.render.bind(renderer) as (options: { target?: unknown }) => void;
    const renderWatched = (options: { target?: unknown }): void => {
      if (options.target || this.isWatched()) render(options);
    };
    return Object.assign(renderer, { render: renderWatched }) as unknown as Renderer;
  }

  png(): Buffer {
    return this.canvas.toBuffer('image/png');
  }
}

/** Plays silent sounds that last as long as the real ones. */
const silence: SoundOutput = {
  decode: async (_bytes, duration) => ({ duration }),
  play: ({ duration }, { loop, volume }) => new SilentVoice(duration, loop, volume),
  setMuted: () => {},
};

const device: Device = {
  system: 'node',
  language: 'zh',
  canVibrate: true,
  vibrate: () => {},
  copyText: async () => true,
  openUrl: () => {},
  restart: () => {},
  exit: () => {},
};
