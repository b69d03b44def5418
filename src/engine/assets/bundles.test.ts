/*
 * Tests how bundles and their assets are loaded, shared, released and downloaded, against a
 * content server in memory. Before each test, `common` gets an atlas and `views` gets prefabs that
 * use it, and the screen, server and `Bundles` are new. Loads advance while the screen runs
 * frames, which is why most promises go through `runUntilSettled`. The server's `asked` list tells
 * a download from a read on the device, so several tests empty it before the step that they check.
 */
import { createHash } from 'node:crypto';
import { createCanvas } from '@napi-rs/canvas';
import { beforeEach, describe, expect, it, onTestFinished, vi } from 'vitest';
import type { HttpReply, HttpRequest } from '../host/host';
import { openScreen, type Screen } from '../host/node/open-screen';
import { Component } from '../scene/component';
import { registered } from '../scene/registry';
import { Asset } from './asset';
import { type BundlePlace, Bundles } from './bundles';
import { downloadCache } from './downloads';
import type { AssetEntry, FileEntry } from './format';
import { startFiles } from './start-files';

/**
 * The prefab data below refers to the component by this registered name.
 */
@registered('BundleTestPicture')
class Picture extends Component {
  frame: unknown = null;
}

const md5 = (bytes: Uint8Array): string => createHash('md5').update(bytes).digest('hex');

/**
 * A content server. It creates bundles from their assets, and lists the files that were requested.
 */
class Server {
  /**
   * Holds each file under its plain name, and also under the folder of each bundle that contains
   * it. Requests use the second form.
   */
  readonly files = new Map<string, Uint8Array>();
  /**
   * Names without their folder, in the order of the requests. The indexes of two bundles therefore
   * both appear as "index.json".
   */
  readonly asked: string[] = [];
  /** Can change a reply before it arrives. */
  onTheWay = (reply: HttpReply, _request: HttpRequest): HttpReply => reply;

