import { Sprite as PlainPicture, Texture } from 'pixi.js';
import { callSafely } from '../../base/errors';
import { defineLiveProperties } from '../../scene/live-properties';
import { picture } from '../../scene/picture';
import { registered } from '../../scene/registry';
import { stage } from '../../stage';
import { framePace } from '../../time/frame-pace';
import type { Color } from '../color';
import { Renderer } from '../renderer';
import { fonts } from './fonts';
import { forgetWidths } from './measure';
import { type Align, textMargin } from './paint-text';
import { PaintedText } from './painted-text';
import { layOutText, type TextLayout, type TextLimits } from './text-layout';
import { type Outline, type Run, scaledStyle, type TextStyle } from './text-style';

/**
 * `unpainted` contains the labels whose pixels are out of date, and `shown` all labels on the
 * screen.
 */
const unpainted = new Set<Label>();
const shown = new Set<Label>();
/** Labels that have left the screen but still have their pixels, the oldest first. */
const hidden = new Set<Label>();
/**
 * Number of hidden labels that keep their pixels. It is enough for the screens between which a
 * player goes back and forth, but not for all closed windows, which contain many more labels.
 */
const MOST_HIDDEN = 150;
/**
 * Counts the changes of the fonts, so that a label notices those that happened while it was off the
 * screen.
 */
let fontVersion = 0;

@registered('Label')
export class Label extends Renderer<PlainPicture> {
  declare string: string;
  declare fontFamily: string;
  declare fontSize: number;
  declare color: Color;
  declare outline: Outline | null;
  /**
   * Distance by which the outline is drawn a second time below the text, so that the letters get a
   * thicker lower edge.
   */
  declare drop: number;
  /** Distance from one line to the next; 0 uses the distance that the font defines. */
  declare lineHeight: number;
  declare align: Align;
  /**
   * - `none`: the node takes the text's size;
   * - `shrink`: the text gets smaller until it fits the node. At `smallestSize`, the rest is cut
   *   off, except for a number: it gets even smaller, because a part of it would be a different
   *   number;
   * - `resizeHeight`: the text is wrapped at the node's width, and the node takes its height.
   */
  declare overflow: 'none' | 'shrink' | 'resizeHeight';
  declare smallestSize: number;
  /**
   * Whether a text with `shrink` is also wrapped at the node's width: Chinese between any two
   * characters, other text only between words.
   */
  declare wrap: boolean;

  protected readonly display = new PlainPicture();
  private layout: TextLayout | null = null;
  private painted: PaintedText | null = null;
  /**
   * Factor by which the text is painted finer than the screen needs at normal size. It grows when
   * the node is enlarged, so that the text stays sharp.
   */
  private sharpness = 1;
  private sizing = false;
  private knownFonts = fontVersion;

  override onEnable(): void {
    shown.add(this);
    hidden.delete(this);
    unpainted.add(this);
    if (this.knownFonts !== fontVersion) this.refresh();
  }

  override onDisable(): void {
    shown.delete(this);
    unpainted.delete(this);
    if (this.painted) hidden.add(this);
  }

  override onResize(): void {
    if (!this.sizing) super.onResize();
  }

  override dispose(): void {
    // Free the pixels before `super.dispose()`. Otherwise PixiJS leaves the destroyed picture among
    // the listeners of a texture that other labels share.
    if (this.isValid) this.dropPixels();
    super.dispose();
  }

  /** Frees the label's pixels. They are painted again when it is shown. For engine files only. */
  dropPixels(): void {
    hidden.delete(this);
    this.display.texture = Texture.EMPTY;
    this.painted?.release();
    this.painted = null;
  }

  protected override redraw(): void {
    const { node, display, overflow } = this;
    this.knownFonts = fontVersion;
    const layout = this.computeLayout();
    // A new label without a text doesn't change its node's size.
    if (!this.layout && layout.width === 0) return;
    this.layout = layout;
    const { width, height } = layout;
    this.sizing = true;
    if (overflow === 'none') node.setSize(width, height);
    else if (overflow === 'resizeHeight') node.height = height;
    this.sizing = false;

    const margin = textMargin(layout);
    display.position.set(
      (node.width - width) * shares[this.align] - node.anchorX * node.width - margin,
      (node.height - height) / 2 - (1 - node.anchorY) * node.height - margin,
    );
    if (this.isRunning) unpainted.add(this);
  }

  /**
   * Whether the whole text is shown and nothing is cut off. The answer may change while the font is
   * still loading.
   */
  get showsWholeText(): boolean {
    return this.layout?.showsWholeText ?? true;
  }

  /** The text as it is shown: wrapped, shrunk and cut. */
  get lines(): TextLayout['lines'] {
    return this.layout?.lines ?? [];
  }

