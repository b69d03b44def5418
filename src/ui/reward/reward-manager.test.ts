/*
 * Checks what a sprite shows while a reward's own picture is slow, is requested again, or fails at
 * first. The pictures come from a stubbed slot and the common atlas is mocked, so the tests decide
 * when each load ends. Timeouts and the delayed emptying of the sprite depend on frames that the
 * tests run themselves.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { Logger } from '../../core/logger';
import { stubSlot } from '../../core/stub-port';
import { type Atlas, clock, type Frame, Node, Sprite } from '../../engine';
import { createTestFrame } from '../../engine/draw/test-colors';
import { openScreen } from '../../engine/host/node/open-screen';
import { pbMsg } from '../../protocol/messages';
import { rewardPictures } from './reward-define';
import { UNKNOWN } from './reward-icons';
import { RewardManager, setRewardPicture } from './reward-manager';

const type = pbMsg.EnRewardType.REWARD_TYPE_MERGE_ITEM;

test('a reward whose picture loads slowly shows a wrapped gift until the picture arrives', async () => {
  const [gift, plant] = [createTestFrame(['r']), createTestFrame(['g'])];
  // Merge items have no common icon name, so the fallback asks the atlas for `UNKNOWN`.
  const atlas = { frame: (name: string) => (name === UNKNOWN ? gift : null) } as Atlas;
  vi.spyOn(RewardManager, 'loadCommonAtlas').mockResolvedValue(atlas);
  onTestFinished(() => void vi.restoreAllMocks());
  let arrive = (_: Frame): void => {};
  let picture = new Promise<Frame>((resolve) => {
    arrive = resolve;
  });
  // Reads the variable at each call, so a promise assigned later applies to the next load.
  stubSlot(rewardPictures, { [type]: () => picture });

  const sprite = new Node('icon').addComponent(Sprite);
  const shown = setRewardPicture(
    sprite,
    pbMsg.RewardItem.create({ type, itemId: 'plant', amount: 1 }),
  );
  clock.runFrame(0.5);
  expect(sprite.frame).toBeNull();
  // Now 1.5 seconds have passed, which is more than the one second that a reward's own picture
  // gets.
  clock.runFrame(1);
  await vi.waitFor(() => expect(sprite.frame).toBe(gift));
  arrive(plant);
  await shown;
  expect(sprite.frame).toBe(plant);

  // The picture doesn't blink when the same reward is shown again, and it disappears when another
  // reward is shown.
  const again = setRewardPicture(
    sprite,
    pbMsg.RewardItem.create({ type, itemId: 'plant', amount: 1 }),
  );
  expect(sprite.frame).toBe(plant);
  await again;
  // Emptying was planned for the next frame. This frame shows that the arrival of the picture
  // cancelled it.
  clock.runFrame(0.1);
  expect(sprite.frame).toBe(plant);
  picture = new Promise(() => {});
  void setRewardPicture(sprite, pbMsg.RewardItem.create({ type, itemId: 'stone', amount: 1 }));
  // The new picture never arrives, so the sprite is emptied. After only 0.1 seconds, the gift
  // isn't due yet.
  clock.runFrame(0.1);
  expect(sprite.frame).toBeNull();
});

test('a picture that fails to load is requested again as long as its reward is shown', async () => {
  const screen = await openScreen();
  const plant = createTestFrame(['g']);
  // Without the atlas there is no gift either, so the sprite can only get its picture from a
  // repeated request.
  vi.spyOn(RewardManager, 'loadCommonAtlas').mockRejectedValue(new Error('offline'));
  vi.spyOn(Logger, 'warn').mockImplementation(() => {});
  onTestFinished(() => void vi.restoreAllMocks());
  const load = vi.fn().mockRejectedValueOnce(new Error('offline')).mockResolvedValue(plant);
  stubSlot(rewardPictures, { [type]: load });
  const sprite = new Node('icon').addComponent(Sprite);
  await screen.runUntilSettled(
    setRewardPicture(sprite, pbMsg.RewardItem.create({ type, itemId: 'plant', amount: 1 })),
  );
  expect(sprite.frame).toBe(plant);
});