  readonly respond = async (request: HttpRequest): Promise<HttpReply> => {
    const path = request.url.replace('http://content/', '');
    // Recorded before the lookup, so a request that gets a 404 is listed too.
    this.asked.push(path.replace(/^.*\//, ''));
    const bytes = this.files.get(path);
    const reply = { status: bytes ? 200 : 404, bytes: bytes ?? new Uint8Array() };
    return this.onTheWay(reply, request);
  };

  /**
   * Must be called before `bundle`, which copies the bytes from the plain name to the bundle's
   * folder.
   */
  file(name: string, bytes: Uint8Array): FileEntry {
    this.files.set(name, bytes);
    return { name, size: bytes.byteLength, md5: md5(bytes) };
  }

  bundle(name: string, folder: string, assets: readonly AssetEntry[]): BundlePlace {
    const index = new TextEncoder().encode(JSON.stringify({ format: 1, name, folder, assets }));
    // The version comes from the content of the index, which includes the md5 of each file. A
    // changed file therefore leads to another version and another folder.
    const version = md5(index).slice(0, 5);
    const place = `${name}_${version}`;
    this.files.set(`${place}/index.json`, index);
    for (const { files = [] } of assets) {
      for (const file of files) this.files.set(`${place}/${file.name}`, this.files.get(file.name)!);
    }
    return { name, version, url: `http://content/${place}` };
  }
}

let server: Server;
let screen: Screen;
let bundles: Bundles;
let common: BundlePlace;
let views: BundlePlace;

beforeEach(async () => {
  server = new Server();
  // The screen keeps this `respond` function, so the server must exist first. `onTheWay` is looked
  // up at each request, so a test can replace it later.
  screen = await openScreen({ network: server.respond });
  bundles = new Bundles();
  const page = server.file('page.png', createCanvas(8, 4).toBuffer('image/png'));
  const frames = { star: { page: 0, x: 0, y: 0, width: 4, height: 4 } };
  common = server.bundle('common', 'gameassets/common-5', [
    { type: 'atlas', path: 'common', data: { scale: 1, frames }, files: [page] },
  ]);
  // The part before "#" is the full path of the atlas, and the part after it is the name of a
  // frame in that atlas.
  const star = { $frame: 'gameassets/common-5/common#star' };
  // The atlas must be listed here as well, because a frame reference is looked up only among the
  // assets that the prefab lists in `uses`.
  const uses = ['atlas:gameassets/common-5/common'];
  views = server.bundle('views', 'gameassets/views', [
    ...['one', 'two'].map(
      (path): AssetEntry => ({
        type: 'prefab',
        path,
        data: { name: path, components: [['BundleTestPicture', { frame: star }]] },
        uses,
      }),
    ),
    { type: 'prefab', path: 'egg', data: { name: 'egg' }, uses: ['prefab:gameassets/views/hen'] },
    { type: 'prefab', path: 'hen', data: { name: 'hen' }, uses: ['prefab:gameassets/views/egg'] },
    { type: 'json', path: 'table', data: { a: 1 } },
    { type: 'text', path: 'table', files: [server.file('table.txt', Buffer.from('桂花'))] },
  ]);
});

/**
 * Loads `common` first, because prefabs in `views` can't be loaded while the bundle of their atlas
 * is missing.
 */
const loadBoth = async () => {
  const atlases = await screen.runUntilSettled(bundles.load(common));
  return { atlases, prefabs: await screen.runUntilSettled(bundles.load(views)) };
};

describe('bundles', () => {
  it('loads an asset only once for several callers, after the assets that it uses', async () => {
    const { atlases, prefabs } = await loadBoth();
    const steps: string[] = [];
    const [one, again, two] = await screen.runUntilSettled(
      Promise.all([
        prefabs.load('/one', 'prefab', (done, total, name) =>
          steps.push(`${done}/${total} ${name}`),
        ),
        prefabs.load('one', 'prefab'),
        prefabs.load('two', 'prefab'),
        bundles.load(views),
      ]),
    );
    expect(again).toBe(one);
    // The prefab has no files and uses one asset, so its total is 1. "/one" and "one" lead to the
    // same key and share this load.
    expect(steps).toEqual(['1/1 gameassets/common-5/common']);
    expect(server.asked).toEqual(['index.json', 'index.json', 'page.png']);

    const atlas = atlases.getLoaded('common', 'atlas');
    const frame = one.value.instantiate().component(Picture).frame;
    expect(frame).toBe(atlas?.value.frame('star'));
    // One reference for each of the two prefabs. Loading an asset with `load` adds none for the
    // caller.
    expect(atlas?.referenceCount).toBe(2);
    expect(Asset.ofValue(two.value)).toBe(two);
  });

  it('requests a bundle again if the game ended while it was loading', async () => {
    // The first read never finishes. If its load weren't forgotten, the second request would join
    // it and wait forever too.
    vi.spyOn(downloadCache, 'get').mockReturnValueOnce(new Promise(() => {}));
    void bundles.load(common);
    bundles.forgetPendingLoads();
    expect((await screen.runUntilSettled(bundles.load(common))).name).toBe('common');
  });

  it('requests a bundle at the same time as the bundles that it needs', async () => {
    const get = vi.spyOn(downloadCache, 'get').mockReturnValue(new Promise(() => {}));
    // `downloadCache` is shared by all tests here, so a mock that stays pending would block the
    // later ones.
    onTestFinished(() => get.mockRestore());
    void bundles.load({ ...views, needs: [common] });
    // No read ever finishes, so the second one can begin only if it doesn't wait for the first.
    await screen.runUntil(() => get.mock.calls.length === 2);
  });

  it('reads the files of the last start from a single file, unless that is damaged', async () => {
    const { files } = Object.assign(screen.host, { hasLocalPackage: false });
    const start = async () => {
      // Empties the download cache, so that without a request to the server the files can come
      // only from "start-files".
      for (const path of await downloadCache.list()) await downloadCache.remove(path);
      server.asked.length = 0;
      bundles = new Bundles();
      startFiles.readSavedAndRecord();
      const { prefabs } = await loadBoth();
      await screen.runUntilSettled(prefabs.load('one', 'prefab'));
      await screen.runUntilSettled(startFiles.saveForNextStart());
      // This is the server's own list, which the next call of `start` empties. Each result must be
      // compared before that.
      return server.asked;
    };
    expect(await start()).toEqual(['index.json', 'index.json', 'page.png']);
    expect(await start()).toEqual([]);

    const packed = (await files.read('start-files')) as Uint8Array;
    // Inverts all bits of the last byte, so it surely differs: 15 becomes 240, for example.
    await files.write('start-files', packed.with(-1, ~packed.at(-1)!));
    expect(await start()).toEqual(['index.json', 'index.json', 'page.png']);
  });

  it("doesn't write the saved files of a start again if the next start reads the same ones, even if one is read at the very end", async () => {
    const { files } = Object.assign(screen.host, { hasLocalPackage: false });
    const write = vi.spyOn(files, 'write');
    const start = async () => {
      bundles = new Bundles();
      startFiles.readSavedAndRecord();
      const { prefabs } = await loadBoth();
      // Saving begins before the text is requested, so `table.txt` is read while the saving is
      // already under way.
      const end = startFiles.saveForNextStart();
      await screen.runUntilSettled(Promise.all([end, prefabs.load('table', 'text')]));
      return write.mock.calls.filter(([path]) => path === 'start-files').length;
    };
    expect(await start()).toBe(1);
    // The spy counts over both starts, so a total that is still 1 means that the second start
    // wrote nothing.
    expect(await start()).toBe(1);
  });

  it('distinguishes assets of different types with the same path, and lists what it contains', async () => {
    const { prefabs } = await loadBoth();
    expect((await screen.runUntilSettled(prefabs.load('table', 'json'))).value).toEqual({ a: 1 });
    expect((await screen.runUntilSettled(prefabs.load('table', 'text'))).value).toBe('桂花');
    expect(prefabs.has('/table', 'json')).toBe(true);
    expect(prefabs.has('table', 'prefab')).toBe(false);
    expect(prefabs.paths('text')).toEqual(['table']);
  });

  it('destroys an asset with its last reference, and with it the assets that only this one used', async () => {
    const { atlases, prefabs } = await loadBoth();
    const one = await screen.runUntilSettled(prefabs.load('one', 'prefab'));
    await screen.runUntilSettled(prefabs.load('two', 'prefab'));
    // Leaves one reference: 0 + 1 + 1 - 1. The prefab "two" stays at 0, so `destroyUnusedAssets`
    // destroys it, and the atlas goes from 2 references to 1.
    one.retain().retain().release();
    bundles.destroyUnusedAssets();
    expect(prefabs.getLoaded('two', 'prefab')).toBeNull();
    expect(atlases.getLoaded('common', 'atlas')?.referenceCount).toBe(1);

    one.release();
    expect(one.isValid).toBe(false);
    expect(atlases.getLoaded('common', 'atlas')).toBeNull();
    // Has no effect, because the count is already 0. The prefab can then be loaded anew, since a
    // destroyed asset is removed from its bundle.
    one.release();
    expect((await screen.runUntilSettled(prefabs.load('one', 'prefab'))).isValid).toBe(true);
  });

  it('leaves no asset of a removed bundle, even if one was still loading', async () => {
    const { prefabs } = await loadBoth();
    const late = prefabs.load('one', 'prefab');
    prefabs.remove();
    await expect(screen.runUntilSettled(late)).rejects.toThrow('the bundle "views" was removed');
    expect(bundles.get('views')).toBeNull();
    // The late load had retained the atlas. When it fails, it releases that reference, which was
    // the last one, so the atlas is destroyed as well.
    expect(bundles.get('common')?.getLoaded('common', 'atlas')).toBeNull();
  });

  it.each([
    ['no such asset', 'none', 'The bundle "views" has no prefab none.'],
    [
      'assets that use each other',
      'egg',
      'prefab "gameassets/views/egg" can\'t be loaded: it uses',
    ],
    ['the bundle of a used asset is not there', 'one', 'common-5/common" is not loaded'],
  ])('says why a load fails: %s', async (_, path, message) => {
    // Loads `views` without `common`, which the last case needs. The other two fail before any
    // used asset is requested: "none" has no entry, and "egg" leads through "hen" back to itself.
    const prefabs = await screen.runUntilSettled(bundles.load(views));
    await expect(screen.runUntilSettled(prefabs.load(path, 'prefab'))).rejects.toThrow(message);
  });
});

describe('downloads', () => {
  it('uses the files that it has downloaded before', async () => {
    const { prefabs } = await loadBoth();
    await screen.runUntilSettled(prefabs.load('table', 'text'));
    server.asked.length = 0;
    bundles = new Bundles();
    await screen.runUntilSettled((await loadBoth()).prefabs.load('table', 'text'));
    expect(server.asked).toEqual([]);

    const folder = `views_${views.version}`;
    expect(downloadCache.hasFilesIn(folder)).toBe(true);
    expect(await downloadCache.list()).toContain(`${folder}/table.txt`);
    await downloadCache.clear();
    expect(downloadCache.hasFilesIn(folder)).toBe(false);
    expect(await screen.host.files.list('')).toEqual([]);
  });

  it('downloads a file again if it was damaged on the device', async () => {
    const file = `bundles/common_${common.version}/page.png`;
    // Stores the files but creates no atlas. The later load therefore has to read the damaged
    // copy, instead of returning an atlas from memory.
    await screen.runUntilSettled((await loadBoth()).atlases.downloadAllFiles());
    const whole = await screen.host.files.read(file);
    await screen.host.files.write(file, whole!.slice(0, 20));
    server.asked.length = 0;
    const { atlases } = await loadBoth();
    await screen.runUntilSettled(atlases.load('common', 'atlas'));
    expect(server.asked).toEqual(['page.png']);
    expect(await screen.host.files.read(file)).toEqual(whole);
  });

  it('gets past a damaged copy in a cache, and never stores damaged files', async () => {
    const cut = ({ status, bytes }: HttpReply): HttpReply => ({ status, bytes: bytes.slice(1) });
    // Replies lose their first byte unless the request bypasses caches, so both indexes arrive
    // whole only through such a request.
    server.onTheWay = (reply, { bypassCaches }) => (bypassCaches ? reply : cut(reply));
    const { atlases } = await loadBoth();
    // From here on, bypassing caches doesn't help either, so the load must fail and leave no
    // picture in the download cache.
    server.onTheWay = cut;
    const load = screen.runUntilSettled(atlases.load('common', 'atlas'));
    await expect(load).rejects.toThrow(/common_.{5}\/page\.png: the file arrived damaged/);
    expect((await downloadCache.list()).filter((path) => path.endsWith('.png'))).toEqual([]);

    server.onTheWay = (reply) => reply;
    expect((await screen.runUntilSettled(atlases.load('common', 'atlas'))).isValid).toBe(true);
  });

  it('begins only 5 downloads in one frame, and runs only 10 at the same time', async () => {
    const files = Array.from({ length: 12 }, (_, i) => server.file(`${i}.bin`, Buffer.of(i)));
    // All 12 files belong to one asset, because `downloadAllFiles` requests the files of one asset
    // together but takes the assets one after the other.
    const many = server.bundle('many', 'remote/many', [{ type: 'bytes', path: 'all', files }]);
    const bundle = await screen.runUntilSettled(bundles.load(many));
    const arrivals: (() => void)[] = [];
    const { respond } = server;
    // Replaced only after the index has arrived. From now on, each request waits until the test
    // calls its function in `arrivals`.
    Object.assign(screen.host.network, {
      request: async (request: HttpRequest) => {
        await new Promise<void>((resolve) => arrivals.push(resolve));
        return respond(request);
      },
    });
    const idle = () => new Promise((resolve) => setImmediate(resolve));
    const load = bundle.downloadAllFiles();
    const begun: number[] = [];
    for (let frame = 0; frame < 4; frame++) {
      screen.wait(0);
      await idle();
      begun.push(arrivals.length);
    }
    // Five begin in each of the first two frames. Then ten are running and none has arrived, so
    // the last two have to wait.
    expect(begun).toEqual([5, 10, 10, 10]);
    for (const arrive of arrivals) arrive();
    await idle();
    expect(arrivals).toHaveLength(12);
    // Calls the first ten functions again, which does nothing because their promises are already
    // resolved. Only the last two replies are released here.
    for (const arrive of arrivals) arrive();
    await load;
  });
});
