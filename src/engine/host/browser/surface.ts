import {
  DOMAdapter,
  GlLimitsSystem,
  getTestContext,
  type ICanvas,
  type Renderer,
  WebGLRenderer,
} from 'pixi.js';
import type { Insets } from '../../base/geometry';
import { picture } from '../../scene/picture';
import type { Surface } from '../host';
import { pageDevice } from './device';

/** More pixels than this cost more time than the eye gains. */
const MOST_PIXELS = 5_000_000;
const HIGHEST_RESOLUTION = 3;
/**
 * Minutes for which the graphics chip keeps a picture that isn't shown. Players go back and forth
 * between a few screens; to hand one over anew takes a weak phone half a second.
 */
const LONGEST_AWAY = 10;

/**
 * Pictures that one call of the graphics chip draws. PixiJS would take 16: the chip's program asks for
 * each pixel which of them it is, and takes three times as long to prepare before the first frame.
 */
const PICTURES_AT_ONCE = 8;

/** Seconds for which a page that is seen waits for the graphics chip. */
const LONGEST_BLIND = 5;

const { contextChange } = GlLimitsSystem.prototype;

GlLimitsSystem.prototype.contextChange = function (): void {
  contextChange.call(this);
  this.maxBatchableTextures = Math.min(this.maxBatchableTextures, PICTURES_AT_ONCE);
};

/** PixiJS waits for each answer of the graphics chip. It gets those that the game has a use for at once. */
function skipCapabilityQueries(context: WebGL2RenderingContext): void {
  // It would ask for a dozen formats of pictures, and the game has others.
  const ask = context.getExtension.bind(context) as (name: string) => unknown;
  const getExtension = (name: string) => (name === 'WEBGL_lose_context' ? ask(name) : null);
  Object.assign(context, { getExtension });
  // It would make a second context, only to ask it what the chip can do.
  const adapter = DOMAdapter.get();
  const canvas = { getContext: () => context } as unknown as ICanvas;
  DOMAdapter.set({ ...adapter, createCanvas: () => canvas });
  getTestContext();
  DOMAdapter.set(adapter);
}

/** Browsers may never give it back to a page that has lost it, but they give it to the next one. */
async function waitForChip(context: WebGL2RenderingContext): Promise<void> {
  for (let seconds = 0; context.isContextLost() && seconds < LONGEST_BLIND; ) {
    await new Promise((resolve) => setTimeout(resolve, 1000));
    if (!document.hidden) seconds++;
  }
  if (context.isContextLost()) pageDevice.restart();
}

/** The page's canvas. Its size is what the page's style gives it. */
export class PageSurface implements Surface {
  width = 0;
  height = 0;
  resolution = 1;
  readonly safeArea: Insets = { top: 0, right: 0, bottom: 0, left: 0 };

  private readonly probe = document.createElement('div');
  private stale = true;

  constructor(
    readonly canvas: HTMLCanvasElement,
    private readonly background: string,
  ) {
    // Only a style can read the room that cameras and system bars take of the window.
    this.probe.style.cssText =
      'position:fixed;inset:0;box-sizing:border-box;visibility:hidden;pointer-events:none;' +
      'padding:env(safe-area-inset-top) env(safe-area-inset-right) ' +
      'env(safe-area-inset-bottom) env(safe-area-inset-left)';
    document.body.append(this.probe);
    const changed = () => {
      this.stale = true;
    };
    const sizes = new ResizeObserver(changed);
    sizes.observe(canvas);
    // A camera or system bar may come to a page that stays as large as it is.
    sizes.observe(this.probe);
    window.addEventListener('resize', changed);
    this.measure();
  }

  /** Returns whether anything differs from the last time. */
  measure(): boolean {
    if (!this.stale) return false;
    this.stale = false;
    const { clientWidth: width, clientHeight: height } = this.canvas;
    const budget = Math.sqrt(MOST_PIXELS / Math.max(width * height, 1));
    const resolution = Math.min(window.devicePixelRatio || 1, HIGHEST_RESOLUTION, budget);
    const padding = getComputedStyle(this.probe);
    const page = this.probe.getBoundingClientRect();
    const box = this.canvas.getBoundingClientRect();
    // A canvas in the middle of a wide window may lie beside all of them.
    const inset = (taken: string, gap: number) =>
      Math.max(0, (Number.parseFloat(taken) || 0) - Math.max(0, gap));
    const safeArea: Insets = {
      top: inset(padding.paddingTop, box.top - page.top),
      right: inset(padding.paddingRight, page.right - box.right),
      bottom: inset(padding.paddingBottom, page.bottom - box.bottom),
      left: inset(padding.paddingLeft, box.left - page.left),
    };
    const before = this.describeSizes();
    Object.assign(this, { width, height, resolution });
    Object.assign(this.safeArea, safeArea);
    return this.describeSizes() !== before;
  }

  async createRenderer(): Promise<Renderer> {
    const renderer = new WebGLRenderer();
    // On fine screens nobody sees the steps of an edge, and smoothing them takes four times the memory.
    const antialias = this.resolution < 2;
    const context = this.canvas.getContext('webgl2', { alpha: false, antialias, stencil: true });
    if (context) {
      skipCapabilityQueries(context);
      this.canvas.addEventListener('webglcontextlost', () => void waitForChip(context));
    }
    await renderer.init({
      canvas: this.canvas,
      context,
      width: Math.max(this.width, 1),
      height: Math.max(this.height, 1),
      resolution: this.resolution,
      antialias,
      background: this.background,
      gcMaxUnusedTime: LONGEST_AWAY * 60_000,
      skipExtensionImports: true,
    });
    // Phones take the graphics memory of apps in the background. PixiJS fills it again by itself.
    this.canvas.addEventListener('webglcontextrestored', () => {
      picture.changed = true;
    });
    return renderer as unknown as Renderer;
  }

  private describeSizes(): string {
    const { width, height, resolution, safeArea } = this;
    return [width, height, resolution, ...Object.values(safeArea)].join();
  }
}
