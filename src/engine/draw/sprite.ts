import { Graphics, NineSliceSprite, Sprite as PlainPicture, Texture, TilingSprite } from 'pixi.js';
import { defineLiveProperties } from '../scene/live-properties';
import { registered } from '../scene/registry';
import { type Color, colorParts } from './color';
import type { Frame } from './frame';
import { drawPicturePart, type FillType } from './part';
import { Renderer } from './renderer';

export type SpriteType = 'simple' | 'sliced' | 'tiled' | 'filled';

type Picture = PlainPicture | NineSliceSprite | TilingSprite | Graphics;

const pictures: Readonly<Record<SpriteType, () => Picture>> = {
  simple: () => new PlainPicture(),
  sliced: () => new NineSliceSprite({ texture: Texture.EMPTY }),
  tiled: () => new TilingSprite(),
  filled: () => new Graphics(),
};

@registered('Sprite')
export class Sprite extends Renderer<Picture> {
  /** If this is null, the sprite shows nothing. */
  declare frame: Frame | null;
  /**
   * - `simple`: the frame is stretched to the node's size;
   * - `sliced`: the same, but the frame's borders keep their size;
   * - `tiled`: the frame is repeated in its own size, beginning at the upper left corner;
   * - `filled`: only a part of the frame is shown; see `fillRange`.
   */
  declare type: SpriteType;
  /**
   * - `raw`: the node takes the size of each new frame;
   * - `custom`: the node keeps its size, but takes the frame's if it has none.
   */
  declare sizeMode: 'custom' | 'raw';
  /** Multiplied with the picture's own colours. */
  declare color: Color;
  declare flipX: boolean;
  declare fillType: FillType;
  /**
   * Where the visible part begins, from 0 to 1: from the left, from the bottom, or, if `fillType`
   * is radial, counter-clockwise from three o'clock.
   */
  declare fillStart: number;
  /**
   * Size of the visible part, from −1 to 1. If it is negative, the part lies before `fillStart`,
   * or, if `fillType` is radial, turns clockwise from there.
   */
  declare fillRange: number;

  protected display!: Picture;
  private displayType!: SpriteType;
  private sizeFrom: Frame | null = null;

  override onAttached(): void {
    this.displayType = this.type;
    this.display = pictures[this.type]();
    super.onAttached();
  }

  protected override redraw(): void {
    const { node, frame, flipX } = this;
    if (this.type !== this.displayType) {
      this.displayType = this.type;
      this.replaceDisplay(pictures[this.type]());
    }
    this.applySizeMode();
    const { display } = this;
    const { width, height, anchorX, anchorY } = node;
    const shown = this.grey && frame ? frame.grey : frame;
    const texture = shown?.texture ?? Texture.EMPTY;
    const { rgb, alpha } = colorParts(this.color);
    display.tint = rgb;
    display.alpha = alpha;

    if (display instanceof PlainPicture || display instanceof TilingSprite) {
      display.texture = texture;
      display.anchor.set(flipX ? 1 - anchorX : anchorX, 1 - anchorY);
      display.setSize(width, height);
      display.scale.x = flipX ? -Math.abs(display.scale.x) : Math.abs(display.scale.x);
      return;
    }
    // Sliced and filled pictures are placed by their upper left corner.
    const side = flipX ? -1 : 1;
    const x = (flipX ? 1 - anchorX : -anchorX) * width;
    const y = (anchorY - 1) * height;
    display.scale.x = side;
    if (display instanceof Graphics) {
      display.position.set(x, y);
      if (shown) drawPicturePart(display, texture, width, height, this);
      else display.clear();
      return;
    }
    const { orig, trim } = texture;
    const [left, top, right, bottom] = shown?.slice ?? NO_SLICE;
    display.texture = shown?.textureWithoutPadding ?? texture;
    display.leftWidth = left;
    display.topHeight = top;
    display.rightWidth = right;
    display.bottomHeight = bottom;
    // The parts that extend beyond the picture's edges, such as shadows, keep their size, however
    // much the rest is stretched.
    display.position.set(x + side * (trim?.x ?? 0), y + (trim?.y ?? 0));
    display.setSize(
      width + (trim ? trim.width - orig.width : 0),
      height + (trim ? trim.height - orig.height : 0),
    );
  }

  private applySizeMode(): void {
    const { frame, node } = this;
    const raw = this.sizeMode === 'raw';
    if (!frame || (raw ? frame === this.sizeFrom : node.width !== 0 || node.height !== 0)) return;
    this.sizeFrom = frame;
    node.setSize(frame.width, frame.height);
  }
}

defineLiveProperties(Sprite, 'refresh', {
  frame: null,
  type: 'simple',
  sizeMode: 'custom',
  color: '#FFFFFF',
  flipX: false,
  fillType: 'horizontal',
  fillStart: 0,
  fillRange: 1,
});

const NO_SLICE = [0, 0, 0, 0] as const;
