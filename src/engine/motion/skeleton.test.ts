/*
 * Plays a small skeleton on the stage and checks where its sprites stand, which events arrive and
 * how the promises settle. Each test gets a new node and Skeleton, while the stage and the clock
 * are shared. Time passes only through clock.runFrame, so positions can be calculated exactly from
 * the keys. Events are collected in `heard`, where an added exclamation mark means that an
 * animation or a round of it has ended.
 */
import { Matrix, Texture } from 'pixi.js';
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import type { SkeletonData } from '../assets/format';
import { faults } from '../base/errors';
import { Frame } from '../draw/frame';
import { Node } from '../scene/node';
import { picture } from '../scene/picture';
import { stage } from '../stage';
import { clock } from '../time/clock';
import { framePace } from '../time/frame-pace';
import { Rig } from './rig';
import { Skeleton } from './skeleton';

/**
 * The lid hangs on the body, so it rests at x 10, y 20 and 90 degrees. Its order is 0 and the
 * body's is 1, which puts its sprite first. The events of "open" are unsorted on purpose, to test
 * the sorting in Rig.
 */
const chest: SkeletonData = {
  bones: [
    { name: 'body', x: 10, order: 1 },
    { name: 'lid', parent: 'body', y: 20, angle: 90 },
    { name: 'gem', parent: 'lid', x: 5, picture: '' },
  ],
  skins: {
    default: { body: { frame: 'body' }, lid: { frame: 'lid' }, shine: { frame: 'shine' } },
    gold: { lid: { frame: 'gold-lid' } },
  },
  animations: {
    open: {
      duration: 1,
      mix: 0,
      bones: {
        lid: {
          angle: [
            [0, 0],
            [1, 90],
          ],
          opacity: [
            [0, 255],
            [0.5, 127.5, 'step'],
            [1, 0],
          ],
        },
        gem: { picture: [[0.5, 'shine']] },
      },
      events: [
        { time: 1, name: 'done' },
        { time: 0, name: 'creak' },
        { time: 0.5, name: 'flash' },
      ],
    },
    idle: {
      duration: 0.5,
      mix: 0.2,
      bones: {
        body: {
          x: [
            [0, 0],
            [0.5, 10],
          ],
        },
      },
    },
    nod: { duration: 1, mix: 0, bones: { body: { y: [[0, 3]] } } },
  },
};

/**
 * Every name gets a frame, so a picture is hidden here only if the skins have no attachment for
 * it.
 */
const frames = (name: string) => new Frame(name, Texture.WHITE);
let skeleton: Skeleton;
let heard: string[];

beforeEach(() => {
  stage.root.destroyAllChildren();
  const node = new Node('chest');
  node.parent = stage.root;
  skeleton = node.addComponent(Skeleton);
  skeleton.data = new Rig('chest', chest, frames);
  heard = [];
  skeleton.events.on('event', (name) => heard.push(name));
  skeleton.events.on('complete', (name) => heard.push(`${name}!`));
});
// Without this, the replaced isResting and the silenced fault report would carry over into later
// tests.
afterEach(() => vi.restoreAllMocks());

/** The sprite of the lid, which is drawn first. */
const lid = () => skeleton.node.view.children[0]!.children[0]!;
/** Position of the lid, and its angle in degrees. */
const place = () =>
  [lid().x, -lid().y, (-lid().skew.y * 180) / Math.PI].map(
    (value) => Math.round(value * 1e6) / 1e6,
  );

