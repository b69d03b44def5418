import { Container, type Matrix, type Renderer, type Texture, Ticker } from 'pixi.js';
import { Emitter } from './base/emitter';
import type { Insets, Point, Size } from './base/geometry';
import { Gpu } from './draw/gpu';
import { host } from './host/host';
import { Node } from './scene/node';
import { picture } from './scene/picture';
import { runningComponents } from './scene/running-components';
import { clock } from './time/clock';
import { strayTaps } from './touch/stray-taps';
import { Touches } from './touch/touches';

interface StageEvents {
  /** The visible size or the safe area changed. */
  resize: [];
  /** A frame is about to be drawn. This is the last moment to prepare pictures for it. */
  'before-draw': [];
  'after-draw': [];
  /**
   * The GPU has lost all pictures. PixiJS uploads those of which it has the image; all others must
   * be painted again.
   */
  'pictures-lost': [];
}

/**
 * The screen: the tree of nodes that it shows, its size in design units, and the drawing of each
 * frame in which something has changed.
 */
export class Stage extends Emitter<StageEvents> {
  /** The origin of its space is the lower left corner of the screen. */
  readonly root = new Node('screen');
  readonly touches = new Touches(this.root);
  readonly design: Size = { width: 750, height: 1334 };
  /**
   * The visible size in design units. One side is that of `design`; the other follows from the
   * screen's shape.
   */
  readonly size: Size = { width: 750, height: 1334 };
  readonly safeArea: Insets = { top: 0, right: 0, bottom: 0, left: 0 };
  /** Number of the host surface's units in one design unit. */
  scale = 1;
  /** Number of device pixels in one design unit. */
  density = 1;
  /**
   * Whether the host covers the whole game, for example with the page's first picture. Nothing is
   * drawn during that time.
   */
  isCovered = false;
  /** Number of frames that were really drawn, not skipped. */
  drawnFrames = 0;

  readonly gpu = new Gpu();
  /** The container that PixiJS draws. For engine files only. */
  readonly view = new Container();

  private renderer: Renderer | null = null;
  private fitted: 'width' | 'height' = 'width';

  constructor() {
    super();
    this.view.addChild(this.root.view);
    this.root.setAnchor(0, 0);
    this.root.becomeScreenRoot();
    clock.on('input', () => {
      strayTaps.noteFrameBegan();
      // While the cover is visible, a tap can't be meant for a button that appears when the cover
      // disappears.
      if (this.isCovered) strayTaps.noteSurprise(this.root, true);
      this.touches.sendMoves();
    });
    clock.on('update', (delta) => {
      runningComponents.callStarts();
      runningComponents.callUpdates('update', delta);
    });
    clock.on('settle', (delta) => runningComponents.callUpdates('lateUpdate', delta));
    clock.on('draw', () => this.drawIfChanged());
  }

  get middle(): Point {
    return { x: this.size.width / 2, y: this.size.height / 2 };
  }

  /** The side of the design size that always fills the screen exactly. */
  get fit(): 'width' | 'height' {
    return this.fitted;
  }
  set fit(side: 'width' | 'height') {
    if (side === this.fitted) return;
    this.fitted = side;
    this.updateSize();
  }

  async open(): Promise<void> {
    // PixiJS would request each frame from the browser a second time, only to check whether it
    // should clean up.
    Ticker.system.autoStart = false;
    this.renderer = await host().surface.createRenderer();
    this.gpu.attachRenderer(this.renderer, () => this.emit('pictures-lost'));
    this.listenToHost();
    this.updateSize();
  }

  destroyRenderer(): void {
    this.renderer?.destroy();
    this.renderer = null;
    this.gpu.detachRenderer();
  }

  drawIfChanged(): void {
    if (!picture.changed || this.isCovered || !this.renderer) return;
    this.emit('before-draw');
    picture.changed = false;
    this.renderer.render({ container: this.view });
    Ticker.system.update();
    this.drawnFrames++;
    this.emit('after-draw');
  }

  /**
   * Draws a part of the tree, or a tree that isn't on the screen, into a texture. For engine files
   * only.
   */
  drawInto(target: Texture, container: Container, transform: Matrix): void {
    const isGroup = container.isRenderGroup;
    this.renderer?.render({ target, container, transform, clearColor: [0, 0, 0, 0] });
    // PixiJS turns every container that it renders into a render group for good. If this container
    // wasn't a render group before, it is turned back here.
    if (isGroup) return;
    // If the container has no parent, PixiJS would leave the children in the old render group and
    // later use that group for another container. So they are removed first.
    container.renderGroup?.removeChildren(container.children);
    container.disableRenderGroup();
  }

  updateSize(): void {
    const { width, height, resolution, safeArea } = host().surface;
    if (width <= 0 || height <= 0) return;
    this.scale = this.fitted === 'width' ? width / this.design.width : height / this.design.height;
    this.density = this.scale * resolution;
    this.size.width = width / this.scale;
    this.size.height = height / this.scale;
    for (const side of ['top', 'right', 'bottom', 'left'] as const) {
      this.safeArea[side] = safeArea[side] / this.scale;
    }
    this.view.scale.set(this.scale);
    this.view.position.set(0, height);
    this.root.setSize(this.size.width, this.size.height);
    this.renderer?.resize(width, height, resolution);
    picture.changed = true;
    this.emit('resize');
  }

  /**
   * Converts the host's touches from the surface's units, counted from the upper left corner, to
   * screen space.
   */
  private listenToHost(): void {
    const { events } = host();
    const { touches } = this;
    const toX = (x: number): number => x / this.scale;
    const toY = (y: number): number => this.size.height - y / this.scale;
    events.on('resize', () => {
      // The resize moves what lies under the fingers, so their touches no longer count.
      touches.cancelAll();
      this.updateSize();
    });
    events.on('pointer-down', (id, x, y, secondsAgo = 0) =>
      clock.runLateTouch(secondsAgo, () => touches.down(id, toX(x), toY(y))),
    );
    events.on('pointer-move', (id, x, y, secondsAgo = 0) =>
      clock.runLateTouch(secondsAgo, () => touches.recordMove(id, toX(x), toY(y))),
    );
    events.on('pointer-up', (id, x, y, secondsAgo = 0) =>
      clock.runLateTouch(secondsAgo, () => touches.up(id, toX(x), toY(y))),
    );
    events.on('pointer-lost', (id) => touches.cancel(id));
    events.on('hide', () => touches.cancelAll());
    events.on('wheel', (x, y, deltaX, deltaY) =>
      touches.wheel(toX(x), toY(y), -deltaX / this.scale, deltaY / this.scale),
    );
  }
}

export const stage = new Stage();
