import { type Point, registered } from '../../engine';
import { BaseViewController } from '../base-view-controller';
import type { AnimationView, CurtainPace, HitOptions } from './animation-view';

/** The curtain that hides a change of scene, and the bursts where resources arrive. */
@registered('AnimationViewController')
export class AnimationViewController extends BaseViewController<AnimationView> {
  /** Calls back once: when the curtain is down, or at once if there is none. */
  playCloseCurtainAnimation(callback: () => void, delay = 0, pace: CurtainPace = 'calm'): void {
    this.playOnView((view) => view.dropCurtain(delay, pace), callback);
  }

  playOpenCurtainAnimation(callback: () => void, delay = 0, pace: CurtainPace = 'calm'): void {
    this.playOnView((view) => view.raiseCurtain(delay, pace), callback);
  }

  /** From the start of its fall until it is gone again. */
  curtainAnimating(): boolean {
    return this.loadedView?.isCurtainVisible ?? false;
  }

  playHitAnimationAt(worldPoint: Point, options: HitOptions = {}): number {
    return this.loadedView?.playHitAnimationAt(worldPoint, options) ?? 0;
  }

  private playOnView(play: (view: AnimationView) => Promise<unknown>, callback: () => void): void {
    this.showView(undefined, (_, ok) => {
      if (ok && this.view) void play(this.view).then(callback);
      else callback();
    });
  }
}
