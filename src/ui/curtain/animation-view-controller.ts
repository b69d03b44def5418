import { type Point, registered } from '../../engine';
import { BaseViewController } from '../base-view-controller';
import type { AnimationView, CurtainPace, HitId, HitOptions } from './animation-view';

/**
 * Controls the curtain that hides a change of scene, and the bursts that play where resources
 * arrive.
 */
@registered('AnimationViewController')
export class AnimationViewController extends BaseViewController<AnimationView> {
  /**
   * Lowers the curtain. `callback` is called once: when the curtain is down, or at once if the
   * curtain can't be shown.
   */
  playCloseCurtainAnimation(callback: () => void, delay = 0, pace: CurtainPace = 'calm'): void {
    this.playOnView((view) => view.dropCurtain(delay, pace), callback);
  }

  playOpenCurtainAnimation(callback: () => void, delay = 0, pace: CurtainPace = 'calm'): void {
    this.playOnView((view) => view.raiseCurtain(delay, pace), callback);
  }

  /**
   * Whether any part of the curtain is visible, from the start of its fall until it has gone up
   * again.
   */
  curtainAnimating(): boolean {
    return this.loadedView?.isCurtainVisible ?? false;
  }

  /** Plays a burst of light at this point. Returns the id of the burst, or 0 without a view. */
  playHitAnimationAt(worldPoint: Point, options: HitOptions = {}): HitId {
    return this.loadedView?.playHitAnimationAt(worldPoint, options) ?? 0;
  }

  private playOnView(play: (view: AnimationView) => Promise<unknown>, callback: () => void): void {
    this.showView(undefined, (_, ok) => {
      if (ok && this.view) void play(this.view).then(callback);
      else callback();
    });
  }
}
