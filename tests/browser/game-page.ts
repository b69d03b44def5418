import { mkdir } from 'node:fs/promises';
import { join } from 'node:path';
import { type Browser, type CDPSession, chromium, type Page } from 'playwright-core';
import { projectFolder } from '../../tools/run/command';
import type { SavedAreas } from '../support/guided-player';
import { findChromium } from './chromium';

export interface Point {
  x: number;
  y: number;
}

/** In ms. Only for what never comes: the machine may have much else to do. */
export const PATIENCE = 90_000;
/** In ms. What covers a node for longer is no curtain, and no window on its way out. */
const COVER_TIME = 2000;
/** In ms. What a tap opens may have to be loaded first. */
const OPENING_TIME = 15_000;
/** Buttons that close any window. */
const WAYS_OUT = ['close_btn', 'ok_btn'];

/** The game on a phone: a page of 390 × 844 points that is touched, not clicked. */
export class GamePage {
  /** What the page reported as errors so far. A test ends by expecting none. */
  readonly errors: string[] = [];

  private constructor(
    private readonly browser: Browser,
    readonly page: Page,
    private readonly devtools: CDPSession,
    /** The level of a player who has yet to get a record in which the guides are seen. */
    private recordLevel: number | null,
  ) {
    page.on('pageerror', (error) => this.errors.push(error.stack ?? error.message));
    page.on('console', (message) => {
      if (message.type() === 'error')
        this.errors.push(`${message.text()} ${message.location().url}`);
    });
  }

  /**
   * Unless told otherwise the player has agreed to the terms before, and `open` finds a record in
   * which every guide is seen. On a small screen the drawing, for which there is no graphics card, holds up nothing.
   */
  static async launch({
    isNew = false,
    isRookie = false,
    isSmall = false,
    level = 1,
  } = {}): Promise<GamePage> {
    const browser = await chromium.launch({
      executablePath: findChromium() ?? undefined,
      args: ['--disable-gpu', '--disable-quic'],
    });
    const page = await browser.newPage({
      viewport: isSmall ? { width: 195, height: 422 } : { width: 390, height: 844 },
      deviceScaleFactor: isSmall ? 1 : 2,
      hasTouch: true,
      isMobile: true,
      locale: 'zh-CN',
    });
    page.setDefaultTimeout(PATIENCE);
    if (!isNew) {
      await page.addInitScript(() => {
        if (location.origin !== 'null') {
          localStorage.setItem('osmanthus-lane/arggered_privacy', 'true');
        }
      });
    }
    return new GamePage(
      browser,
      page,
      await page.context().newCDPSession(page),
      isNew || isRookie ? null : level,
    );
  }

  /** Opens the game and waits until it can be played. The player's first record holds `areas`. */
  async open(address: string, areas?: SavedAreas): Promise<void> {
    if (this.recordLevel) await this.beginAsGuidedPlayer(address, this.recordLevel, areas);
    await this.page.goto(address);
    await this.ready();
  }

  async ready(): Promise<void> {
    await this.page
      .waitForFunction(() => window.game?.ready === true)
      .catch((error: Error) => {
        throw new Error(
          [`The game did not get ready: ${error.message}`, ...this.errors].join('\n'),
        );
      });
  }

  tap({ x, y }: Point): Promise<void> {
    return this.page.touchscreen.tap(x, y);
  }

  /** Waits until a node of the game with that name or path can be seen and stands still. */
  find(path: string): Promise<Point> {
    return this.untilStill(path, () => this.look('where', path));
  }

  /** Waits until the node takes taps and stands still. Windows that have opened over it are closed. */
  async tapOn(path: string): Promise<void> {
    await this.tap(await this.uncovered(path));
  }

  /**
   * Taps the first of these buttons that takes taps, until the goal does. Pop-ups may come at any time.
   * No button is tapped again soon: the second tap would land in the window that the first one opens.
   */
  async goTo(goal: string, buttons: readonly string[] = []): Promise<void> {
    let last: { readonly button: string; readonly time: number } | null = null;
    await this.uncovered(goal, async () => {
      if (last && Date.now() - last.time > OPENING_TIME) last = null;
      const button = await this.tapFirstOf(buttons.filter((one) => one !== last?.button));
      if (button) last = { button, time: Date.now() };
      else if (!last) await this.tapFirstOf(WAYS_OUT, goal);
      await this.page.waitForTimeout(500);
    });
  }

  /** Closes the windows that open by themselves, until none has come for five seconds. */
  async closePopUps(): Promise<void> {
    for (let quiet = 0; quiet < 10; quiet++) {
      await this.page.waitForTimeout(500);
      if (await this.tapFirstOf(WAYS_OUT)) quiet = -1;
    }
  }

  /** From the room to the board; settles when that can be played. */
  async openBoard(): Promise<void> {
    await this.tapOn('items/board');
    await this.find('ware_house_entry');
    await this.page.waitForFunction(() => !window.game?.where?.('tab_bar'));
  }

  /** One finger goes down at `from`, moves on a straight line and is lifted at `to`. */
  async drag(from: Point, to: Point, steps = 10): Promise<void> {
    await this.stroke(from, to, steps);
    await this.lift();
  }

  /** The same, but the finger stays down. */
  async stroke(from: Point, to: Point, steps = 10): Promise<void> {
    await this.touch('touchStart', [from]);
    for (let step = 1; step <= steps; step++) {
      const part = step / steps;
      const x = from.x + (to.x - from.x) * part;
      const y = from.y + (to.y - from.y) * part;
      await this.touch('touchMove', [{ x, y }]);
    }
  }