describe('skeleton', () => {
  it("places the bones' pictures as the animation says, and in the setup pose after a reset", () => {
    expect(place()).toEqual([10, 20, 90]);
    skeleton.play(0, 'open');
    // Half of the angle key, 45, is added to the resting 90 degrees. The opacity is 127.5 / 255.
    clock.runFrame(0.5);
    expect(place()).toEqual([10, 20, 135]);
    expect(lid().alpha).toBeCloseTo(0.5, 6);
    // At 0.9 seconds the angle is 90 + 81. The opacity stays at 0.5 because its key at 0.5 seconds
    // is a step.
    clock.runFrame(0.4);
    expect(place()).toEqual([10, 20, 171]);
    expect(lid().alpha).toBeCloseTo(0.5, 6);
    skeleton.resetPose();
    expect(place()).toEqual([10, 20, 90]);
  });

  it('asks for a new frame on a resting screen only when a slow movement has become visible', () => {
    // On a screen that isn't resting, lateUpdate would mark the node as changed in any case.
    vi.spyOn(framePace, 'isResting', 'get').mockReturnValue(true);
    skeleton.play(0, 'idle', true);
    const isAskedAfter = (seconds: number) => {
      picture.changed = false;
      clock.runFrame(seconds);
      return picture.changed;
    };
    clock.runFrame(0);
    // Updates the transforms, as drawing would do.
    for (const sprite of skeleton.node.view.children[0]!.children) sprite.updateLocalTransform();
    // The body moves 20 units a second, so its movement becomes visible only in the third frame.
    expect([0.01, 0.01, 0.01].map(isAskedAfter)).toEqual([false, false, true]);
    // Moves the skeleton out of the screen.
    const world = vi.spyOn(skeleton.node.view.children[0]!, 'worldTransform', 'get');
    // The next frame moves the body by 2 units, which would be visible on the screen. Beside it,
    // both the last and the new place are out of sight, so the movement doesn't count.
    world.mockReturnValue(new Matrix().translate(2000, 0));
    expect(isAskedAfter(0.1)).toBe(false);
  });

  it('reports all events and ends of a long frame in order', () => {
    skeleton.play(0, 'open');
    skeleton.queue(0, 'idle', true);
    // "open" takes 1 second and two rounds of "idle" take another. The remaining 0.2 seconds of
    // the third round move the body by 4, from 10 to 14.
    clock.runFrame(2.2);
    expect(heard).toEqual(['creak', 'flash', 'done', 'open!', 'idle!', 'idle!']);
    expect(skeleton.animation).toBe('idle');
    expect(lid().x).toBeCloseTo(14, 6);
  });

  it('ends a loop only after a full round, and not before the delay of the next animation', () => {
    skeleton.play(0, 'idle', true);
    skeleton.queue(0, 'open', false, 0.7);
    // The delay is over at 0.7 seconds, but the second round lasts until 1.0. "open" starts then,
    // and at 1.2 seconds only its first event has come.
    for (let i = 0; i < 12; i++) clock.runFrame(0.1);
    expect(heard).toEqual(['idle!', 'idle!', 'creak']);
  });

  it('lets a listener start another animation during an event', () => {
    skeleton.events.on('event', (name) => {
      // Replacing "open" in the middle of the long frame drops the rest of it, so neither "done"
      // nor its end is reported.
      if (name === 'flash') skeleton.play(0, 'idle');
    });
    skeleton.play(0, 'open');
    clock.runFrame(3);
    clock.runFrame(3);
    expect(heard).toEqual(['creak', 'flash', 'idle!']);
  });

  it('moves smoothly from the previous pose into a new animation', () => {
    skeleton.play(0, 'open');
    clock.runFrame(0.9);
    skeleton.play(0, 'idle');
    clock.runFrame(0.1);
    // The mix of "idle" takes 0.2 seconds, so half of each pose counts after 0.1: x lies between
    // 10 and 12, and the angle between 171 and 90.
    expect(place()).toEqual([11, 20, 130.5]);
    clock.runFrame(0.1);
    expect(place()).toEqual([14, 20, 90]);
  });

  it('plays several tracks at once, and one of them can be cleared alone', () => {
    skeleton.play(0, 'idle', true);
    skeleton.play(1, 'nod');
    clock.runFrame(0.25);
    // "idle" has moved the body by 5 in x and "nod" by 3 in y, and the lid follows both. Without
    // track 1, y returns to its resting value.
    expect(place()).toEqual([15, 23, 90]);
    skeleton.clearTrack(1);
    clock.runFrame(0.05);
    expect(place()).toEqual([16, 20, 90]);
  });

  it("reports the end even of an animation that doesn't exist, and of any animation without data", async () => {
    const report = vi.spyOn(faults, 'report').mockImplementation(() => {});
    // An inactive node shows that the end comes from the timer set in findAnimationOrEmpty and
    // doesn't depend on the component's update.
    skeleton.node.active = false;
    const missing = skeleton.playOnce('dance', 'idle');
    clock.runFrame(0.1);
    expect(await missing).toBe(true);
    expect(skeleton.animation).toBe('idle');
    skeleton.data = null;
    skeleton.play(0, 'open');
    clock.runFrame(0.1);
    expect(heard).toEqual(['dance!', 'open!']);
    expect(report).toHaveBeenCalledTimes(2);
  });

  it('resolves the promise of an animation that was played, replaced, or whose node was destroyed', async () => {
    const replaced = skeleton.playOnce('open');
    const played = skeleton.playOnce('open');
    clock.runFrame(1);
    const orphaned = skeleton.playOnce('open');
    skeleton.node.destroy();
    const late = skeleton.playOnce('open');
    // Promise.all also proves that none of the four promises stays open. The last one was
    // requested after the node was destroyed.
    expect(await Promise.all([replaced, played, orphaned, late])).toEqual([
      false,
      true,
      false,
      false,
    ]);
  });

  it("shows a bone's picture only if the skin has it and the animation has named it", () => {
    const pictures = () =>
      skeleton.node.view.children[0]?.children.filter(({ visible }) => visible).length;
    // Only body and lid are visible, because the gem's empty name isn't in a skin. From 0.5
    // seconds on, the gem shows "shine", which "gold" lacks and the default skin supplies.
    expect(pictures()).toBe(2);
    skeleton.skin = 'gold';
    skeleton.play(0, 'open');
    clock.runFrame(0.6);
    expect(pictures()).toBe(3);
  });

  it.each([
    ['a parent that comes later', { bones: [{ name: 'a', parent: 'b' }] }, '"b"'],
    ['two bones of one name', { bones: [{ name: 'a' }, { name: 'a' }] }, '"a"'],
    ['an unknown bone', { animations: { go: { duration: 1, bones: { c: {} } } } }, '"c"'],
  ])('refuses %s', (_fault, wrong, name) => {
    // Each case replaces one part of the valid chest. Bones are checked before animations, so the
    // first two cases fail there although the animations name bones that are gone.
    expect(() => new Rig('cat', { ...chest, ...wrong } as SkeletonData, frames)).toThrow(
      new RegExp(`Skeleton "cat".*${name}`),
    );
  });
});
