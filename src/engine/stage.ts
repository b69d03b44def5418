import {
  BatchTextureArray,
  Container,
  type Matrix,
  type Renderer,
  RendererType,
  type RenderGroup,
  type Texture,
  type TextureSource,
  Ticker,
  type WebGLRenderer,
} from 'pixi.js';
import { Emitter } from './base/emitter';
import type { Insets, Point, Size } from './base/geometry';
import { host } from './host/host';
import { actors } from './scene/component';
import { Node } from './scene/node';
import { picture } from './scene/picture';
import { clock } from './time/clock';
import { Touches } from './touch/touches';

interface StageEvents {
  /** The visible size or the safe area changed. */
  resize: [];
  /** A frame is about to be drawn: the last moment to make pictures ready. */
  'before-draw': [];
  'after-draw': [];
  /** The graphics chip forgot all pictures; those that PixiJS has no image of must be made anew. */
  'pictures-lost': [];
}

const { clear } = BatchTextureArray.prototype;

/** PixiJS would keep the number of every texture that a batch has ever drawn. */
BatchTextureArray.prototype.clear = function (): void {
  clear.call(this);
  this.ids = Object.create(null);
};

/**
 * The screen: the tree that is shown, its size in design units, and the frame that draws it when
 * something changed.
 */
export class Stage extends Emitter<StageEvents> {
  /** Its origin is the lower left corner of the screen. */
  readonly root = new Node('screen');
  readonly touches = new Touches(this.root);
  readonly design: Size = { width: 750, height: 1334 };
  /** What is visible, in design units; one side is that of `design`, the other follows. */
  readonly size: Size = { width: 750, height: 1334 };
  readonly safeArea: Insets = { top: 0, right: 0, bottom: 0, left: 0 };
  /** Units of the host's surface for one design unit. */
  scale = 1;
  /** Device pixels for one design unit. */
  density = 1;
  /** Something of the host's own hides all of it: what nobody sees is not drawn. */
  isCovered = false;
  /** What the longer side of a picture may have on the graphics chip, in pixels. For engine files only. */
  longestSide = Number.POSITIVE_INFINITY;
  /** Frames that were drawn, not skipped. */
  drawn = 0;

  private readonly frame = new Container();
  private renderer: Renderer | null = null;
  private fitted: 'width' | 'height' = 'width';

  constructor() {
    super();
    this.frame.addChild(this.root.view);
    this.root.setAnchor(0, 0);
    this.root.enterScreen();
    clock.on('input', () => this.touches.update());
    clock.on('update', (delta) => {
      actors.start();
      actors.run('update', delta);
    });
    clock.on('settle', (delta) => actors.run('lateUpdate', delta));
    clock.on('draw', () => this.draw());
  }

  get middle(): Point {
    return { x: this.size.width / 2, y: this.size.height / 2 };
  }

  /** Which side of the design size always fills the screen exactly. */
  get fit(): 'width' | 'height' {
    return this.fitted;
  }
  set fit(side: 'width' | 'height') {
    if (side === this.fitted) return;
    this.fitted = side;
    this.measure();
  }

  async open(): Promise<void> {
    // PixiJS would ask the browser for every frame once more, to see whether it should tidy up.
    Ticker.system.autoStart = false;
    this.renderer = await host().surface.createRenderer();
    if (this.hasGraphicsChip) {
      const { gl } = this.renderer as WebGLRenderer;
      this.longestSide = gl.getParameter(gl.MAX_TEXTURE_SIZE);
    }
    const contextChange = (): void => this.onContextRestored();
    this.renderer.runners.contextChange?.add({ contextChange });
    this.listen();
    this.measure();
  }

  close(): void {
    this.renderer?.destroy();
    this.renderer = null;
  }

  draw(): void {
    if (!picture.changed || this.isCovered || !this.renderer) return;
    this.emit('before-draw');
    picture.changed = false;
    this.renderer.render({ container: this.frame });
    Ticker.system.update();
    this.drawn++;
    this.emit('after-draw');
  }

