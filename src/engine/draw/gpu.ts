import {
  BatchTextureArray,
  type Renderer,
  RendererType,
  type TextureSource,
  type WebGLRenderer,
} from 'pixi.js';

const { clear } = BatchTextureArray.prototype;

/** Without this, PixiJS would remember the number of every texture that a batch has ever drawn. */
BatchTextureArray.prototype.clear = function (): void {
  clear.call(this);
  this.ids = Object.create(null);
};

/** Controls the pictures that PixiJS keeps on the GPU. For engine files only. */
export class Gpu {
  /** Greatest possible width and height of a picture on the GPU, in pixels. */
  longestSide = Number.POSITIVE_INFINITY;

  private renderer: WebGLRenderer | null = null;

  /** False if PixiJS draws on a plain canvas, as in Node.js. */
  get isAvailable(): boolean {
    return this.renderer !== null;
  }

  /** Connects the renderer of PixiJS. `onLoss` is called whenever the GPU has lost all pictures. */
  attachRenderer(renderer: Renderer, onLoss: () => void): void {
    if (renderer.type !== RendererType.WEBGL) return;
    this.renderer = renderer as WebGLRenderer;
    const { gl, texture, runners } = this.renderer;
    this.longestSide = gl.getParameter(gl.MAX_TEXTURE_SIZE);
    const contextChange = (): void => {
      // PixiJS only resets the first 16 texture units by itself. On the others, it would draw
      // black.
      texture.resetState();
      onLoss();
    };
    runners.contextChange?.add({ contextChange });
  }

  detachRenderer(): void {
    this.renderer = null;
  }

  /**
   * Uploads an image to the GPU at once, so that its canvas can be used again. Returns false if no
   * GPU is available. Then the canvas must keep the image.
   */
  upload(source: TextureSource): boolean {
    this.renderer?.texture.initSource(source);
    return this.isAvailable;
  }

  isUploaded(source: TextureSource): boolean {
    return Boolean(this.renderer && source._gpuData[this.renderer.uid]);
  }

  /**
   * Returns for how many milliseconds a picture hasn't been drawn, counted up to the last frame.
   */
  unusedMilliseconds(source: TextureSource): number {
    return (this.renderer?.gc.now ?? 0) - source._gcLastUsed;
  }
}
