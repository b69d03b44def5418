import type { Renderer } from 'pixi.js';
import type { Size } from '../../../src/engine';
import { BrowserHost } from '../../../src/engine/host/browser/browser-host';
import type { PageSurface } from '../../../src/engine/host/browser/surface';
import type { DecodedImage, FileRequest, HttpReply } from '../../../src/engine/host/host';
import { WorkInProgress } from '../../../tests/game/work-in-progress';

/** In ms, between two frames that are shown. */
const PAUSE = 1000;

/** The browser's own host, but for time, which the bot steps. */
export class GameHost extends BrowserHost {
  private readonly work = new WorkInProgress();

  constructor(_address: string, _screen?: Size) {
    document.querySelector('canvas')?.remove();
    const canvas = document.body.appendChild(document.createElement('canvas'));
    super({ canvas, name: 'bot', packageUrl: '/app/' });
    showLatestFrame(this.surface);
  }

  /** The game waits for files, for code or for the server. */
  get isBusy(): boolean {
    return this.work.isAny;
  }

  override run(): void {}

  override readPackaged(path: string, request?: FileRequest): Promise<HttpReply> {
    return this.count(super.readPackaged(path, request));
  }

  override decodeImage(bytes: Uint8Array): Promise<DecodedImage> {
    return this.count(super.decodeImage(bytes));
  }

  override addFont(family: string, bytes: Uint8Array): Promise<void> {
    return this.count(super.addFont(family, bytes));
  }

  trackCode<T>(loading: Promise<T>): Promise<T> {
    return this.count(loading);
  }

  protected count<T>(work: Promise<T>): Promise<T> {
    return this.work.add(work);
  }
}

/** Without a graphics card each takes longer than a hundred steps of the game. */
function showLatestFrame(surface: PageSurface): void {
  const create = surface.createRenderer.bind(surface);
  surface.createRenderer = async () => {
    const renderer = await create();
    const render = renderer.render.bind(renderer) as (options: { target?: unknown }) => void;
    let latest: { target?: unknown } | null = null;
    const show = () => {
      if (latest) render(latest);
      latest = null;
      if (surface.canvas.isConnected) setTimeout(show, PAUSE);
    };
    show();
    const keep = (options: { target?: unknown }) => {
      if (options.target) render(options);
      else latest = options;
    };
    return Object.assign(renderer, { render: keep }) as unknown as Renderer;
  };
}
