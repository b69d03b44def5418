import { Entry } from '../../core/entry';
import type { CurtainPace } from './animation-view';
import { AnimationViewController } from './animation-view-controller';

const curtain = () => Entry.require(AnimationViewController);

/** Resolves when the curtain hides the screen, or at once if the curtain can't be shown. */
export const closeCurtain = (pace?: CurtainPace): Promise<void> =>
  new Promise((resolve) => curtain().playCloseCurtainAnimation(resolve, 0, pace));

export const openCurtain = (pace?: CurtainPace): Promise<void> =>
  new Promise((resolve) => curtain().playOpenCurtainAnimation(resolve, 0, pace));
