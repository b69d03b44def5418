/*
 * Checks that `Portrait` balances its loads and releases when requests overlap, fail or outlive
 * their node.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { remoteFrames } from '../../core/assets/remote-frames';
import { Node } from '../../engine';
import { createTestFrame } from '../../engine/draw/test-colors';
import { Portrait } from './portrait';

test('a reused row shows only its latest player, and releases every picture that it has loaded', async () => {
  // Holds one entry for each load that hasn't been released, so a picture loaded twice has to be
  // released twice.
  const held: string[] = [];
  let isOffline = false;
  vi.spyOn(remoteFrames, 'load').mockImplementation(async (url) => {
    if (isOffline || url === 'gone') throw new Error('404');
    held.push(url);
    return createTestFrame(['r']);
  });
  vi.spyOn(remoteFrames, 'release').mockImplementation((url) => held.splice(held.indexOf(url), 1));
  onTestFinished(() => void vi.restoreAllMocks());
  const node = new Node('avatar').setSize(128, 128);
  const portrait = node.addComponent(Portrait);
  const show = async (...urls: string[]) => {
    await Promise.all(urls.map((url) => portrait.show(url)));
    return [node.children.length, ...held];
  };

  // The first load of "mei" finishes while "mei" is wanted again, so it is shown. The loads of
  // "lan" and the second "mei" are released.
  expect(await show('mei', 'lan', 'mei')).toEqual([1, 'mei']);
  expect(await show('gone')).toEqual([0]);
  isOffline = true;
  expect(await show('mei')).toEqual([0]);
  isOffline = false;
  // Works only because the failed attempt forgot its address; otherwise `show` would return early.
  expect(await show('mei')).toEqual([1, 'mei']);
  expect(await show('lan')).toEqual([1, 'lan']);
  const late = portrait.show('mei');
  // Destroying the node clears the wanted address, so the late picture is released instead of
  // shown.
  node.destroy();
  await late;
  expect(held).toEqual([]);
});
