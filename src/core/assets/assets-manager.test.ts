/*
 * Runs `AssetsManager` against a content server that exists only in memory: `respond` answers each
 * request from `served` and notes it in `asked`, so that tests can count downloads. The bundles
 * are published and the content is chosen once for all tests, because `AssetBundleInfoChecker`
 * keeps its choice in static members. Each test then gets a new host, screen and manager. Time
 * passes only through the screen, which is how the tests reach the rounds of the release loop.
 */
import { createHash } from 'node:crypto';
import { createCanvas } from '@napi-rs/canvas';
import { afterEach, beforeAll, beforeEach, describe, expect, it } from 'vitest';
import { bundles, type HttpReply, type HttpRequest, setHost } from '../../engine';
import { NodeHost } from '../../engine/host/node/node-host';
import { Screen } from '../../engine/host/node/open-screen';
import { Logger } from '../logger';
import { AssetBundleInfoChecker } from './asset-bundle-info-checker';
import { AssetsManager } from './assets-manager';
import { remoteFrames } from './remote-frames';

const md5 = (text: string): string => createHash('md5').update(text).digest('hex');

const served = new Map<string, Uint8Array>();
let asked: string[] = [];
/** While this promise is set and pending, the server doesn't reply. */
let held: Promise<void> | null = null;

const respond = async ({ url }: HttpRequest): Promise<HttpReply> => {
  // Shortens the URL of a bundle's index to the bundle's name, such as `remote_shop`, and leaves
  // other URLs whole. This happens before the wait below, so requests that are held back count
  // too.
  asked.push(url.replace(/^.*\/([^/]+)_.{5}\/index\.json$/, '$1'));
  await held;
  const bytes = served.get(url);
  return { status: bytes ? 200 : 404, bytes: bytes ?? new Uint8Array() };
};

const serve = (url: string, text: string): void => {
  served.set(url, new TextEncoder().encode(text));
};

/**
 * Publishes a bundle that contains one text asset named "text". Returns its line for the bundle
 * list.
 */
function publish(name: string, needs: readonly string[] = []): string {
  const folder = name.replace('_', '/');
  const assets = [{ type: 'text', path: 'text', data: name }];
  const index = JSON.stringify({ format: 1, name, folder, assets });
  const version = md5(index).slice(0, 5);
  serve(`http://content/web/remote/${name}_${version}/index.json`, index);
  return `${name}|${version}|${JSON.stringify(needs)}|1|true|false`;
}

let screen: Screen;
let assets: AssetsManager;

beforeAll(async () => {
  Logger.divert(() => {});
  const list = [
    publish('remote_common'),
    publish('remote_shop', ['remote_common']),
    publish('remote_room', ['remote_common']),
    publish('remote_broken', ['remote_common', 'remote_nowhere']),
  ].join('\n');
  // The build line contains the hashes of both bundle lists, and the packaged lists below have the
  // same hashes in their file names. The bundles must therefore be published first.
  const build = `web|game|http://content||${md5('')}|${md5(list)}|app|1|1|5|`;
  serve('http://content/web/bundle_build.txt', build);
  const packaged: Record<string, string> = {
    'bundle_build.txt': build,
    [`bundle_infos_${md5('')}.txt`]: '',
    [`remote_bundle_infos_${md5(list)}.txt`]: list,
  };
  // Only this host needs packaged files, because they are read while the content is chosen. They
  // include no bundle, so every bundle comes from `respond`.
  const host = newHost();
  host.readPackaged = async (file) => ({
    status: 200,
    bytes: new TextEncoder().encode(packaged[file]),
  });
  await AssetBundleInfoChecker.start();
});

function newHost(): NodeHost {
  const host = new NodeHost({ network: respond });
  setHost(host);
  return host;
}

beforeEach(() => {
  screen = new Screen(newHost());
  asked = [];
  assets = new AssetsManager();
});

// Loaded bundles are shared by all managers. If they stayed, the next test would find them in
// memory and send no requests.
afterEach(() => assets.onDestroy());

const text = (bundle: string): Promise<string> => assets.loadTextAsync(`remote/${bundle}/text`);

