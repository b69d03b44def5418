import type { CDPSession, Page, Request } from 'playwright-core';

/** Numbers of bytes, each with what they were spent on. */
export type Spending = (readonly [what: string, bytes: number])[];

declare global {
  interface Window {
    /** Figures that `spyOnPage` collects in the page. */
    spy: {
      textures: Map<unknown, Spending[number]>;
      /** The textures at the moment when they took up the most memory. */
      peak: Spending;
      frames: number;
      readyAt: number;
    };
  }
}

/** Runs in the page before the game starts. Counts the frames, and the memory for textures. */
function spyOnPage(): void {
  const spy: Window['spy'] = { textures: new Map(), peak: [], frames: 0, readyAt: 0 };
  window.spy = spy;
  const sum = (spending: Spending) => spending.reduce((sum, [, bytes]) => sum + bytes, 0);
  const gl = WebGL2RenderingContext.prototype;
  const { texImage2D, deleteTexture } = gl;
  gl.texImage2D = function (this: WebGL2RenderingContext, ...args: unknown[]) {
    // The short form of this call has no width and height. The texture then has the size of the
    // image.
    const image = args[5] as { width: number; height: number };
    const [width, height] = args.length > 6 ? args.slice(3, 5) : [image.width, image.height];
    const bytes = Number(width) * Number(height) * 4;
    spy.textures.set(this.getParameter(this.TEXTURE_BINDING_2D), [`${width} × ${height}`, bytes]);
    const now = [...spy.textures.values()];
    if (sum(now) > sum(spy.peak)) spy.peak = now;
    Reflect.apply(texImage2D, this, args);
  };
  gl.deleteTexture = function (this: WebGL2RenderingContext, texture) {
    spy.textures.delete(texture);
    deleteTexture.call(this, texture);
  };
  const request = window.requestAnimationFrame;
  window.requestAnimationFrame = (callback) => {
    spy.frames++;
    if (!window.game?.ready) spy.readyAt = Date.now();
    return request(callback);
  };
}

/**
 * Waits until the page has requested no content for three seconds. The game loads content ahead for
 * a while, and draws every frame for two seconds after a touch.
 */
async function waitUntilNothingLoads(page: Page): Promise<void> {
  const isContent = (request: Request) => request.method() === 'GET';
  for (let request: Request | null | undefined; request !== null; ) {
    request = await page.waitForRequest(isContent, { timeout: 3000 }).catch(() => null);
  }
}

/**
 * Returns the milliseconds of script per frame, as the median of several measurements. Only the
 * time of the page's own thread counts, because a busy machine changes it little.
 */
export async function scriptTimePerFrame(
  page: Page,
  devtools: CDPSession,
  meanwhile = (): Promise<unknown> => page.waitForTimeout(2000),
): Promise<number> {
  await waitUntilNothingLoads(page);
  await devtools.send('Performance.enable', { timeDomain: 'threadTicks' });
  const read = async () => {
    const { metrics } = await devtools.send('Performance.getMetrics');
    const seconds = metrics.find(({ name }) => name === 'ScriptDuration')?.value ?? Number.NaN;
    return { seconds, frames: await page.evaluate(() => window.spy.frames) };
  };
  const times: number[] = [];
  for (let before = await read(); times.length < 5; ) {
    await meanwhile();
    const after = await read();
    times.push(((after.seconds - before.seconds) * 1000) / (after.frames - before.frames));
    before = after;
  }
  return times.sort((a, b) => a - b)[2] as number;
}

/**
 * Source code of `spyOnPage`, which runs in the page. The tool that loads this file has added calls
 * of `__name` to it, so the page gets a function with that name first.
 */
export const spyScript = `window.__name = (value) => value; (${spyOnPage})()`;

/**
 * A pixel ratio with few pixels. Without a graphics card, drawing all pixels would allow only ten
 * frames per second, and each measured frame would contain the game's work for six frames.
 */
export const FEW_PIXELS = 0.25;

/** Changes the sharpness of the screen, and with it the size of the textures. */
export async function setPixelRatio(
  page: Page,
  devtools: CDPSession,
  ratio: number,
): Promise<void> {
  const screen = { width: 390, height: 844, deviceScaleFactor: ratio, mobile: true };
  await devtools.send('Emulation.setDeviceMetricsOverride', screen);
  await page.evaluate(() => window.dispatchEvent(new Event('resize')));
}

export const texturesOf = (page: Page): Promise<Spending> =>
  page.evaluate(() => [...window.spy.textures.values()]);

export const measureTotal = (spending: Spending, unit: 'kB' | 'MB', goal: number) => () => {
  const size = { kB: 1e3, MB: 1e6 }[unit];
  const parts = spending.map(([what, bytes]) => [what, bytes / size] as const);
  return { value: parts.reduce((sum, [, value]) => sum + value, 0), unit, goal, parts };
};