  lift(): Promise<void> {
    return this.touch('touchEnd', []);
  }

  /** Does what the finger of a guide shows, until the step of that id is on the screen. Returns the steps done. */
  async followGuideTo(last: string): Promise<string[]> {
    const done = new Set<string>();
    for (let end = Date.now() + PATIENCE; Date.now() < end; ) {
      await this.find('rims/rim');
      const step = await this.page.evaluate(() => window.game?.guideStep?.());
      const [from, to] = step?.points ?? [];
      if (!step || !from) continue;
      if (step.id === last) return [...done];
      if (!done.has(step.id)) end = Date.now() + PATIENCE;
      done.add(step.id);
      await (to ? this.drag(from, to) : this.tap(from));
    }
    throw new Error(`The guide does not go on after ${[...done].join(', ')}.`);
  }

  /** Takes the graphics memory away, as phones do in the background, and lets two frames be drawn. */
  async loseContext(): Promise<void> {
    await this.page.evaluate(async () => {
      const canvas = document.querySelector('canvas') as HTMLCanvasElement;
      const context = canvas.getContext('webgl2')?.getExtension('WEBGL_lose_context');
      if (!context) throw new Error('This browser cannot lose a context.');
      context.loseContext();
      await new Promise((lost) => canvas.addEventListener('webglcontextlost', lost));
      await new Promise(requestAnimationFrame);
      context.restoreContext();
      await new Promise((back) => canvas.addEventListener('webglcontextrestored', back));
      await new Promise(requestAnimationFrame);
      await new Promise(requestAnimationFrame);
    });
  }

  /** The browser has never seen the game. */
  async forget(): Promise<void> {
    const origin = new URL(this.page.url()).origin;
    await this.page.goto('about:blank');
    await this.devtools.send('Storage.clearDataForOrigin', { origin, storageTypes: 'all' });
    await this.devtools.send('Network.clearBrowserCache');
  }

  /** The screen as PNG, also saved as build/pictures/NAME.png. */
  async picture(name: string): Promise<Buffer> {
    const folder = join(projectFolder, 'build/pictures');
    await mkdir(folder, { recursive: true });
    return this.page.screenshot({ path: join(folder, `${name}.png`) });
  }

  close(): Promise<void> {
    return this.browser.close();
  }

  private look(how: 'where' | 'reach', path: string): Promise<Point | null> {
    return this.page.evaluate((ask) => window.game?.[ask.how]?.(ask.path) ?? null, { how, path });
  }

  /** `whileUnseen` runs as long as the node is nowhere on the screen. */
  private uncovered(path: string, whileUnseen?: () => Promise<void>): Promise<Point> {
    let uncoveredAt = Date.now();
    return this.untilStill(path, async () => {
      const place = await this.look('reach', path);
      const isCovered = !place && (await this.look('where', path));
      if (!isCovered) uncoveredAt = Date.now();
      else if (Date.now() - uncoveredAt > COVER_TIME && (await this.tapFirstOf(WAYS_OUT))) {
        uncoveredAt = Date.now();
      }
      if (!place && !isCovered) await whileUnseen?.();
      return place;
    });
  }

  /** Returns what it tapped. Nothing once `goal` is there, whose own buttons may have these names. */
  private async tapFirstOf(paths: readonly string[], goal = ''): Promise<string | undefined> {
    const found = await this.page.evaluate(
      ({ paths, goal }) => {
        if (goal && window.game?.reach?.(goal)) return null;
        for (const path of paths) {
          const place = window.game?.reach?.(path);
          if (place) return { path, place };
        }
        return null;
      },
      { paths, goal },
    );
    if (found) await this.tap(found.place);
    return found?.path;
  }

  /** A place counts when a later frame has it too: on a busy machine frames are far apart. */
  private async untilStill(path: string, look: () => Promise<Point | null>): Promise<Point> {
    const end = Date.now() + PATIENCE;
    for (let last: Point | null = null; Date.now() < end; ) {
      const place = await look();
      if (place && place.x === last?.x && place.y === last.y) return place;
      last = place;
      await this.page.waitForTimeout(50);
      await this.page.evaluate(() => new Promise(requestAnimationFrame));
    }
    await this.picture('browser-failure');
    const why = (await this.look('where', path)) ? 'stays covered or moves on' : 'never came';
    throw new Error(
      [`"${path}" ${why}: build/pictures/browser-failure.png`, ...this.errors].join('\n'),
    );
  }

  private async beginAsGuidedPlayer(
    address: string,
    level: number,
    areas?: SavedAreas,
  ): Promise<void> {
    this.recordLevel = null;
    // The game's own session makes the record, and needs a host here too.
    await import('../../src/engine/host/node/environment');
    const { setHost } = await import('../../src/engine');
    const { NodeHost } = await import('../../src/engine/host/node/node-host');
    const { createGuidedPlayer } = await import('../support/guided-player');
    const { Logger } = await import('../../src/core/logger');
    Logger.divert(() => {});
    setHost(new NodeHost());
    await this.page.addInitScript(
      (preferences) => {
        if (location.origin === 'null') return;
        for (const [name, value] of Object.entries(preferences)) {
          const key = `osmanthus-lane/${name}`;
          if (localStorage.getItem(key) === null) localStorage.setItem(key, value);
        }
      },
      await createGuidedPlayer(new URL(address).origin, level, areas),
    );
  }

  private async touch(
    type: 'touchStart' | 'touchMove' | 'touchEnd',
    touchPoints: Point[],
  ): Promise<void> {
    await this.devtools.send('Input.dispatchTouchEvent', { type, touchPoints });
  }
}
