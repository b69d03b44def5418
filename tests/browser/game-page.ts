import { type Browser, type CDPSession, chromium, type Page } from 'playwright-core';
import type { SavedAreas } from '../support/guided-player';
import { requireBrowser } from './browsers';
import { testClockOffset } from './game-server';
import { LONGEST_WAIT, PlayedPage, type Point } from './played-page';

const SOFTWARE_CARD = [
  '--use-angle=swiftshader',
  '--enable-unsafe-swiftshader',
  '--ignore-gpu-blocklist',
];

/** The game on a phone: a page of 390 × 844 points that reacts to touches instead of a mouse. */
export class GamePage extends PlayedPage {
  readonly errors: string[] = [];

  private constructor(
    private readonly browser: Browser,
    readonly page: Page,
    private readonly devtools: CDPSession,
    /**
     * The player's level in the record that `open` still has to create. Null if the record exists
     * already, or if the player starts without one.
     */
    private recordLevel: number | null,
  ) {
    super();
    page.on('pageerror', (error) => this.errors.push(error.stack ?? error.message));
    page.on('console', (message) => {
      if (message.type() === 'error')
        this.errors.push(`${message.text()} ${message.location().url}`);
    });
  }

  /**
   * By default, the player has already agreed to the terms, and `open` creates a record in which
   * all guides have been seen.
   *
   * `isSmall` makes the screen so small that drawing without a graphics card doesn't slow the game
   * down. With `hasGraphicsCard`, software plays the part of the card. Without this option, the
   * page waits for each picture that the game draws.
   */
  static async launch({
    isNew = false,
    isRookie = false,
    isSmall = false,
    hasGraphicsCard = false,
    level = 1,
  } = {}): Promise<GamePage> {
    const browser = await chromium.launch({
      executablePath: requireBrowser('chromium'),
      args: [...(hasGraphicsCard ? SOFTWARE_CARD : ['--disable-gpu']), '--disable-quic'],
    });
    const page = await browser.newPage({
      viewport: isSmall ? { width: 195, height: 422 } : { width: 390, height: 844 },
      deviceScaleFactor: isSmall ? 1 : 2,
      hasTouch: true,
      isMobile: true,
      locale: 'zh-CN',
    });
    page.setDefaultTimeout(LONGEST_WAIT);
    await page.addInitScript((ahead) => {
      const { now } = Date;
      Date.now = () => now() + ahead;
    }, testClockOffset());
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

  /**
   * Opens the game and waits until it can be played. The player's first record contains `areas`.
   */
  async open(address: string, areas?: SavedAreas): Promise<void> {
    if (this.recordLevel) await this.createRecordWithoutGuides(address, this.recordLevel, areas);
    await this.page.goto(address);
    await this.waitUntilReady();
  }

  evaluate<R, A = undefined>(script: (argument: A) => R, argument?: A): Promise<Awaited<R>> {
    return this.page.evaluate(script as (argument: unknown) => R, argument) as Promise<Awaited<R>>;
  }

  /**
   * Makes the browser drop the graphics memory, as phones do in the background. Then gives it back
   * and waits for two frames.
   */
  async loseAndRestoreContext(): Promise<void> {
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

  /** Clears everything that the browser has stored, as if it had never opened the game. */
  async clearBrowserData(): Promise<void> {
    const origin = new URL(this.page.url()).origin;
    await this.page.goto('about:blank');
    await this.devtools.send('Storage.clearDataForOrigin', { origin, storageTypes: 'all' });
    await this.devtools.send('Network.clearBrowserCache');
  }

  close(): Promise<void> {
    return this.browser.close();
  }

  private async createRecordWithoutGuides(
    address: string,
    level: number,
    areas?: SavedAreas,
  ): Promise<void> {
    this.recordLevel = null;
    // The record is created by the game's own network code, which needs a host in this process,
    // too.
    await import('../../src/engine/host/node/environment');
    const { setHost } = await import('../../src/engine');
    const { NodeHost } = await import('../../src/engine/host/node/node-host');
    const { createPlayerPastGuides } = await import('../support/guided-player');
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
      await createPlayerPastGuides(new URL(address).origin, level, areas),
    );
  }

  protected async touch(change: 'start' | 'move' | 'end', place?: Point): Promise<void> {
    const type = ({ start: 'touchStart', move: 'touchMove', end: 'touchEnd' } as const)[change];
    const touchPoints = place ? [place] : [];
    await this.devtools.send('Input.dispatchTouchEvent', { type, touchPoints });
  }

  protected takePicture(): Promise<Buffer> {
    return this.page.screenshot();
  }
}
