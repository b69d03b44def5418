import {
  BatchTextureArray,
  type Renderer,
  RendererType,
  type TextureSource,
  type WebGLRenderer,
} from 'pixi.js';

const { clear } = BatchTextureArray.prototype;

/** PixiJS would keep the number of every texture that a batch has ever drawn. */
BatchTextureArray.prototype.clear = function (): void {
  clear.call(this);
  this.ids = Object.create(null);
};

/** The pictures that PixiJS keeps on the graphics chip. For engine files only. */
export class GraphicsChip {
  /** What the longer side of a picture may have there, in pixels. */
  longestSide = Number.POSITIVE_INFINITY;

  private renderer: WebGLRenderer | null = null;

  /** PixiJS draws on a plain canvas where there is none, as in Node.js. */
  get isAvailable(): boolean {
    return this.renderer !== null;
  }

  /** `onLoss` is called when it forgot all pictures. */
  open(renderer: Renderer, onLoss: () => void): void {
    if (renderer.type !== RendererType.WEBGL) return;
    this.renderer = renderer as WebGLRenderer;
    const { gl, texture, runners } = this.renderer;
    this.longestSide = gl.getParameter(gl.MAX_TEXTURE_SIZE);
    const contextChange = (): void => {
      // PixiJS forgets only what its first 16 texture units held; on the others it would draw black.
      texture.resetState();
      onLoss();
    };
    runners.contextChange?.add({ contextChange });
  }

  close(): void {
    this.renderer = null;
  }

  /**
   * Takes an image at once, so that its canvas is free again. False where there is no chip: then the
   * canvas must stay as it is.
   */
  upload(source: TextureSource): boolean {
    this.renderer?.texture.initSource(source);
    return this.isAvailable;
  }

  isUploaded(source: TextureSource): boolean {
    return Boolean(this.renderer && source._gpuData[this.renderer.uid]);
  }

  /** Milliseconds before the last frame at which a picture was last drawn. */
  unusedMilliseconds(source: TextureSource): number {
    return (this.renderer?.gc.now ?? 0) - source._gcLastUsed;
  }
}
