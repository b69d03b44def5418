/*
 * Measures the script time that the engine's tweens, skeletons and timers take, without a game.
 * Each case sets its objects going, then the clock is stepped by hand and the steps are timed. The
 * cases share one stage and one clock, so each has to clear away what it started, or the next
 * would pay for it.
 */
import '../../src/engine/host/node/environment';
import { Texture } from 'pixi.js';
import type { BoneKeys, SkeletonData } from '../../src/engine/assets/format';
import { Frame } from '../../src/engine/draw/frame';
import { Rig } from '../../src/engine/motion/rig';
import { Skeleton } from '../../src/engine/motion/skeleton';
import { tween } from '../../src/engine/motion/tween';
import { tweens } from '../../src/engine/motion/tweens';
import { Node } from '../../src/engine/scene/node';
import { stage } from '../../src/engine/stage';
import { clock } from '../../src/engine/time/clock';
import { timers } from '../../src/engine/time/timers';
import { type Measurements, ms, timeOf } from './measure';

const nodes = (count: number): Node[] =>
  Array.from({ length: count }, () => {
    const node = new Node();
    node.parent = stage.root;
    return node;
  });

/** Script time of a frame with what `begin` sets going; no picture is drawn. */
async function frameTime(begin: () => void): Promise<number> {
  // Setting up stays outside the timed part. `timeOf` adds 100 warm-up runs to the 500, so the
  // clock advances 600 / 60 = 10 seconds.
  begin();
  const time = await timeOf(() => clock.step(1 / 60), 500);
  stage.root.destroyAllChildren();
  clock.step(1);
  return time;
}

/** Bones in a chain of limbs, each with a picture, a turn and a shift. */
function swayingRig(count: number): Rig {
  // The parent of bone i is bone (i - 1) >> 1, so 1 and 2 hang on 0, and 3 and 4 on 1. For bone 0
  // the index is -1, which gives undefined: it is the root. Fifteen bones make four full levels.
  const names = Array.from({ length: count }, (_, index) => `bone${index}`);
  const bones = names.map((name, index) => ({ name, parent: names[(index - 1) >> 1], x: 10 }));
  // Both tracks end on the value they began with, so a repeat has no jump.
  const sway: BoneKeys = {
    angle: [
      [0, -10, 'sineInOut'],
      [0.5, 10, 'sineInOut'],
      [1, -10],
    ],
    y: [
      [0, 0],
      [0.3, 5],
      [1, 0],
    ],
  };
  const data: SkeletonData = {
    bones,
    skins: { default: Object.fromEntries(names.map((name) => [name, { frame: name }])) },
    animations: {
      sway: { duration: 1, bones: Object.fromEntries(names.map((name) => [name, sway])) },
    },
  };
  // Every picture name gets the same white texture, so no image has to be loaded.
  return new Rig('swaying', data, (name) => new Frame(name, Texture.WHITE));
}

export const measurements: Measurements = {
  '2,000 nodes moved by tweens, a frame': async () => ({
    value: await frameTime(() => {
      // The tweens must repeat: a single pass lasts 2 seconds, so after 120 of the 600 steps there
      // would be nothing left to measure.
      for (const node of nodes(2000)) {
        tween(node)
          .to(1, { x: 100, y: 50 }, { easing: 'sineOut' })
          .by(1, { x: 10 })
          .repeatForever()
          .start();
      }
    }),
    unit: 'ms',
    goal: 1,
  }),
  '200 tweens made, started and stopped': async () => {
    const targets = nodes(200);
    const value = await timeOf(() => {
      for (const node of targets) {
        tween(node)
          .to(0.3, { x: 9 })
          .call(() => {})
          .start();
      }
      // The nodes are reused by every run, so their tweens are stopped each time and can't pile
      // up. The step of 0 lets the clock run without time passing.
      for (const node of targets) tweens.stopAllOf(node);
      clock.step(0);
    });
    return ms(value, 1);
  },
  '50 skeletons of 15 bones, a frame': async () => {
    const rig = swayingRig(15);
    const value = await frameTime(() => {
      for (const node of nodes(50)) {
        const skeleton = node.addComponent(Skeleton);
        skeleton.data = rig;
        skeleton.animation = 'sway';
      }
    });
    return ms(value, 0.5);
  },
  '500 waiting timers, a frame': async () => {
    // Timers don't hang on the stage, so clearing it in `frameTime` doesn't remove them. That is
    // why their handles are kept and cancelled afterwards.
    const handles = Array.from({ length: 500 }, () => timers.loop(1e6, 1, () => {}));
    const value = await frameTime(() => {});
    for (const handle of handles) timers.cancel(handle);
    return ms(value, 0.05);
  },
};
