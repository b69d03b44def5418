import type { Emitter } from '../../base/emitter';
import type { HostEvents } from '../host';

/** Sends the page's fingers, mouse and wheel on, and keeps the browser's own gestures away. */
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
    // The first one on the glass: how the last one ended, the browser may have forgotten to tell.
    if (event.isPrimary) loseAll();
    // A mouse that leaves the canvas with its button held still belongs to it.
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

  // No scrolling, zooming, text selection, magnifier or menu: the whole surface is the game's.
  canvas.style.touchAction = 'none';
  canvas.style.userSelect = 'none';
  canvas.style.setProperty('-webkit-user-select', 'none');
  canvas.style.setProperty('-webkit-touch-callout', 'none');
  for (const gesture of ['touchstart', 'contextmenu', 'gesturestart', 'dblclick', 'dragstart']) {
    canvas.addEventListener(gesture, (event) => event.preventDefault(), { passive: false });
  }
}

const LINE_HEIGHT = 20;

/** In seconds. No work takes so long: the browser counts from another moment. */
const OLDEST = 10;

function secondsSince({ timeStamp }: Event): number {
  const seconds = (performance.now() - timeStamp) / 1000;
  return seconds > 0 && seconds < OLDEST ? seconds : 0;
}
