import type { TextEntry, TextEntryHandle, TextPlace } from '../host';

const KEYBOARD_GAP = 8;

/** Lays a text field of the page over the canvas. It moves up when the keyboard would cover it. */
export function editText(canvas: HTMLCanvasElement, request: TextEntry): TextEntryHandle {
  const { kind } = request;
  const field = document.createElement(request.multiline ? 'textarea' : 'input');
  if (field instanceof HTMLInputElement && kind === 'password') field.type = 'password';
  if (kind === 'number') field.inputMode = 'numeric';
  field.value = request.text;
  field.maxLength = request.maxLength;
  field.autocomplete = 'off';
  // Names and codes are right as they are written.
  field.autocapitalize = 'off';
  field.spellcheck = false;
  field.setAttribute('autocorrect', 'off');
  field.style.cssText =
    'position:fixed;margin:0;padding:0;border:0;outline:0;background:transparent;resize:none;' +
    `color:${request.color ?? 'inherit'};text-align:${request.align ?? 'left'}`;

  let place: TextPlace = request;
  const show = () => {
    const { area, fontSize } = place;
    const page = canvas.getBoundingClientRect();
    const seen = window.visualViewport;
    const lowest = seen ? seen.offsetTop + seen.height - area.height - KEYBOARD_GAP : Infinity;
    Object.assign(field.style, {
      left: `${page.left + area.x}px`,
      top: `${Math.min(page.top + area.y, lowest)}px`,
      width: `${area.width}px`,
      height: `${area.height}px`,
      font: `${fontSize}px sans-serif`,
    });
  };
  let told = request.text;
  const tell = () => {
    if (field.value === told) return;
    told = field.value;
    request.onChange(told);
  };
  // A tap on the canvas does not take the focus by itself. The keyboard stays until the finger is lifted:
  // the page may grow when it goes, and the button would slip away under the finger.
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
    // Phones leave the page where they scrolled it for the keyboard.
    window.scrollTo(0, 0);
    request.onClose();
  };

  field.addEventListener('input', (event) => {
    // Half-written Chinese is Latin letters: the text counts once it is chosen.
    if (!(event as InputEvent).isComposing) tell();
  });
  field.addEventListener('compositionend', tell);
  field.addEventListener('keydown', (event) => {
    const { key, isComposing } = event as KeyboardEvent;
    if (isComposing) return;
    if (key === 'Escape' || (key === 'Enter' && !request.multiline)) close();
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
