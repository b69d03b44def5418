/*
 * Drives a RoomObjectParent with a tiny rig, a loader that fails once, and a clock that is moved
 * by hand. The tests check which animation the skeleton has after loading, building and hiding.
 */
import { beforeEach, expect, it } from 'vitest';
import { clock, Node, Rig, Skeleton, stage } from '../../engine';
import type { SkeletonData } from '../../engine/assets/format';
import { RoomObjectParent } from './room-object-parent';

/**
 * With a duration of 0 the idle loop plays the animation once and sets no timer for a repeat.
 */
const still = { duration: 0, bones: {} };
const data: SkeletonData = {
  bones: [],
  skins: {},
  animations: {
    UnbuildIdle: still,
    NormalIdle1: still,
    NormalIdle2: { duration: 2, bones: {} },
    Upgrade1: { duration: 1, bones: {} },
    Upgrade2: { duration: 1, bones: {} },
    Complete: { duration: 1, bones: {} },
  },
};

let group: RoomObjectParent;
let skeleton: Skeleton;
let loads: number;

beforeEach(() => {
  stage.root.destroyAllChildren();
  const node = new Node('sofa');
  node.parent = stage.root;
  skeleton = node.addComponent(Skeleton);
  group = node.addComponent(RoomObjectParent);
  group.objectIds = ['11', '12'];
  loads = 0;
  group.loader = {
    loadRoomObjectSkeletonData: async () => {
      // Compares the count before it grows, so the first call in each test fails and later ones
      // succeed.
      if (loads++ === 0) throw new Error('offline');
      return new Rig('sofa', data, () => null);
    },
  };
});

const wait = async (seconds: number) => {
  // Runs the frames without a real delay: 0.5 seconds are 30 frames. The await then lets waiting
  // promise callbacks run.
  for (let frame = 0; frame < seconds * 60; frame++) clock.runFrame(1 / 60);
  await Promise.resolve();
};

/**
 * Gets past the planned first failure for tests that only need a loaded skeleton.
 */
const load = () => group.loadSpineResource().catch(() => group.loadSpineResource());

it('loads a skeleton again after a failure, but never twice at the same time', async () => {
  await expect(group.loadSpineResource()).rejects.toThrow('offline');
  await Promise.all([group.loadSpineResource(), group.loadSpineResource()]);
  // One failed call, and one that the two simultaneous callers share.
  expect(loads).toBe(2);
});

it.each([
  ['nothing', [], 'UnbuildIdle'],
  ['only objects of others', ['21'], 'UnbuildIdle'],
  ['the first object', ['21', '11'], 'NormalIdle1'],
  ['all', ['12', '11'], 'NormalIdle2'],
])(
  'shows the state after %s was built, even if that is known before the skeleton is loaded',
  async (_, built, name) => {
    // Without data this only stores the level; load() starts the idle loop again once the rig is
    // there.
    group.playIdleAnimation(built);
    await load();
    expect(skeleton.animation).toBe(name);
  },
);

it('plays the idle animation of the new object after the animation in which it appears', async () => {
  await load();
  const built = group.playUpgradeAnimation('12');
  expect(skeleton.animation).toBe('Upgrade2');
  await wait(1.1);
  await built;
  expect(skeleton.animation).toBe('NormalIdle2');
});

it('resolves at once if the group is hidden while an object appears, or was hidden before', async () => {
  await load();
  const built = group.playUpgradeAnimation('11');
  await wait(0.5);
  group.node.active = false;
  await built;
  await group.playUpgradeAnimation('12');
  group.node.active = true;
  // The second call returned without playing, but had already set the level to 2, which the idle
  // loop uses when the node is enabled again.
  expect(skeleton.animation).toBe('NormalIdle2');
});
