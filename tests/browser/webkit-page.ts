import { type ChildProcess, spawn } from 'node:child_process';
import { once } from 'node:events';
import { type AddressInfo, createServer } from 'node:net';
import { setTimeout as sleep } from 'node:timers/promises';
import { requireBrowser } from './browsers';
import { PlayedPage, type Point } from './played-page';

/**
 * The game in WebKit, controlled through the WebDriver protocol. A mouse plays the finger, because
 * the driver has no touch input.
 */
export class WebkitPage extends PlayedPage {
  readonly errors: string[] = [];

  private constructor(
    private readonly programs: readonly ChildProcess[],
    /** The address at which the driver takes commands for this browser. */
    private readonly session: string,
  ) {
    super();
  }

  static async launch(): Promise<WebkitPage> {
    const program = requireBrowser('webkit');
    const screen = spawn('Xvfb', ['-displayfd', '1'], { stdio: ['ignore', 'pipe', 'ignore'] });
    const [display] = await once(screen.stdout, 'data');
    const port = await findFreePort();
    const driver = spawn(program, [`--port=${port}`], {
      env: { ...process.env, DISPLAY: `:${String(display).trim()}` },
      stdio: 'ignore',
    });
    const address = `http://127.0.0.1:${port}`;
    while (!(await fetch(`${address}/status`).catch(() => null))) await sleep(50);
    // In full-screen mode there is no toolbar, and the page can have any size.
    const options = { args: ['--automation', '--full-screen'] };
    const capabilities = { alwaysMatch: { 'webkitgtk:browserOptions': options } };
    const { sessionId } = await send(`${address}/session`, { capabilities });
    const page = new WebkitPage([driver, screen], `${address}/session/${sessionId}`);
    await send(`${page.session}/window/rect`, { x: 0, y: 0, width: 334, height: 594 });
    return page;
  }

  async open(address: string): Promise<void> {
    await send(`${this.session}/url`, { url: address });
  }

  /** Deletes everything but the cookies, as WebKit does if a page wasn't visited for a week. */
  async clearAllButCookies(): Promise<void> {
    // Opens another page of the same site first, because the game would continue to save.
    await this.open(await this.evaluate(() => new URL('/licenses.txt', location.href).href));
    await this.evaluate(async () => {
      localStorage.clear();
      for (const { name = '' } of await indexedDB.databases()) indexedDB.deleteDatabase(name);
    });
  }

  async evaluate<R, A = undefined>(script: (argument: A) => R, argument?: A): Promise<Awaited<R>> {
    const { value, errors } = await send(`${this.session}/execute/sync`, {
      script: `const errors = (window.errorsSeen ??= (${collectErrors})());
          return Promise.resolve((${script})(arguments[0]))
            .then((value) => ({ value, errors: errors.splice(0) }));`,
      args: [argument],
    });
    this.errors.push(...errors);
    return value;
  }
  async close(): Promise<void> {
    await send(this.session, undefined, 'DELETE');
    for (const program of this.programs) program.kill();
  }

  protected async touch(change: 'start' | 'move' | 'end', place?: Point): Promise<void> {
    const move = place && {
      type: 'pointerMove',
      duration: 0,
      x: Math.round(place.x),
      y: Math.round(place.y),
    };
    const button = { start: 'pointerDown', move: null, end: 'pointerUp' }[change];
    const press = button && { type: button, button: 0 };
    const actions = [move, press].filter(Boolean);
    await send(`${this.session}/actions`, {
      actions: [{ type: 'pointer', id: 'finger', actions }],
    });
  }

  protected async takePicture(): Promise<Buffer> {
    const picture: string = await send(`${this.session}/screenshot`, undefined, 'GET');
    return Buffer.from(picture, 'base64');
  }
}

/**
 * Sends a command to the driver, and returns the value of its reply. Throws if the command failed.
 */
async function send(address: string, body?: object, method = 'POST') {
  const reply = await fetch(address, { method, body: JSON.stringify(body) });
  const { value } = await reply.json();
  if (!reply.ok) throw new Error(`${value.error}: ${value.message}`);
  return value;
}

/** Runs in the page at the first call of `evaluate`, and collects all errors from then on. */
function collectErrors(): string[] {
  const errors: string[] = [];
  addEventListener('error', ({ message }) => errors.push(message));
  addEventListener('unhandledrejection', ({ reason }) => errors.push(String(reason)));
  console.error = (...words) => errors.push(words.join(' '));
  return errors;
}

async function findFreePort(): Promise<number> {
  const server = createServer().listen(0, '127.0.0.1');
  await once(server, 'listening');
  const { port } = server.address() as AddressInfo;
  server.close();
  return port;
}
