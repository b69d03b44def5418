import type { Emitter } from '../../base/emitter';
import type { HostEvents } from '../host';

/**
 * Reports the page's fingers, mouse and wheel as events, and prevents the browser's own gestures.
 */
export function watchPointers(canvas: HTMLCanvasElement, events: Emitter<HostEvents>): void {
  const down = new Set<number>();
  const lose = (id: number) => {
    if (down.delete(id)) events.emit('pointer-lost', id);
  };
  const loseAll = () => {
    for (const id of down) lose(id);
  };

  canvas.addEventListener('pointerdown', (event) => {
    if (event.button !== 0) return;
    // A primary pointer is always the first finger on the screen. So if another one still counts as
    // pressed, the browser has failed to report its end.
    if (event.isPrimary) loseAll();
    // Lets the canvas receive the mouse's events even while the mouse is outside the canvas with
    // its button held.
    if (event.pointerType === 'mouse') canvas.setPointerCapture(event.pointerId);
    down.add(event.pointerId);
    events.emit('pointer-down', event.pointerId, event.offsetX, event.offsetY, secondsSince(event));
  });
  canvas.addEventListener('pointermove', (event) => {
    if (!down.has(event.pointerId)) return;
    events.emit('pointer-move', event.pointerId, event.offsetX, event.offsetY, secondsSince(event));
  });
  canvas.addEventListener('pointerup', (event) => {
    if (!down.delete(event.pointerId)) return;
    events.emit('pointer-up', event.pointerId, event.offsetX, event.offsetY, secondsSince(event));
  });
  canvas.addEventListener('pointercancel', (event) => lose(event.pointerId));
  canvas.addEventListener('lostpointercapture', (event) => lose(event.pointerId));
  window.addEventListener('blur', loseAll);
  window.addEventListener('pagehide', loseAll);
  document.addEventListener('visibilitychange', loseAll);

  const wheel = (event: WheelEvent) => {
    event.preventDefault();
    const unit = event.deltaMode === WheelEvent.DOM_DELTA_LINE ? LINE_HEIGHT : 1;
    events.emit('wheel', event.offsetX, event.offsetY, event.deltaX * unit, event.deltaY * unit);
  };
  canvas.addEventListener('wheel', wheel, { passive: false });

  // Prevents scrolling, zooming, text selection, the magnifier and menus, because the whole surface
  // belongs to the game.
  canvas.style.touchAction = 'none';
  canvas.style.userSelect = 'none';
  canvas.style.setProperty('-webkit-user-select', 'none');
  canvas.style.setProperty('-webkit-touch-callout', 'none');
  for (const gesture of ['touchstart', 'contextmenu', 'gesturestart', 'dblclick', 'dragstart']) {
    canvas.addEventListener(gesture, (event) => event.preventDefault(), { passive: false });
  }
}

const LINE_HEIGHT = 20;

/**
 * Greatest plausible age of an event, in seconds, because the game never blocks the page for so
 * long. If an event seems older, its time stamp counts from another starting point.
 */
const OLDEST = 10;

function secondsSince({ timeStamp }: Event): number {
  const seconds = (performance.now() - timeStamp) / 1000;
  return seconds > 0 && seconds < OLDEST ? seconds : 0;
}
