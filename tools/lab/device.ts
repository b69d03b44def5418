import { writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { setTimeout as sleep } from 'node:timers/promises';
import type { CDPSession } from 'playwright-core';
import { GamePage } from '../../tests/browser/game-page';
import type { Point } from '../../tests/browser/played-page';

/** The game puts this in front of every name under which it stores something in a browser. */
export const STORAGE_PREFIX = 'osmanthus-lane/';

/** Texts in a phone's storage. */
export type Texts = readonly (readonly [name: string, text: string])[];

/** Path of a node, or a point on the page. */
type Place = string | Point;

interface Setup {
  readonly folder: string;
  readonly screen: { readonly width: number; readonly height: number };
  /** Pixels per point of the screen. */
  readonly density: number;
  readonly number: number;
  readonly texts: Texts;
  /** Milliseconds by which the phone's clock is ahead of this machine's. */
  readonly ahead: number;
}

declare global {
  interface Window {
    /** Controls what the page sees of the world: the time, and whether it is in the background. */
    lab?: {
      ahead: number;
      isHidden: boolean;
      /** Stops the game until `resumeTime` is called. */
      stopTime(): void;
      resumeTime(): void;
    };
  }
}

/**
 * Prepares the page before the game starts: the stored texts, the clock and the canvas. After a
 * reload, it keeps the texts that the game has stored, because they are newer than `texts`.
 */
function setUpPage({ ahead, texts, prefix }: Setup & { prefix: string }): void {
  if (location.origin === 'null') return;
  const key = 'lab/ahead';
  if (localStorage.getItem(key) === null) {
    localStorage.setItem(key, String(ahead));
    for (const [name, text] of texts) localStorage.setItem(prefix + name, text);
  }
  // Without a graphics card, drawing smooth edges would take four times as long.
  const { getContext } = HTMLCanvasElement.prototype;
  HTMLCanvasElement.prototype.getContext = function (
    this: HTMLCanvasElement,
    kind: string,
    more: object,
  ) {
    return Reflect.apply(getContext, this, [kind, { ...more, antialias: false }]);
  } as typeof getContext;
  const nextFrame = requestAnimationFrame.bind(window);
  const realTime = performance.now.bind(performance);
  /** Milliseconds for which the game has been stopped so far, and when the current stop began. */
  let stoppedTime = 0;
  let stoppedAt: number | null = null;
  const waiting: FrameRequestCallback[] = [];
  const time = () => (stoppedAt ?? realTime()) - stoppedTime;
  performance.now = time;
  const { get: happenedAt } = Object.getOwnPropertyDescriptor(Event.prototype, 'timeStamp') ?? {};
  Object.defineProperty(Event.prototype, 'timeStamp', {
    get: function (this: Event) {
      return happenedAt?.call(this) - stoppedTime;
    },
  });
  window.requestAnimationFrame = (draw) =>
    nextFrame(() => (stoppedAt === null ? draw(time()) : waiting.push(draw)));

  const world = {
    ahead: Number(localStorage.getItem(key)),
    isHidden: false,
    stopTime() {
      stoppedAt ??= realTime();
    },
    resumeTime() {
      if (stoppedAt !== null) stoppedTime += realTime() - stoppedAt;
      stoppedAt = null;
      for (const draw of waiting.splice(0)) window.requestAnimationFrame(draw);
    },
  };
  window.lab = world;
  const RealDate = Date;
  const now = () => RealDate.now() + world.ahead;
  globalThis.Date = new Proxy(RealDate, {
    construct: (target, args) => Reflect.construct(target, args.length > 0 ? args : [now()]),
    get: (target, name) => (name === 'now' ? now : Reflect.get(target, name)),
  });
  Object.defineProperty(Document.prototype, 'hidden', { get: () => world.isHidden });
  const { get } = IDBObjectStore.prototype;
  IDBObjectStore.prototype.get = function (this: IDBObjectStore, key) {
    // While `delayFiles` is in use, the game must not find the files that it downloaded before.
    const isGone =
      localStorage.getItem('lab/noFiles') && /^(bundles\/|start-files)/.test(String(key));
    return get.call(this, isGone ? 'none' : key);
  };
}

/** A phone with its browser, and the fingers that touch it. */
export class Device {
  /** The fingers on the screen, in the order in which the script lists them. */
  private fingers: readonly Finger[] = [];
  private fingerCount = 0;
  /** Matches the addresses of the files that `delayFiles` holds back. */
  private delayedFiles: RegExp | null = null;

  private constructor(
    readonly game: GamePage,
    private readonly devtools: CDPSession,
    private readonly setup: Setup,
  ) {}

  static async open(address: string, setup: Setup): Promise<Device> {
    const game = await GamePage.launch({ isNew: true, isRookie: true });
    const { page } = game;
    await page.setViewportSize(setup.screen);
    // The compiled script calls a helper, `__name`, that a page doesn't have.
    await page.addInitScript('globalThis.__name = (named) => named');
    await page.addInitScript(setUpPage, { ...setup, prefix: STORAGE_PREFIX });
    const devtools = await page.context().newCDPSession(page);
    // Usually fewer pixels than on a real phone: without a graphics card, drawing them takes most
    // of the time.
    const metrics = { ...setup.screen, deviceScaleFactor: setup.density, mobile: true };
    await devtools.send('Emulation.setDeviceMetricsOverride', metrics);
    await page.goto(address);
    return new Device(game, devtools, setup);
  }

  evaluate: GamePage['evaluate'] = (script, argument) =>
    this.game.evaluate(script, argument as never);

  async setHidden(isHidden: boolean): Promise<void> {
    await this.evaluate((hidden) => {
      if (window.lab) window.lab.isHidden = hidden;
      document.dispatchEvent(new Event('visibilitychange'));
    }, isHidden);
  }

  async setClockAhead(milliseconds: number): Promise<void> {
    await this.evaluate((ms) => {
      if (window.lab) window.lab.ahead = ms;
      localStorage.setItem('lab/ahead', String(ms));
    }, milliseconds);
  }

  /** Stops the game's time, so that the page needs no processor while nobody uses it. */
  stopTime(): Promise<void> {
    return this.evaluate(() => window.lab?.stopTime());
  }

  async resumeTime(clockAhead: number): Promise<void> {
    await this.setClockAhead(clockAhead);
    await this.evaluate(() => window.lab?.resumeTime());
  }

  scriptTools() {
    const { game } = this;
    const { page } = game;
    const touch = (type: string, points: Point[]) => {
      const on = this.fingers;
      const isStill = ({ x, y }: Point) => on.find((finger) => finger.x === x && finger.y === y);
      const before = (point: Point, index: number) =>
        type === 'touchEnd' ? isStill(point) : on[index];
      this.fingers = points.map((point, index) => {
        const id = before(point, index)?.id ?? this.fingerCount++;
        return { ...point, id };
      });
      const isLeft = ({ id }: Finger) => this.fingers.some((finger) => finger.id === id);
      const lifted = points.length > 0 ? on.filter((finger) => !isLeft(finger)) : [];
      return this.devtools.send('Input.dispatchTouchEvent', {
        type: type as 'touchStart',
        touchPoints: [...(type === 'touchEnd' ? lifted : this.fingers)],
      });
    };
    const place = async (what: Place) =>
      typeof what === 'string' ? await game.waitFor(what) : what;
    return {
      game,
      page,
      ready: () => game.waitUntilReady(),
      /** Taps quickly on a point, or on the centre of a node even if something else covers it. */
      tap: async (what: Place) => game.tap(await place(what)),
      /** Waits until the node can be tapped, and closes what covers it. */
      tapOn: (path: string) => game.tapOn(path),
      /** Taps on the same place several times, with `seconds` between two taps. */
      tapRepeatedly: async (what: string, times = 3, seconds = 0.08) => {
        const point = await place(what);
        for (let time = 0; time < times; time++) {
          await game.tap(point);
          await sleep(seconds * 1000);
        }
      },
      drag: async (from: Place, to: Place) => game.drag(await place(from), await place(to)),
      /**
       * Touches with several fingers: touch('touchStart', [a, b]), touch('touchMove', …),
       * touch('touchEnd', [fingers that stay]).
       */
      touch,
      /**
       * Lists the buttons and scrolling lists that a tap can reach now, with their positions and
       * paths.
       */
      controls: () =>
        game.evaluate(() =>
          (window.game?.controls?.() ?? []).map(
            ({ path, x, y, scrolls }) =>
              `${Math.round(x)},${Math.round(y)} ${path}${scrolls ? ` scrolls ${scrolls}` : ''}`,
          ),
        ),
      text: (path: string) => game.evaluate((at) => window.game?.text?.(at) ?? null, path),
      where: (path: string) => game.evaluate((at) => window.game?.where?.(at) ?? null, path),
      views: () => game.evaluate(() => window.game?.views?.().open),
      items: () => game.evaluate(() => window.game?.items?.()),
      guideStep: () => game.evaluate(() => window.game?.guideStep?.() ?? null),
      picture: async (name: string) => {
        const { folder, number } = this.setup;
        const path = join(folder, `${name}${number > 1 ? `-${number}` : ''}.png`);
        await page.screenshot({ path });
        return path;
      },
      film: (name: string, seconds: number, during?: () => Promise<unknown>) =>
        this.film(name, seconds, during),
      offline: (isOffline: boolean) => page.context().setOffline(isOffline),
      /** Delays every request to the server by `seconds`. 0 ends the delay. */
      delayRequests: async (seconds: number) => {
        await page.unroute('**/*');
        if (seconds > 0) {
          await page.route('**/*', async (route) => {
            if (route.request().method() === 'POST') await sleep(seconds * 1000);
            await route.continue().catch(() => {});
          });
        }
      },
      /**
       * Delays the download of files whose address matches `which`. `Infinity` blocks these files,
       * and 0 ends the delay. Until then, the game also can't find the files that it downloaded
       * before.
       */
      delayFiles: async (seconds: number, which = /\/(app|content|assets)\//) => {
        if (this.delayedFiles) await page.unroute(this.delayedFiles);
        this.delayedFiles = seconds > 0 ? which : null;
        await game.evaluate((isSlow) => {
          if (isSlow) localStorage.setItem('lab/noFiles', 'true');
          else localStorage.removeItem('lab/noFiles');
        }, seconds > 0);
        if (seconds === 0) return;
        await page.route(which, async (route) => {
          if (seconds === Infinity) return route.abort();
          await sleep(seconds * 1000);
          await route.continue().catch(() => {});
        });
      },
      /** Makes the processor slower by this factor. */
      slowProcessor: (times: number) =>
        this.devtools.send('Emulation.setCPUThrottlingRate', { rate: times }),
      /** Ends the app without notice, as a phone's system does, then opens it again. */
      kill: async () => {
        await game.evaluate(() => {
          for (const sign of ['visibilitychange', 'pagehide']) {
            addEventListener(sign, (event) => event.stopImmediatePropagation(), true);
          }
        });
        await page.goto(page.url());
      },
      reload: () => page.reload(),
      setHidden: (isHidden: boolean) => this.setHidden(isHidden),
    };
  }

  /**
   * Saves every frame of the screen as a JPEG file, whose name ends with the frame's time in
   * milliseconds. Returns the names of the files.
   */
  private async film(
    name: string,
    seconds: number,
    during: () => Promise<unknown> = async () => {},
  ): Promise<string[]> {
    const { devtools } = this;
    const names: string[] = [];
    let start = 0;
    const save = ({ data, metadata, sessionId }: FilmFrame) => {
      const time = (metadata.timestamp ?? 0) * 1000;
      start ||= time;
      const file = `${name}-${String(Math.round(time - start)).padStart(5, '0')}.jpg`;
      writeFileSync(join(this.setup.folder, file), Buffer.from(data, 'base64'));
      names.push(file);
      void devtools.send('Page.screencastFrameAck', { sessionId });
    };
    devtools.on('Page.screencastFrame', save);
    await devtools.send('Page.startScreencast', { format: 'jpeg', quality: 70 });
    try {
      await Promise.all([sleep(seconds * 1000), during()]);
    } finally {
      await devtools.send('Page.stopScreencast');
      devtools.off('Page.screencastFrame', save);
    }
    return names;
  }
}

interface Finger extends Point {
  readonly id: number;
}

interface FilmFrame {
  readonly data: string;
  readonly metadata: { readonly timestamp?: number };
  readonly sessionId: number;
}
