import { callSafely, registered } from '../../engine';
import { BaseViewController } from '../base-view-controller';
import type { ScreenTouchView } from './screen-touch-view';

/** Notifies its listeners of every tap on the screen, whichever view receives the tap. */
@registered('ScreenTouchViewController')
export class ScreenTouchViewController extends BaseViewController<ScreenTouchView> {
  private readonly calls = new Map<number, () => void>();
  private lastHandle = 0;

  /** Returns a handle above 0, with which `unRegisterClickEvent` removes the callback. */
  registerClickEvent(callback: () => void): number {
    this.calls.set(++this.lastHandle, callback);
    return this.lastHandle;
  }

  unRegisterClickEvent(handle: number): void {
    this.calls.delete(handle);
  }

  runTapCallbacks(): void {
    for (const call of [...this.calls.values()]) callSafely('After a tap', call);
  }
}
