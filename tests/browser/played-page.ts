import { mkdir, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { setTimeout as sleep } from 'node:timers/promises';
import { projectFolder } from '../../tools/content/paths';

export interface Point {
  x: number;
  y: number;
}

/** In ms. Only for what never comes: the machine may have much else to do. */
export const LONGEST_WAIT = 90_000;
/** In ms. What covers a node for longer is no curtain, and no window on its way out. */
const LONGEST_COVER = 2000;
/** In ms. What a tap opens may have to be loaded first. */
const OPENING_TIME = 15_000;
/** Buttons that close any window. */
const CLOSE_BUTTONS = ['close_btn', 'ok_btn'];

/** The game in a browser of any kind, and the finger that plays it. */
export abstract class PlayedPage {
  /** What the page reported as errors so far. A test ends by expecting none. */
  abstract readonly errors: readonly string[];

  /** Runs a function in the page, which sees nothing but its argument. */
  abstract evaluate<R, A = undefined>(
    script: (argument: A) => R,
    argument?: A,
  ): Promise<Awaited<R>>;

  /** The finger goes down, moves, or is lifted. */
  protected abstract touch(change: 'start' | 'move' | 'end', place?: Point): Promise<void>;

  /** As PNG. */
  protected abstract takePicture(): Promise<Buffer>;

  async waitUntilReady(): Promise<void> {
    const look = () => this.evaluate(() => window.game?.ready === true);
    // A page that is being left can't answer.
    const isReady = () => look().catch(() => false);
    for (const end = Date.now() + LONGEST_WAIT; !(await isReady()); await sleep(30)) {
      if (Date.now() > end) await this.failWithPicture('The game did not get ready');
    }
  }

  async tap(place: Point): Promise<void> {
    await this.touch('start', place);
    await this.liftFinger();
  }

  /** Waits until a node of the game with that name or path can be seen and stands still. */
  waitFor(path: string): Promise<Point> {
    return this.waitUntilStill(path, () => this.look('where', path));
  }

  /** Waits until the node takes taps and stands still. Windows that have opened over it are closed. */
  async tapOn(path: string): Promise<void> {
    await this.tap(await this.waitUntilReachable(path));
  }

  /**
   * Taps the first of these buttons that takes taps, until the goal does. Pop-ups may come at any time.
   * No button is tapped again soon: the second tap would land in the window that the first one opens.
   */
  async goTo(goal: string, buttons: readonly string[] = []): Promise<void> {
    let last: { readonly button: string; readonly time: number } | null = null;
    await this.waitUntilReachable(goal, async () => {
      if (last && Date.now() - last.time > OPENING_TIME) last = null;
      const button = await this.tapFirstOf(buttons.filter((one) => one !== last?.button));
      if (button) last = { button, time: Date.now() };
      else if (!last) await this.tapFirstOf(CLOSE_BUTTONS, goal);
      await sleep(500);
    });
  }

  /** Closes the windows that open by themselves, until none has come for five seconds. */
  async closePopUps(): Promise<void> {
    for (let quiet = 0; quiet < 10; quiet++) {
      await sleep(500);
      if (await this.tapFirstOf(CLOSE_BUTTONS)) quiet = -1;
    }
  }

  /** From the room to the board; settles when that can be played. */
  async openBoard(): Promise<void> {
    await this.tapOn('items/board');
    await this.waitFor('ware_house_entry');
    while (await this.look('where', 'tab_bar')) await sleep(50);
  }

  /** One finger goes down at `from`, moves on a straight line and is lifted at `to`. */
  async drag(from: Point, to: Point, steps = 10): Promise<void> {
    await this.dragWithoutLifting(from, to, steps);
    await this.liftFinger();
  }

  /** The same, but the finger stays down. */
  async dragWithoutLifting(from: Point, to: Point, steps = 10): Promise<void> {
    await this.touch('start', from);
    for (let step = 1; step <= steps; step++) {
      const part = step / steps;
      const x = from.x + (to.x - from.x) * part;
      const y = from.y + (to.y - from.y) * part;
      await this.touch('move', { x, y });
    }
  }

  liftFinger(): Promise<void> {
    return this.touch('end');
  }

  /** Does what the finger of a guide shows, until the step of that id is on the screen. Returns the steps done. */
  async followGuideTo(last: string): Promise<string[]> {
    const done = new Set<string>();
    for (let end = Date.now() + LONGEST_WAIT; Date.now() < end; ) {
      await this.waitFor('rims/rim');
      const step = await this.evaluate(() => window.game?.guideStep?.());
      const [from, to] = step?.points ?? [];
      if (!step || !from) continue;
      if (step.id === last) return [...done];
      if (!done.has(step.id)) end = Date.now() + LONGEST_WAIT;
      done.add(step.id);
      await (to ? this.drag(from, to) : this.tap(from));
    }
    throw new Error(`The guide does not go on after ${[...done].join(', ')}.`);
  }

  /** The screen as PNG, also saved as build/pictures/NAME.png. */
  async savePicture(name: string): Promise<Buffer> {
    const folder = join(projectFolder, 'build/pictures');
    await mkdir(folder, { recursive: true });
    const bytes = await this.takePicture();
    await writeFile(join(folder, `${name}.png`), bytes);
    return bytes;
  }

  private look(how: 'where' | 'reach', path: string): Promise<Point | null> {
    return this.evaluate((ask) => window.game?.[ask.how]?.(ask.path) ?? null, { how, path });
  }

  /** `whileUnseen` runs as long as the node is nowhere on the screen. */
  private waitUntilReachable(path: string, whileUnseen?: () => Promise<void>): Promise<Point> {
    let uncoveredAt = Date.now();
    return this.waitUntilStill(path, async () => {
      const place = await this.look('reach', path);
      const isCovered = !place && (await this.look('where', path));
      if (!isCovered) uncoveredAt = Date.now();
      else if (Date.now() - uncoveredAt > LONGEST_COVER && (await this.tapFirstOf(CLOSE_BUTTONS))) {
        uncoveredAt = Date.now();
      }
      if (!place && !isCovered) await whileUnseen?.();
      return place;
    });
  }

  /** Returns what it tapped. Nothing once `goal` is there, whose own buttons may have these names. */
  private async tapFirstOf(paths: readonly string[], goal = ''): Promise<string | undefined> {
    const found = await this.evaluate(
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
  private async waitUntilStill(path: string, look: () => Promise<Point | null>): Promise<Point> {
    const end = Date.now() + LONGEST_WAIT;
    for (let last: Point | null = null; Date.now() < end; ) {
      const place = await look();
      if (place && place.x === last?.x && place.y === last.y) return place;
      last = place;
      await sleep(50);
      await this.evaluate(() => new Promise(requestAnimationFrame));
    }
    const why = (await this.look('where', path)) ? 'stays covered or moves on' : 'never came';
    return this.failWithPicture(`"${path}" ${why}`);
  }

  private async failWithPicture(what: string): Promise<never> {
    await this.savePicture('browser-failure');
    throw new Error([`${what}: build/pictures/browser-failure.png`, ...this.errors].join('\n'));
  }
}