  /** Draws a part of the tree, or one that isn't on the screen, into a texture. For engine files. */
  drawInto(target: Texture, container: Container, transform: Matrix): void {
    const isGroup = container.isRenderGroup;
    this.renderer?.render({ target, container, transform, clearColor: [0, 0, 0, 0] });
    // PixiJS makes whatever it renders a group with a list of its own, for good.
    if (!isGroup) container.disableRenderGroup();
  }

  /** PixiJS draws on a plain canvas where there is none, as in Node.js. */
  get hasGraphicsChip(): boolean {
    return this.renderer?.type === RendererType.WEBGL;
  }

  /**
   * Gives an image to the graphics chip at once, so that its canvas is free again. False where
   * PixiJS draws without one: then the canvas must stay as it is. For engine files only.
   */
  upload(source: TextureSource): boolean {
    if (!this.hasGraphicsChip) return false;
    (this.renderer as WebGLRenderer).texture.initSource(source);
    return true;
  }

  /** Whether the graphics chip holds it now. For engine files only. */
  isUploaded(source: TextureSource): boolean {
    return Boolean(this.renderer && source._gpuData[this.renderer.uid]);
  }

  /** Whether nodes have come, gone or changed their order since the last frame. For engine files only. */
  get isRearranged(): boolean {
    return this.frame.isRenderGroup && hasNewStructure(this.frame.renderGroup);
  }

  /** What the next frame will show, the topmost last. For engine files only. */
  nextPictures(): Set<TextureSource> {
    const sources = new Set<TextureSource>();
    const collect = ({ visible, texture, children }: Container & { texture?: Texture }): void => {
      if (!visible) return;
      if (texture) {
        sources.delete(texture.source);
        sources.add(texture.source);
      }
      for (const child of children) collect(child);
    };
    collect(this.frame);
    return sources;
  }

  /** Milliseconds before the last frame at which it was last drawn. For engine files only. */
  idleTimeOf(source: TextureSource): number {
    return (this.renderer?.gc.now ?? 0) - source._gcLastUsed;
  }

  /** Takes over the surface's size. */
  measure(): void {
    const { width, height, resolution, safeArea } = host().surface;
    if (width <= 0 || height <= 0) return;
    this.scale = this.fitted === 'width' ? width / this.design.width : height / this.design.height;
    this.density = this.scale * resolution;
    this.size.width = width / this.scale;
    this.size.height = height / this.scale;
    for (const side of ['top', 'right', 'bottom', 'left'] as const) {
      this.safeArea[side] = safeArea[side] / this.scale;
    }
    this.frame.scale.set(this.scale);
    this.frame.position.set(0, height);
    this.root.setSize(this.size.width, this.size.height);
    this.renderer?.resize(width, height, resolution);
    picture.changed = true;
    this.emit('resize');
  }

  private onContextRestored(): void {
    // PixiJS forgets only what its first 16 texture units held; on the others it would draw black.
    (this.renderer as WebGLRenderer).texture.resetState();
    this.emit('pictures-lost');
  }

  /** From the surface's units, counted from its upper left corner, to screen space. */
  private listen(): void {
    const { events } = host();
    const { touches } = this;
    const toX = (x: number): number => x / this.scale;
    const toY = (y: number): number => this.size.height - y / this.scale;
    events.on('resize', () => this.measure());
    events.on('pointer-down', (id, x, y) => touches.down(id, toX(x), toY(y)));
    events.on('pointer-move', (id, x, y) => touches.move(id, toX(x), toY(y)));
    events.on('pointer-up', (id, x, y) => touches.up(id, toX(x), toY(y)));
    events.on('pointer-lost', (id) => touches.lost(id));
    events.on('hide', () => touches.cancelAll());
    events.on('wheel', (x, y, deltaX, deltaY) =>
      touches.wheel(toX(x), toY(y), -deltaX / this.scale, deltaY / this.scale),
    );
  }
}

/** A list that moves as one is a group of its own. */
const hasNewStructure = (group: RenderGroup): boolean =>
  group.structureDidChange || group.renderGroupChildren.some(hasNewStructure);

export const stage = new Stage();
