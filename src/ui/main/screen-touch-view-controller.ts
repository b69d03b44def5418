import { guarded, registered } from '../../engine';
import { BaseViewController } from '../base-view-controller';
import type { ScreenTouchView } from './screen-touch-view';

/** Tells every tap on the screen, whoever gets it. */
@registered('ScreenTouchViewController')
export class ScreenTouchViewController extends BaseViewController<ScreenTouchView> {
  private readonly calls = new Map<number, () => void>();
  private lastHandle = 0;

  /** Gives a handle above 0 for `unRegisterClickEvent`. */
  registerClickEvent(callback: () => void): number {
    this.calls.set(++this.lastHandle, callback);
    return this.lastHandle;
  }

  unRegisterClickEvent(handle: number): void {
    this.calls.delete(handle);
  }

  /** The room is in front again: this view belongs above all that came meanwhile. */
  onRoomViewFocus(): void {
    this.viewManager.resetViewLayer(this);
  }

  /** For the view. */
  onTap(): void {
    for (const call of [...this.calls.values()]) guarded('After a tap', call);
  }
}
