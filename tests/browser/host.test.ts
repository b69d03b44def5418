/*
 * Runs the engine's browser host in a real Chromium, on a small page that is built and served once
 * for all tests. The tests share one `GamePage` and run in order, so each starts with the page as
 * the previous one left it. Most of the work happens inside the page, through `evaluate`, while
 * this process sends touches, takes pictures and plays the server at the other end. A test that
 * changes the page or its size has to restore it for the next one.
 */
import { createServer, type ServerResponse } from 'node:http';
import type { AddressInfo } from 'node:net';
import { fileURLToPath } from 'node:url';
import sharp from 'sharp';
import { build, type PreviewServer, preview } from 'vite';
import { afterAll, beforeAll, describe, expect, onTestFinished, test } from 'vitest';
import type { Node } from '../../src/engine';
import type { BrowserHost } from '../../src/engine/host/browser/browser-host';
import type { DeviceFiles } from '../../src/engine/storage/device-files';
import { browsers } from './browsers';
import { GamePage } from './game-page';

/**
 * These two exist only in the page, where `host-page/main.ts` puts them on `window`. Use them only
 * in functions that `evaluate` runs there.
 */
declare const host: BrowserHost;
declare const square: Node;

const root = fileURLToPath(new URL('host-page', import.meta.url));
const outDir = fileURLToPath(new URL('../../build/host-page', import.meta.url));

