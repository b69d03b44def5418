import type { TextEntry, TextEntryHandle, TextPlace } from '../host';

/** Pixels that stay visible between the text and the keyboard, for the button below the text. */
const ROOM_BELOW = 100;

/**
 * Key code that browsers report for keys that an input method has handled. In Safari, nothing else
 * identifies the key that ends a composition.
 */
const COMPOSING = 229;

const sides = ['left', 'top', 'width', 'height'] as const;

/**
 * Keeps the canvas at its size while the keyboard is open. Some browsers, for example those in chat
 * apps on Android, shrink the page to make room for the keyboard. The game should stay as large as
 * it is, as in all other browsers.
 */
class FixedCanvas {
  private static current: FixedCanvas | null = null;
  private readonly pageWidth = window.innerWidth;
  private readonly pageHeight = window.innerHeight;
  private readonly box: DOMRect;
  openFields = 0;

  private constructor(private readonly canvas: HTMLCanvasElement) {
    this.box = canvas.getBoundingClientRect();
    for (const side of sides) canvas.style[side] = `${this.box[side]}px`;
    canvas.style.position = 'fixed';
    window.addEventListener('resize', this.onResize);
  }

  static fix(canvas: HTMLCanvasElement): FixedCanvas {
    FixedCanvas.current ??= new FixedCanvas(canvas);
    return FixedCanvas.current;
  }

  /**
   * Moves the canvas up, if necessary, until the keyboard no longer covers its uppermost
   * `visibleHeight` pixels.
   */
  liftCanvasAboveKeyboard(visibleHeight: number): void {
    const seen = window.visualViewport;
    if (!seen || FixedCanvas.current !== this) return;
    const top = seen.offsetTop + seen.height - visibleHeight;
    this.canvas.style.top = `${Math.min(this.box.top, top)}px`;
  }

  /** Called when a text field closes. */
  restoreCanvasIfUnused(): void {
    // Waits for a frame, so that the tap that closes the field hits its button before the canvas
    // moves. The same tap may also open the next field.
    requestAnimationFrame(() => {
      if (this.openFields > 0 || FixedCanvas.current !== this) return;
      this.canvas.style.top = `${this.box.top}px`;
      // If the keyboard still makes the page smaller, `onResize` restores the style when the
      // keyboard has gone.
      if (window.innerHeight >= this.pageHeight) this.unfixCanvas();
    });
  }

  private readonly onResize = (): void => {
    if (this.openFields === 0 || window.innerWidth !== this.pageWidth) this.unfixCanvas();
  };

  private unfixCanvas(): void {
    FixedCanvas.current = null;
    window.removeEventListener('resize', this.onResize);
    for (const property of [...sides, 'position'] as const) this.canvas.style[property] = '';
  }
}

/** Opens a text field of the page over the canvas. */
export function editText(canvas: HTMLCanvasElement, request: TextEntry): TextEntryHandle {
  const field = document.createElement('input');
  field.value = request.text;
  field.maxLength = request.maxLength;
  field.autocomplete = 'off';
  // Names and codes must stay as they are written.
  field.autocapitalize = 'off';
  field.spellcheck = false;
  field.setAttribute('autocorrect', 'off');
  field.style.cssText =
    'position:fixed;margin:0;padding:0;border:0;outline:0;background:transparent;' +
    `color:${request.color ?? 'inherit'};text-align:${request.align ?? 'left'}`;

  const held = FixedCanvas.fix(canvas);
  held.openFields++;
  let place: TextPlace = request;
  const show = () => {
    const { area, fontSize } = place;
    held.liftCanvasAboveKeyboard(area.y + area.height + ROOM_BELOW);
    const page = canvas.getBoundingClientRect();
    Object.assign(field.style, {
      left: `${page.left + area.x}px`,
      top: `${page.top + area.y}px`,
      width: `${area.width}px`,
      height: `${area.height}px`,
      font: `${fontSize}px ${request.fontFamilies ?? 'sans-serif'}`,
    });
  };
  let told = request.text;
  const tell = () => {
    if (field.value === told) return;
    told = field.value;
    request.onChange(told);
  };
  // A tap on the canvas doesn't close the field by itself, so this closes it. It waits until the
  // finger is lifted: the game may move when the keyboard disappears, and a button would slip away
  // from under the finger.
  const tapped = (event: Event) => {
    if (event.target !== field) close();
  };
  let open = true;
  const close = () => {
    if (!open) return;
    open = false;
    window.visualViewport?.removeEventListener('resize', show);
    window.removeEventListener('pointerup', tapped, true);
    tell();
    field.remove();
    held.openFields--;
    held.restoreCanvasIfUnused();
    // Phones scroll the page for the keyboard, and don't scroll it back.
    window.scrollTo(0, 0);
    request.onClose();
  };

  field.addEventListener('input', (event) => {
    // While the player is still composing Chinese characters, the field contains Latin letters. The
    // text is only reported once the characters have been chosen.
    if (!(event as InputEvent).isComposing) tell();
  });
  field.addEventListener('compositionend', tell);
  field.addEventListener('keydown', ({ key, isComposing, keyCode }) => {
    if (isComposing || keyCode === COMPOSING) return;
    if (key === 'Escape' || key === 'Enter') close();
  });
  field.addEventListener('blur', close);
  window.visualViewport?.addEventListener('resize', show);
  window.addEventListener('pointerup', tapped, true);
  document.body.append(field);
  show();
  field.focus();
  return {
    moveTo(next) {
      place = next;
      show();
    },
    close,
  };
}