describe('AssetsManager', () => {
  it('loads a shared bundle only once, and unloads it after its last asset is released', async () => {
    assets.startReleaseLoop();
    const loads = Promise.all([text('shop'), text('shop'), text('room'), text('common')]);
    const values = ['remote_shop', 'remote_shop', 'remote_room', 'remote_common'];
    expect(await screen.runUntilSettled(loads)).toEqual(values);
    expect(asked.sort()).toEqual(['remote_common', 'remote_room', 'remote_shop']);

    assets.releaseAsset('remote/common/text', 'text');
    assets.releaseAsset('remote/room/text', 'text');
    assets.releaseAsset('remote/shop/text', 'text');
    // Long enough for one more round of the loop, which runs every 8 seconds. The room goes, but
    // the shop still has one user and itself needs the common bundle.
    screen.wait(8.1);
    expect(values.map((name) => bundles.get(name) !== null)).toEqual([true, true, false, true]);
    assets.releaseAsset('remote/shop/text', 'text');
    // Allows two rounds, because the common bundle is given back only when the shop is unloaded,
    // and that round may have passed it already.
    screen.wait(16.1);
    expect(values.some((name) => bundles.get(name))).toBe(false);
  });

  it('unloads a bundle by force although one of its assets is in use, and can load it again', async () => {
    await screen.runUntilSettled(text('shop'));
    assets.forceReleaseBundle('remote_shop');
    expect(bundles.get('remote_shop')).toBeNull();
    expect(await screen.runUntilSettled(text('shop'))).toBe('remote_shop');
  });

  it('loads an asset completely, even if its last user releases it at any moment meanwhile', async () => {
    await screen.runUntilSettled(text('shop'));
    // Each pass adds one use and gives one back, so one use is left at its end. At moment 0 the
    // release comes before the new load has retained the asset, which then briefly has no user.
    for (let moment = 0; moment < 6; moment++) {
      const next = text('shop');
      for (let step = 0; step < moment; step++) await null;
      assets.releaseAsset('remote/shop/text', 'text');
      await screen.runUntilSettled(next);
      expect(bundles.get('remote_shop')?.getLoaded('text', 'text')).not.toBeNull();
    }
  });

  it("limits how many bundles load at once, but doesn't delay a bundle that another one needs", async () => {
    let arrive = (): void => {};
    held = new Promise((resolve) => {
      arrive = resolve;
    });
    // Even with a limit of 0 one bundle may load. The shop takes that place, the common bundle is
    // let through because the shop needs it, and the room has to wait.
    assets.setMaxBundleLoadCount(0);
    const loads = Promise.all([text('shop'), text('room'), text('common')]);
    await screen.runUntilSettled(new Promise((resolve) => setImmediate(resolve)));
    expect(asked.sort()).toEqual(['remote_common', 'remote_shop']);
    arrive();
    // Requests that are already waiting hold the promise itself and needed `arrive()`. This line
    // only lets later ones, such as that for the room, pass without a wait.
    held = null;
    expect(await screen.runUntilSettled(loads)).toHaveLength(3);
  });

  it.each([
    ['remote/x', 'Asset path is not valid: remote/x'],
    ['remote/nowhere/text', 'BundleInfo for remote_nowhere not found.'],
    ['remote/broken/text', 'BundleInfo for remote_nowhere not found.'],
    ['remote/common/gone', 'The bundle "remote_common" has no text gone.'],
  ])('reports why loading "%s" fails, and leaves no bundle loaded', async (path, message) => {
    const told: unknown[] = [];
    assets.loadText(path, (...outcome) => told.push(outcome));
    await expect(screen.runUntilSettled(assets.loadTextAsync(path))).rejects.toThrow(message);
    expect(told).toEqual([[false, null, expect.stringContaining(message)]]);
    assets.startReleaseLoop();
    // A new loop has its first round at once, so this short wait is enough to unload a bundle that
    // the failed loads have given back.
    screen.wait(0.1);
    expect(assets.hasAssetBundle('remote_common')).toBe(false);
  });

  it('knows which bundles were downloaded, and deletes outdated ones', async () => {
    const { files } = screen.host;
    const old = ['remote_shop_00000', 'remote_gone_12345'];
    for (const folder of old) await files.write(`bundles/${folder}/index.json`, Buffer.of(0));
    // The outdated folder of the shop doesn't count, because the version is part of the folder
    // name.
    expect(assets.isAssetBundleLoaded('remote/shop/text')).toBe(false);
    await screen.runUntilSettled(assets.preloadAssetBundle('remote/shop'));
    expect(assets.isAssetBundleLoaded('remote/shop/text')).toBe(true);

    await screen.runUntilSettled(assets.deleteObsoleteBundleCachesSoftly());
    // Cuts off the version and the file name. An outdated shop folder that was left would
    // therefore show up as a second `bundles/remote_shop`.
    const folders = (await files.list('')).map((path) => path.replace(/_[^_]+$/, ''));
    expect(folders.sort()).toEqual(['bundles/remote_common', 'bundles/remote_shop']);
  });

  it('loads a remote picture once for all its users, and loads it again after a failure', async () => {
    const url = 'http://portraits/1.png';
    await expect(remoteFrames.load('1.png')).rejects.toThrow('url is invalid');
    await expect(remoteFrames.load(url)).rejects.toThrow('answered 404');
    served.set(url, createCanvas(4, 4).toBuffer('image/png'));
    const [one, other] = [remoteFrames.load(url), remoteFrames.load(url)];
    expect(await one).toBe(await other);
    // Gives back one of two uses, so the picture must stay usable for the other.
    remoteFrames.release(url);
    expect((await one)?.width).toBe(4);
    // Three failed attempts, and a successful one.
    expect(asked.filter((path) => path === url)).toHaveLength(4);
  });
});
