import { AudioPath } from '../core/audio-path';
import { registered } from '../engine';
import { BaseViewController } from '../ui';
import type { TutorialView } from './overlay/tutorial-view';

/** The overlay through which every guide shows itself. */
@registered('TutorialViewController')
export class TutorialViewController extends BaseViewController<TutorialView> {
  override readonly sounds = [AudioPath.SFX_SPEECHBUBBLE];
  private onComing: (() => void) | null = null;

  /** Null while its prefab is on its way, and while it is closed. */
  get shown(): TutorialView | null {
    return this.view?.isValid() && this.view.isActive() ? this.view : null;
  }

  /** So that no guide has to wait for it. */
  preload(): void {
    this.loadAfterStart(0);
  }

  /** At once if it is there, else as it begins to come in. */
  whenSeen(callback: () => void): void {
    this.onComing = this.shown ? null : callback;
    if (this.shown) callback();
  }

  override viewWillAppear(): void {
    this.onComing?.();
    this.onComing = null;
  }

  /** Touches reach the game at once; what is seen fades, unless the next guide takes it over. */
  clearView(): void {
    if (this.shown) this.shown.fadeOutAndClose();
    else this.hideView();
  }
}
