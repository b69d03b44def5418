import { AudioPath } from '../core/audio-path';
import { registered } from '../engine';
import { BaseViewController } from '../ui';
import type { TutorialView } from './overlay/tutorial-view';

/** Opens the overlay that shows all guides. */
@registered('TutorialViewController')
export class TutorialViewController extends BaseViewController<TutorialView> {
  override readonly sounds = [AudioPath.SFX_SPEECHBUBBLE];
  private onComing: (() => void) | null = null;

  /** The overlay; null while it is loading or closed. */
  get shown(): TutorialView | null {
    return this.view?.isValid() && this.view.isActive() ? this.view : null;
  }

  /** Loads the overlay in advance, so that no guide has to wait for it. */
  preload(): void {
    this.preloadAfterStart(0);
  }

  /**
   * Calls `callback` at once if the overlay is visible, and otherwise when it begins to appear. A
   * new call replaces a callback that is still waiting.
   */
  callWhenVisible(callback: () => void): void {
    this.onComing = this.shown ? null : callback;
    if (this.shown) callback();
  }

  override viewWillAppear(): void {
    this.onComing?.();
    this.onComing = null;
  }

  /**
   * Lets touches through to the game at once. The overlay fades out, unless the next guide uses it.
   */
  clearView(): void {
    if (this.shown) this.shown.fadeOutAndClose();
    else this.hideView();
  }
}
