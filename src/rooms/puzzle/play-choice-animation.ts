/*
 * Plays a puzzle's animations by looking up a function for the animation's type in a table. The
 * functions wait for `delay`, then change the target if it still exists. Failures end as warnings,
 * so a broken animation doesn't stop the puzzle or the animations that run beside it.
 */
import { AssetsManager } from '../../core/assets/assets-manager';
import { Logger } from '../../core/logger';
import {
  type Frame,
  FrameAnimation,
  fade,
  type Node,
  Skeleton,
  Sprite,
  timers,
  uiSound,
} from '../../engine';
import { RoomResourceLoader } from '../model/room-resource-loader';
import { type ChoiceAnimation, RoomPuzzleAnimationType } from './puzzle-data';

type Play = (animation: ChoiceAnimation, target: Node, roomId: string) => Promise<void>;

/**
 * Works without its class, because the method names `RoomResourceLoader` itself instead of using
 * `this`.
 */
const inRoom = RoomResourceLoader.roomResourcePathWithId;

/**
 * Waits if `seconds` is above 0. Check afterwards that the target still exists, because the room
 * may have been removed meanwhile.
 */
async function sleepIfAny(seconds = 0): Promise<void> {
  if (seconds > 0) await timers.sleep(seconds);
}

/**
 * Doesn't wait for the skeleton's animation to end: a `delay` of 0.5 and a `keep` of 2 resolve
 * after 2.5 seconds, even for a loop.
 */
async function playSkeleton(skeleton: Skeleton, { name = '', loop, delay, keep }: ChoiceAnimation) {
  await sleepIfAny(delay);
  if (!skeleton.isValid) return;
  fade(skeleton.node, true);
  skeleton.play(0, name, loop);
  await sleepIfAny(keep);
}

const kinds: Readonly<Record<RoomPuzzleAnimationType, Play>> = {
  [RoomPuzzleAnimationType.OBJECT_SPINE]: async (animation, target) => {
    const skeleton = target.getComponent(Skeleton);
    if (skeleton) await playSkeleton(skeleton, animation);
  },

  [RoomPuzzleAnimationType.SINGLE_SPINE]: async (animation, target, roomId) => {
    const { file } = animation;
    if (!file) return;
    const path = inRoom(roomId, `-spines/${file}/${file}`);
    // The room's loader holds the skeleton until the room is released, so nothing is released
    // here.
    const data = await RoomResourceLoader.roomLoaderWithId(roomId).loadRoomObjectSkeletonData(path);
    if (!target.isValid) return;
    const skeleton = target.getComponent(Skeleton) ?? target.addComponent(Skeleton);
    skeleton.data = data;
    await playSkeleton(skeleton, animation);
  },

  [RoomPuzzleAnimationType.SCRIPT_FRAME]: async (animation, target, roomId) => {
    const { file, name = '', frameRate = 12, loop, delay, keep } = animation;
    if (!file) return;
    const path = inRoom(roomId, `textures/${file}`);
    const atlas = await AssetsManager.instance.loadAtlasAsync(path);
    const frames: Frame[] = [];
    // Stops at the first gap in the numbers: with a1, a2 and a4 in the atlas, only a1 and a2 are
    // played.
    for (
      let next = atlas.frame(`${name}1`);
      next;
      next = atlas.frame(`${name}${frames.length + 1}`)
    )
      frames.push(next);
    await sleepIfAny(delay);
    if (target.isValid && frames.length > 0) {
      const sprite = target.getComponent(Sprite) ?? target.addComponent(Sprite);
      const player = target.getComponent(FrameAnimation) ?? target.addComponent(FrameAnimation);
      sprite.sizeMode = 'raw';
      player.play({ frames, rate: frameRate, loop });
      await sleepIfAny(keep);
      // The target may have gone during `keep`. Otherwise its picture is cleared before the atlas
      // is released.
      if (target.isValid) {
        player.stop();
        sprite.frame = null;
      }
    }
    AssetsManager.release(path, 'atlas');
  },

  [RoomPuzzleAnimationType.NODE_VISIBLE]: async ({ nodeVisible = false, delay }, target) => {
    // Sets the opposite state first, so that the change can be seen: with `nodeVisible` true and a
    // `delay` of 1, the target is hidden for a second and then appears.
    target.active = !nodeVisible;
    await sleepIfAny(delay);
    if (target.isValid) target.active = nodeVisible;
  },
};

/**
 * Plays an animation of a puzzle. Resolves when the animation has ended, or at once if it can't be
 * played.
 */
export async function playChoiceAnimation(
  animation: ChoiceAnimation,
  roomId: string,
): Promise<void> {
  const { type, target, sound, soundDelay } = animation;
  const play = kinds[type];
  if (!play) {
    Logger.warn('[RoomPuzzleView] 暂不支持的动画类型', type);
    return;
  }
  // The sound isn't awaited and doesn't need a target, so it neither prolongs the animation nor
  // depends on it.
  if (sound) void sleepIfAny(soundDelay).then(() => uiSound.play(sound));
  if (!target?.isValid) return;
  // Turning the failure into a warning keeps `Promise.all` below from rejecting before the other
  // animations have ended.
  await play(animation, target, roomId).catch((error) =>
    Logger.warn('An animation of a puzzle failed and was skipped:', error),
  );
}

/** Plays all animations at the same time. Resolves when the longest has ended. */
export async function playAnimationsTogether(
  animations: readonly ChoiceAnimation[] | undefined,
  roomId: string,
): Promise<void> {
  await Promise.all((animations ?? []).map((animation) => playChoiceAnimation(animation, roomId)));
}
