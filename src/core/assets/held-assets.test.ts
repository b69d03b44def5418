/*
 * Follows assets through `HeldAssets` while a replaced `AssetsManager` records loads and releases.
 * The test itself decides when each load ends, so it can release an asset that is still on its
 * way.
 */
import { expect, test } from 'vitest';
import { setHost } from '../../engine';
import { NodeHost } from '../../engine/host/node/node-host';
import { setupFreshRules } from '../setup-rules';
import { AssetsManager } from './assets-manager';
import { HeldAssets } from './held-assets';

test('an asset is loaded once, tried again after a failure, and released even if it arrives too late', async () => {
  setHost(new NodeHost());
  setupFreshRules([]);
  const loads: { path: string; end: (isThere: boolean) => void }[] = [];
  const released: string[] = [];
  Object.assign(AssetsManager.instance, {
    loadAssetAsync: (path: string) =>
      new Promise<void>((resolve, reject) =>
        loads.push({ path, end: (isThere) => (isThere ? resolve() : reject('lost')) }),
      ),
    releaseAsset: (path: string) => released.push(path),
  });
  const assets = new HeldAssets();
  const first = assets.load('room', 'atlas');
  // Getting the same promise shows that the second request joins the first load.
  expect(assets.load('room', 'atlas')).toBe(first);
  loads[0]?.end(false);
  await expect(first).rejects.toBe('lost');

  const second = assets.load('room', 'atlas');
  const other = assets.load('map', 'atlas');
  // The function picks what to keep: "map" stays, and "room" is let go. As "room" is still
  // loading, its release must wait until it arrives.
  assets.release((path) => path === 'map');
  expect(released).toEqual([]);
  // The first load has already failed, so only the other two are ended.
  for (const { end } of loads.slice(1)) end(true);
  await Promise.all([second, other]);
  expect([loads.map(({ path }) => path), released]).toEqual([['room', 'room', 'map'], ['room']]);
});