describe.skipIf(!browsers.chromium.find())('the engine in a browser', () => {
  let server: PreviewServer;
  let game: GamePage;
  let address: string;

  beforeAll(async () => {
    const common = { root, configFile: false, logLevel: 'error' } as const;
    // The output folder is outside `root`, and Vite empties such a folder only when told to. The
    // target must allow `await` at the top level of a module, which the page's script uses.
    await build({ ...common, build: { outDir, emptyOutDir: true, target: 'es2022' } });
    // With port 0, the system picks a free port, so the address is known only once the server
    // runs.
    server = await preview({ ...common, build: { outDir }, preview: { port: 0 } });
    address = server.resolvedUrls?.local[0] ?? '';
    // With `isNew`, `open` doesn't try to create a player's record, for which this server has no
    // answer.
    game = await GamePage.launch({ isNew: true });
  });
  afterAll(async () => {
    // Both can still be undefined here if `beforeAll` failed halfway.
    await game?.close();
    await server?.close();
  });

  /**
   * Whether the screen is red at the square's position, so the square was drawn in the right place.
   */
  const isDrawn = async (): Promise<boolean> => {
    const { x, y } = await game.page.evaluate(() => ({ x: square.x, y: square.y }));
    const picture = sharp(await game.savePicture('browser-host'));
    const { width, height } = await picture.metadata();
    // The engine's space is 750 units wide and its y grows upwards, while y in a picture grows
    // downwards. In a picture of 780 × 1688 pixels, the scale is 1.04, so the square at (375, 400)
    // is looked up at left 390 and top 1688 - 416 = 1272.
    const scale = width / 750;
    const place = { left: Math.round(x * scale), top: Math.round(height - y * scale) };
    const pixel = await picture
      .extract({ ...place, width: 1, height: 1 })
      .raw()
      .toBuffer();
    // The white background also has a red value of 255, so only the green value tells the two
    // apart.
    return pixel[0] === 255 && pixel[1] === 0;
  };

  test('draws a node that a finger moves, also after the graphics memory was lost', async () => {
    await game.open(address);
    expect(await isDrawn()).toBe(true);
    // The finger starts on the square: 400 units are 208 points on a page 390 points wide, and 844
    // - 208 = 636. Moving up by 400 points adds 400 × 750 / 390 ≈ 769 units, which takes y from
    // 400 to 1169.
    await game.drag({ x: 195, y: 636 }, { x: 195, y: 236 });
    expect(await game.page.evaluate(() => Math.round(square.y))).toBe(1169);
    expect(await isDrawn()).toBe(true);

    await game.loseAndRestoreContext();
    expect(await isDrawn()).toBe(true);
  });

  test('reloads the page if the browser never gives the graphics memory back', async () => {
    // Starts to listen before the context is lost, as the reload could otherwise be over before
    // anyone waits for it.
    const begun = game.page.waitForEvent('load');
    await game.page.evaluate(() => {
      const canvas = document.querySelector('canvas') as HTMLCanvasElement;
      canvas.getContext('webgl2')?.getExtension('WEBGL_lose_context')?.loseContext();
    });
    await begun;
    await game.waitUntilReady();
    expect(await isDrawn()).toBe(true);
  });

  test('on a phone held sideways, counts only the part of the camera notch that covers the canvas', async () => {
    const devtools = await game.page.context().newCDPSession(game.page);
    const insets = { top: 0, right: 40, bottom: 20, left: 40 };
    await devtools.send('Emulation.setSafeAreaInsetsOverride', { insets });
    const lookAt = (margin: string) =>
      game.page.evaluate(async (margin) => {
        const canvas = document.querySelector('canvas') as HTMLCanvasElement;
        Object.assign(canvas.style, { width: '200px', marginLeft: margin });
        window.dispatchEvent(new Event('resize'));
        // Waits for the host's own event, not the window's, before reading the safe area.
        await new Promise((resized) => host.events.once('resize', () => resized(null)));
        return host.surface.safeArea;
      }, margin);
    // The canvas covers the points 95 to 295 of 390, so the 40 points on either side don't reach
    // it. With a margin of 10, it covers 10 to 210, and the left inset overlaps it by 40 - 10 =
    // 30.
    expect(await lookAt('95px')).toEqual({ ...insets, left: 0, right: 0 });
    expect(await lookAt('10px')).toEqual({ ...insets, left: 30, right: 0 });
    // The changed insets end with this session. Opening the page again then removes the styles
    // that were set on the canvas.
    await devtools.detach();
    await game.open(address);
  });

  test('reports a new safe area when a system bar appears, even if the page keeps its size', async () => {
    const devtools = await game.page.context().newCDPSession(game.page);
    const insets = { top: 59, right: 0, bottom: 34, left: 0 };
    await devtools.send('Emulation.setSafeAreaInsetsOverride', { insets });
    // No resize is sent here, so the host has to notice the change by itself. That may take a
    // moment, hence the polling.
    await expect.poll(() => game.page.evaluate(() => host.surface.safeArea)).toEqual(insets);
    await devtools.detach();
  });

  test('keeps texts and files after a restart', async () => {
    await game.page.evaluate(async () => {
      host.preferences.write('coins', '5');
      await host.files.write('bundles/a/1', new Uint8Array([1, 2]));
      await host.files.write('bundles/b/2', new Uint8Array([3]));
    });
    // Loading the page again discards all that it held in memory, so the values read below come
    // from the browser's storage.
    await game.open(address);
    const kept = await game.page.evaluate(async () => {
      const bytes = await host.files.read('bundles/a/1');
      // Removed between reading and listing, so the list must contain only the other file.
      await host.files.remove('bundles/a/1');
      return [host.preferences.read('coins'), bytes?.join(), await host.files.list('bundles/')];
    });
    expect(kept).toEqual(['5', '1,2', ['bundles/b/2']]);
  });

  test('keeps files in memory while the database does not answer', async () => {
    const kept = await game.page.evaluate(async () => {
      const { open } = IDBFactory.prototype;
      // A bare `EventTarget` accepts listeners but fires nothing, so the request to open the
      // database neither succeeds nor fails.
      IDBFactory.prototype.open = () => new EventTarget() as IDBOpenDBRequest;
      // The import above is only a type, so the class itself has to come from the object in the
      // page.
      const files = new (host.files.constructor as typeof DeviceFiles)('silent');
      await files.write('bundles/a/1', new Uint8Array([1, 2]));
      // Later tests use the same page and need the real function.
      IDBFactory.prototype.open = open;
      return (await files.read('bundles/a/1'))?.join();
    });
    expect(kept).toBe('1,2');
  });

  /** Starts a server that records the paths of all requests. */
  async function openPeer(reply: (response: ServerResponse) => void) {
    const asked: (string | undefined)[] = [];
    const peer = createServer(({ url }, response) => {
      // Recorded before the reply, so that requests which get no answer are listed, too.
      asked.push(url);
      reply(response);
    });
    await new Promise<void>((open) => peer.listen(0, open));
    onTestFinished(() => {
      // `close` alone waits for open connections, and some tests leave requests unanswered.
      peer.closeAllConnections();
      peer.close();
    });
    return { asked, url: `http://localhost:${(peer.address() as AddressInfo).port}` };
  }

  test('a save that is sent while the page closes still arrives, even if all connections are busy', async () => {
    // This server doesn't answer, so each connection stays busy until the page goes away.
    const { asked, url } = await openPeer(() => {});
    await game.page.evaluate((url) => {
      // Browsers open at most six connections to one server, so these requests keep the next one
      // waiting.
      for (let turn = 0; turn < 6; turn++) void fetch(`${url}/busy`).catch(() => {});
      const save = { url: `${url}/save`, method: 'POST', form: { data: 'x' } } as const;
      // Opening the page again below hides the old one, and only then is the save sent. Its answer
      // doesn't matter, so a failure is ignored.
      host.events.once('hide', () => host.network.request(save).catch(() => {}));
    }, url);
    await game.open(address);
    await expect.poll(() => asked, { timeout: 10_000 }).toContain('/save');
  });

  test('sends a message before files that are still waiting for a connection', async () => {
    // The other port makes this a different origin, whose replies the page may read only with this
    // header.
    const headers = { 'Access-Control-Allow-Origin': '*' };
    const { asked, url } = await openPeer((response) => {
      setTimeout(() => response.writeHead(200, headers).end(), 200);
    });
    await game.page.evaluate(async (url) => {
      const names = Array.from({ length: 20 }, (_, index) => `${url}/file${index}`);
      const files = names.map((file) => host.network.request({ url: file }));
      const save = { url: `${url}/save`, method: 'POST', form: { data: 'x' } } as const;
      await Promise.all([host.network.request(save), ...files]);
    }, url);
    // Up to six files can be on their way before the save, which puts it at index 6 at the latest.
    // It can't be missing, because the page has waited for its reply.
    expect(asked.indexOf('/save')).toBeLessThan(7);
  });

  const entry = {
    text: 'a',
    area: { x: 20, y: 700, width: 300, height: 40 },
    fontSize: 24,
    maxLength: 3,
  };

  test('lets the player enter text, and reports the end only once', async () => {
    // Not awaited yet, because the promise resolves only when the text field closes.
    const told = game.page.evaluate(
      (entry) =>
        new Promise<string[]>((resolve) => {
          const texts: string[] = [];
          host.editText({
            ...entry,
            onChange: (text) => texts.push(text),
            onClose: () => resolve([...texts, 'closed']),
          });
        }),
      entry,
    );
    await game.page.locator('input:focus').waitFor();
    // The field starts with "a" and takes three characters, so "b" and "c" each report a change
    // and "d" is dropped.
    await game.page.keyboard.type('bcd');
    // Safari sends this key code when the player confirms a Chinese text with Enter. The field must
    // stay open.
    await game.page.locator('input').evaluate((field) => {
      field.dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter', keyCode: 229 }));
    });
    expect(await game.page.locator('input').count()).toBe(1);
    // This point is outside the field, which starts at y 700, so the tap closes it.
    await game.tap({ x: 100, y: 100 });
    expect(await told).toEqual(['ab', 'abc', 'closed']);
    expect(await game.page.locator('input').count()).toBe(0);
    expect(game.errors).toEqual([]);
  });

  test('keeps the canvas at its size when a keyboard shrinks the page, and moves it up so that the text field stays visible', async () => {
    const size = game.page.viewportSize() as { width: number; height: number };
    const canvas = () => game.page.locator('canvas').boundingBox();
    const before = await canvas();
    await game.page.evaluate((entry) => {
      // Functions can't be passed to `evaluate` as arguments, so the callbacks are written here
      // and not in `entry`.
      host.editText({ ...entry, onChange: () => {}, onClose: () => {} });
    }, entry);
    await game.page.setViewportSize({ ...size, height: 400 });
    // The field ends at 700 + 40 = 740 and has to stay 100 points above the lower edge of the
    // page, now at 400. The canvas therefore moves to -440, and the field to 700 - 440 = 260.
    await expect.poll(canvas).toEqual({ ...before, y: 400 - 100 - 740 });
    expect(await game.page.locator('input').boundingBox()).toMatchObject({ y: 260, height: 40 });
    await game.tap({ x: 100, y: 100 });
    // Closing the field is enough to move the canvas back, even while the page is still small.
    await expect.poll(canvas).toEqual(before);
    await game.page.setViewportSize(size);
    // The canvas is held by an inline style until the page has its full height again.
    await expect.poll(() => game.page.locator('canvas[style*=fixed]').count()).toBe(0);
    expect(await canvas()).toEqual(before);
  });
});
