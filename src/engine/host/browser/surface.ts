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

/**
 * Greatest number of pixels of the canvas. More would take more time than the sharper picture is
 * worth.
 */
const MOST_PIXELS = 5_000_000;
const HIGHEST_RESOLUTION = 3;
/**
 * Minutes for which the GPU keeps a picture that isn't shown. Players go back and forth between a
 * few screens, and uploading a picture again takes a weak phone half a second.
 */
const LONGEST_AWAY = 10;

/**
 * Number of pictures that the GPU can draw in one call. PixiJS would allow 16. But the shader has
 * to choose among them for each pixel, and with 16 it takes three times as long to compile before
 * the first frame.
 */
const PICTURES_AT_ONCE = 8;

/** Seconds for which a visible page waits for the GPU before it reloads. */
const LONGEST_BLIND = 5;

const { contextChange } = GlLimitsSystem.prototype;

GlLimitsSystem.prototype.contextChange = function (): void {
  contextChange.call(this);
  this.maxBatchableTextures = Math.min(this.maxBatchableTextures, PICTURES_AT_ONCE);
};

/**
 * PixiJS asks the GPU many questions at the start, and waits for each answer. This function
 * immediately answers the questions that don't matter to the game.
 */
function skipCapabilityQueries(context: WebGL2RenderingContext): void {
  // Reports almost all extensions as missing, because PixiJS would ask for a dozen picture formats
  // that the game doesn't use.
  const ask = context.getExtension.bind(context) as (name: string) => unknown;
  const getExtension = (name: string) => (name === 'WEBGL_lose_context' ? ask(name) : null);
  Object.assign(context, { getExtension });
  // PixiJS would create a second context only to find out what the GPU can do. Give it this context
  // instead.
  const adapter = DOMAdapter.get();
  const canvas = { getContext: () => context } as unknown as ICanvas;
  DOMAdapter.set({ ...adapter, createCanvas: () => canvas });
  getTestContext();
  DOMAdapter.set(adapter);
}

/**
 * Waits until the page gets its graphics context back, and reloads the page if that takes too long.
 * Some browsers never return a lost context to a page, but give one to the next page.
 */
async function waitForChip(context: WebGL2RenderingContext): Promise<void> {
  for (let seconds = 0; context.isContextLost() && seconds < LONGEST_BLIND; ) {
    await new Promise((resolve) => setTimeout(resolve, 1000));
    if (!document.hidden) seconds++;
  }
  if (context.isContextLost()) pageDevice.restart();
}

/** The page's canvas. The page's style decides how large it is. */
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
    // Only CSS can tell how much room cameras and system bars take from the window.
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
    // Observes the probe, too, because a camera or system bar may begin to cover the page without
    // changing the size of the canvas.
    sizes.observe(this.probe);
    window.addEventListener('resize', changed);
    this.updateSizes();
  }

  /**
   * Measures the canvas and the edges that the device covers. Returns whether anything has changed
   * since the last call.
   */
  updateSizes(): boolean {
    if (!this.stale) return false;
    this.stale = false;
    const { clientWidth: width, clientHeight: height } = this.canvas;
    const budget = Math.sqrt(MOST_PIXELS / Math.max(width * height, 1));
    const resolution = Math.min(window.devicePixelRatio || 1, HIGHEST_RESOLUTION, budget);
    const padding = getComputedStyle(this.probe);
    const page = this.probe.getBoundingClientRect();
    const box = this.canvas.getBoundingClientRect();
    // In a wide window, there is a gap between the canvas and the edge of the page. The device
    // covers a part of the canvas only if the covered strip at this edge is wider than the gap.
    const inset = (taken: string, gap: number) =>
      Math.max(0, (Number.parseFloat(taken) || 0) - Math.max(0, gap));
    const safeArea: Insets = {
      top: inset(padding.paddingTop, box.top - page.top),
      right: inset(padding.paddingRight, page.right - box.right),
      bottom: inset(padding.paddingBottom, page.bottom - box.bottom),
      left: inset(padding.paddingLeft, box.left - page.left),
    };
    const before = this.sizesKey();
    Object.assign(this, { width, height, resolution });
    Object.assign(this.safeArea, safeArea);
    return this.sizesKey() !== before;
  }

  async createRenderer(): Promise<Renderer> {
    const renderer = new WebGLRenderer();
    // On screens with a high resolution, nobody sees jagged edges, and smoothing them takes four
    // times the memory.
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
    // Phones take the graphics memory from apps in the background. PixiJS fills it again by itself,
    // but only when it draws.
    this.canvas.addEventListener('webglcontextrestored', () => {
      picture.changed = true;
    });
    return renderer as unknown as Renderer;
  }

  private sizesKey(): string {
    const { width, height, resolution, safeArea } = this;
    return [width, height, resolution, ...Object.values(safeArea)].join();
  }
}