  /**
   * Brings the label's pixels up to date. This happens automatically before each frame. For engine
   * files only.
   */
  paint(): void {
    const { layout, display, align, grey } = this;
    if (!layout || !this.isAttached) return;
    if (layout.width === 0 || !canPaintOrRequestFonts(layout)) {
      display.texture = Texture.EMPTY;
      return;
    }
    this.painted = PaintedText.getOrPaint(
      { layout, align, grey },
      stage.density * this.sharpness,
      this.painted,
    );
    display.texture = this.painted.texture;
  }

  /**
   * Paints the text again with more pixels if the last frame has shown the label enlarged. Only
   * engine files may call this.
   */
  sharpenIfEnlarged(): void {
    const { a, b } = this.display.worldTransform;
    const scale = Math.hypot(a, b) / stage.scale;
    if (scale < this.sharpness * 1.25 || this.sharpness >= HIGHEST_SHARPNESS) return;
    this.sharpness = Math.min(Math.ceil(scale * 2) / 2, HIGHEST_SHARPNESS);
    unpainted.add(this);
    picture.changed = true;
  }

  /**
   * Splits the text into parts that each have a single style. `scale` changes the size of all
   * parts.
   */
  protected buildRuns(scale: number): Run[] {
    return [{ text: this.string, style: this.ownStyle(scale) }];
  }

  protected ownStyle(scale: number): TextStyle {
    return scaledStyle(this, scale);
  }

  private computeLayout(): TextLayout {
    const { node, overflow, fontSize } = this;
    const shrinks = overflow === 'shrink';
    const limits: TextLimits = {
      width: overflow === 'none' ? Number.POSITIVE_INFINITY : node.width,
      height: shrinks ? node.height : Number.POSITIVE_INFINITY,
      wrap: overflow === 'resizeHeight' || (shrinks && this.wrap),
      lineHeight: this.lineHeight,
    };
    const at = (scale: number): TextLayout =>
      layOutText(
        this.buildRuns(scale),
        { ...limits, lineHeight: limits.lineHeight * scale },
        this.ownStyle(scale),
      );
    const full = at(1);
    if (full.showsWholeText || !shrinks) return full;

    // Tries out sizes, each time halving the range. The size can't be calculated, because a smaller
    // text has different line breaks.
    let low = hasWords(this.string)
      ? Math.min(this.smallestSize / fontSize, 1)
      : SMALLEST_NUMBER_SCALE;
    let high = 1;
    let best = at(low);
    for (let step = 0; step < 6 && best.showsWholeText; step++) {
      const middle = (low + high) / 2;
      const tried = at(middle);
      if (tried.showsWholeText) {
        low = middle;
        best = tried;
      } else high = middle;
    }
    return best;
  }
}

/** Smallest scale to which a text without words, such as a number, may shrink to fit its label. */
const SMALLEST_NUMBER_SCALE = 0.25;

/** A single letter isn't a word but a unit: "1234天" still counts as a number. */
const hasWords = (text: string): boolean => /\p{L}{2}/u.test(text);

defineLiveProperties(Label, 'refresh', {
  string: '',
  fontFamily: 'Lane Round',
  fontSize: 26,
  color: '#FFFFFF',
  outline: null,
  drop: 0,
  lineHeight: 0,
  align: 'center',
  overflow: 'none',
  smallestSize: 14,
  wrap: false,
});

const shares = { left: 0, center: 0.5, right: 1 } as const;

/**
 * Labels are painted with at most this many times their normal resolution. Nothing on a phone is
 * enlarged more than that, unless it is meant to look blurred.
 */
const HIGHEST_SHARPNESS = 4;

/**
 * Requests all characters that the text still needs, not only the first missing ones. Returns
 * whether the text should be painted now.
 */
function canPaintOrRequestFonts({ lines }: TextLayout): boolean {
  let isReady = true;
  for (const { runs } of lines) {
    for (const { text, style } of runs)
      isReady = fonts.canPaintOrRequestFonts(style.fontFamily, text) && isReady;
  }
  return isReady;
}

fonts.on('changed', (repaint) => {
  fontVersion++;
  forgetWidths();
  if (repaint) PaintedText.forgetSharedTexts();
  for (const label of shown) label.refresh();
});

stage.on('pictures-lost', () => {
  PaintedText.forgetSharedTexts();
  for (const label of shown) unpainted.add(label);
});

stage.on('resize', () => {
  for (const label of shown) unpainted.add(label);
});

/** Labels that were painted for the current frame. */
const painted: Label[] = [];

stage.on('before-draw', () => {
  for (const label of unpainted) {
    callSafely(`text of "${label.node.name}"`, () => label.paint());
    painted.push(label);
  }
  unpainted.clear();
  if (hidden.size <= MOST_HIDDEN) return;
  for (const label of hidden) if (hidden.size > MOST_HIDDEN) label.dropPixels();
});

stage.on('after-draw', () => {
  // Enlarged texts look blurred, so they are painted again with more pixels. While the screen
  // rests, only idle animations run, and these hardly enlarge anything. So it is enough to check
  // the texts that were just painted.
  for (const label of framePace.isResting ? painted : shown) label.sharpenIfEnlarged();
  painted.length = 0;
});
