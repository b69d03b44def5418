/*
 * Turns the callbacks of the two curtain animations into promises, so that callers can await the
 * end of each.
 */
import { Entry } from '../core/entry';
import { AnimationViewController } from '../ui/curtain/animation-view-controller';

export const closeCurtain = (): Promise<void> =>
  new Promise((done) => Entry.require(AnimationViewController).playCloseCurtainAnimation(done));

export const openCurtain = (): Promise<void> =>
  new Promise((done) => Entry.require(AnimationViewController).playOpenCurtainAnimation(done));
