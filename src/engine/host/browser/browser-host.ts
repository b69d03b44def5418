import { Emitter } from '../../base/emitter';
import { stage } from '../../stage';
import { DeviceFiles } from '../../storage/device-files';
import { DeviceTexts } from '../../storage/device-texts';
import { fetchNetwork } from '../fetch';
import type {
  DecodedImage,
  FileRequest,
  Host,
  HostEvents,
  HttpReply,
  TextEntry,
  TextEntryHandle,
} from '../host';
import { pageDevice } from './device';
import { watchPointers } from './pointers';
import { PageSound } from './sound';
import { PageSurface } from './surface';
import { editText } from './text-entry';

/** Milliseconds between two frames while something covers the whole game. */
const UNSEEN_FRAME = 16;

/** Address of the files that ship with the game. */
const PACKAGE_URL = 'app/';

export interface BrowserHostOptions {
  readonly canvas: HTMLCanvasElement;
  /**
   * Separates the game's stored texts and files from those of other programs at the same address.
   */
  readonly name: string;
  /** Colour that is visible until the first picture is drawn. */
  readonly background?: string;
}

export class BrowserHost implements Host {
  readonly name = 'browser';
  readonly events = new Emitter<HostEvents>();
  readonly surface: PageSurface;
  readonly preferences: DeviceTexts;
  readonly files: DeviceFiles;
  readonly network = fetchNetwork;
  readonly sound = new PageSound();
  readonly device = pageDevice;
  readonly hasLocalPackage = false;
  private hidden = document.hidden;

  constructor({ canvas, name, background = '#000' }: BrowserHostOptions) {
    this.surface = new PageSurface(canvas, background);
    this.preferences = new DeviceTexts(() => localStorage, `${name}/`);
    this.files = new DeviceFiles(name);
    watchPointers(canvas, this.events);
    document.addEventListener('visibilitychange', () => this.setHidden(document.hidden));
    window.addEventListener('pagehide', () => this.setHidden(true));
    window.addEventListener('pageshow', () => this.setHidden(document.hidden));
    window.addEventListener('online', () => this.events.emit('online'));
  }

  runFrames(frame: (milliseconds: number) => void): void {
    const next = (milliseconds: number) => {
      ask();
      // Measures inside the frame, so that a resized canvas is drawn before the player sees it.
      if (this.surface.updateSizes()) this.events.emit('resize');
      frame(milliseconds);
    };
    const ask = () => {
      if (stage.isCovered && !this.hidden) setTimeout(nextUnseen, UNSEEN_FRAME);
      else requestAnimationFrame(next);
    };
    // For each frame that the game requests, the browser prepares a picture. That takes a weak
    // phone longer than the game's own work, so a timer is used while nobody sees the game.
    const nextUnseen = () => (stage.isCovered ? next(performance.now()) : ask());
    ask();
  }

  readPackaged(path: string, request?: FileRequest): Promise<HttpReply> {
    const url = new URL(PACKAGE_URL + path, document.baseURI).href;
    return this.network.request({ url, ...request });
  }

  async decodeImage(bytes: Uint8Array): Promise<DecodedImage> {
    const image = await createImageBitmap(new Blob([bytes as Uint8Array<ArrayBuffer>]));
    return { width: image.width, height: image.height, resource: image };
  }

  async addFont(family: string, bytes: Uint8Array): Promise<void> {
    document.fonts.add(await new FontFace(family, bytes as Uint8Array<ArrayBuffer>).load());
  }

  editText(request: TextEntry): TextEntryHandle {
    return editText(this.surface.canvas, request);
  }

  private setHidden(hidden: boolean): void {
    if (hidden === this.hidden) return;
    this.hidden = hidden;
    this.events.emit(hidden ? 'hide' : 'show');
  }
}
