import { Container, type Matrix, type Renderer, type Texture, Ticker } from 'pixi.js';
import { Emitter } from './base/emitter';
import type { Insets, Point, Size } from './base/geometry';
import { GraphicsChip } from './draw/graphics-chip';
import { host } from './host/host';
import { runningComponents } from './scene/component';
import { Node } from './scene/node';
import { picture } from './scene/picture';
import { clock } from './time/clock';
import { strayTaps } from './touch/stray-taps';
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
  /** Frames that were drawn, not skipped. */
  drawnFrames = 0;

  readonly chip = new GraphicsChip();
  /** What PixiJS draws. For engine files only. */
  readonly view = new Container();

  private renderer: Renderer | null = null;
  private fitted: 'width' | 'height' = 'width';

  constructor() {
    super();
    this.view.addChild(this.root.view);
    this.root.setAnchor(0, 0);
    this.root.becomeScreenRoot();
    clock.on('input', () => {
      strayTaps.noteFrame();
      // A finger that taps on the cover means nothing of what comes up below it.
      if (this.isCovered) strayTaps.noteSurprise(this.root, true);
      this.touches.update();
    });
    clock.on('update', (delta) => {
      runningComponents.callStarts();
      runningComponents.callUpdates('update', delta);
    });
    clock.on('settle', (delta) => runningComponents.callUpdates('lateUpdate', delta));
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
    this.updateSize();
  }

  async open(): Promise<void> {
    // PixiJS would ask the browser for every frame once more, to see whether it should tidy up.
    Ticker.system.autoStart = false;
    this.renderer = await host().surface.createRenderer();
    this.chip.open(this.renderer, () => this.emit('pictures-lost'));
    this.listenToHost();
    this.updateSize();
  }

  close(): void {
    this.renderer?.destroy();
    this.renderer = null;
    this.chip.close();
  }

  draw(): void {
    if (!picture.changed || this.isCovered || !this.renderer) return;
    this.emit('before-draw');
    picture.changed = false;
    this.renderer.render({ container: this.view });
    Ticker.system.update();
    this.drawnFrames++;
    this.emit('after-draw');
  }

  /** Draws a part of the tree, or one that isn't on the screen, into a texture. For engine files. */
  drawInto(target: Texture, container: Container, transform: Matrix): void {
    const isGroup = container.isRenderGroup;
    this.renderer?.render({ target, container, transform, clearColor: [0, 0, 0, 0] });
    // PixiJS makes whatever it renders a group with a list of its own, for good.
    if (isGroup) return;
    // Without a parent the children would belong to the former group, which PixiJS uses again.
    container.renderGroup?.removeChildren(container.children);
    container.disableRenderGroup();
  }

  /** Takes over the surface's size. */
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

  /** From the surface's units, counted from its upper left corner, to screen space. */
  private listenToHost(): void {
    const { events } = host();
    const { touches } = this;
    const toX = (x: number): number => x / this.scale;
    const toY = (y: number): number => this.size.height - y / this.scale;
    events.on('resize', () => {
      // What was under them is elsewhere now.
      touches.cancelAll();
      this.updateSize();
    });
    events.on('pointer-down', (id, x, y, secondsAgo = 0) =>
      clock.runAsOf(secondsAgo, () => touches.down(id, toX(x), toY(y))),
    );
    events.on('pointer-move', (id, x, y, secondsAgo = 0) =>
      clock.runAsOf(secondsAgo, () => touches.move(id, toX(x), toY(y))),
    );
    events.on('pointer-up', (id, x, y, secondsAgo = 0) =>
      clock.runAsOf(secondsAgo, () => touches.up(id, toX(x), toY(y))),
    );
    events.on('pointer-lost', (id) => touches.cancel(id));
    events.on('hide', () => touches.cancelAll());
    events.on('wheel', (x, y, deltaX, deltaY) =>
      touches.wheel(toX(x), toY(y), -deltaX / this.scale, deltaY / this.scale),
    );
  }
}

export const stage = new Stage();
