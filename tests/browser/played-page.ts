import { mkdir, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { setTimeout as sleep } from 'node:timers/promises';
import { projectFolder } from '../../tools/content/paths';

export interface Point {
  x: number;
  y: number;
}

/**
 * Milliseconds that a test waits before it fails. The limit is high because other work may slow the
 * machine down.
 */
export const LONGEST_WAIT = 90_000;
/**
 * Milliseconds for which a curtain or a closing window may cover a node. After that, the test
 * closes the window in front of it.
 */
const LONGEST_COVER = 2000;
/** Milliseconds that a window may take to load and open after a tap. */
const OPENING_TIME = 15_000;
/**
 * Names or paths of the buttons that close windows. None of them costs anything. The last three also
 * claim or choose something, so they are tapped only in windows without the others.
 */
const CLOSE_BUTTONS = ['close_btn', 'ok_btn', 'take_btn', 'claim_btn', 'take/click_btn'];

/** The game in any kind of browser, and the finger that plays it. */
export abstract class PlayedPage {
  /** Errors that the page has reported so far. Each test expects an empty list at its end. */
  abstract readonly errors: readonly string[];

  /** Runs a function in the page. It can't use variables of the test, only `argument`. */
  abstract evaluate<R, A = undefined>(
    script: (argument: A) => R,
    argument?: A,
  ): Promise<Awaited<R>>;

  /** Puts the finger down, moves it or lifts it. */
  protected abstract touch(change: 'start' | 'move' | 'end', place?: Point): Promise<void>;

  /** Returns the screen as a PNG file. */
  protected abstract takePicture(): Promise<Buffer>;

  async waitUntilReady(): Promise<void> {
    const look = () => this.evaluate(() => window.game?.ready === true);
    // While a page is being reloaded or replaced, it can't answer, and counts as not ready.
    const isReady = () => look().catch(() => false);
    for (const end = Date.now() + LONGEST_WAIT; !(await isReady()); await sleep(30)) {
      if (Date.now() > end) await this.failWithPicture('The game could not be played in time');
    }
  }

  async tap(place: Point): Promise<void> {
    await this.touch('start', place);
    await this.liftFinger();
  }

  /**
   * Waits until the node with this name or path is visible and has stopped moving. Returns its
   * middle.
   */
  waitFor(path: string): Promise<Point> {
    return this.waitUntilStill(path, () => this.locate('where', path));
  }

  /**
   * Waits until a tap can reach the node and it has stopped moving, then taps it. Closes windows
   * that cover it.
   */
  async tapOn(path: string): Promise<void> {
    await this.tap(await this.waitUntilReachable(path));
  }

  /**
   * Taps its way to the node `goal`: taps the first of `buttons` that a tap can reach, until a tap
   * can reach the goal. Closes pop-ups on the way. No button is tapped twice in a row within 15
   * seconds, because the second tap could hit the window that the first one opens.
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

  /** Closes windows that open without a tap, until none has opened for five seconds. */
  async closePopUps(): Promise<void> {
    for (let quiet = 0; quiet < 10; quiet++) {
      await sleep(500);
      if (await this.tapFirstOf(CLOSE_BUTTONS)) quiet = -1;
    }
  }

  /** Opens the board from the room, and resolves as soon as the player can play there. */
  async openBoard(): Promise<void> {
    await this.tapOn('items/board');
    await this.waitFor('ware_house_entry');
    while (await this.locate('where', 'tab_bar')) await sleep(50);
  }

  /** Puts a finger down at `from`, moves it on a straight line, and lifts it at `to`. */
  async drag(from: Point, to: Point, steps = 10): Promise<void> {
    await this.dragWithoutLifting(from, to, steps);
    await this.liftFinger();
  }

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

  /**
   * Follows a guide's finger until the step with the id `last` is on the screen. Returns the ids of
   * the steps before it.
   */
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
    throw new Error(
      `The guide did not reach step ${last}. Steps that were shown: ${[...done].join(', ') || 'none'}.`,
    );
  }

  /** Saves the screen as build/pictures/NAME.png, and returns the file's contents. */
  async savePicture(name: string): Promise<Buffer> {
    const folder = join(projectFolder, 'build/pictures');
    await mkdir(folder, { recursive: true });
    const bytes = await this.takePicture();
    await writeFile(join(folder, `${name}.png`), bytes);
    return bytes;
  }

  private locate(how: 'where' | 'reach', path: string): Promise<Point | null> {
    return this.evaluate((ask) => window.game?.[ask.how]?.(ask.path) ?? null, { how, path });
  }

  /**
   * Waits until a tap can reach the node and it has stopped moving. Closes windows that cover it
   * for too long, and calls `whileUnseen` again and again while the node isn't on the screen.
   */
  private waitUntilReachable(path: string, whileUnseen?: () => Promise<void>): Promise<Point> {
    let uncoveredAt = Date.now();
    return this.waitUntilStill(path, async () => {
      const place = await this.locate('reach', path);
      const isCovered = !place && (await this.locate('where', path));
      if (!isCovered) uncoveredAt = Date.now();
      else if (Date.now() - uncoveredAt > LONGEST_COVER && (await this.tapFirstOf(CLOSE_BUTTONS))) {
        uncoveredAt = Date.now();
      }
      if (!place && !isCovered) await whileUnseen?.();
      return place;
    });
  }

  /**
   * Taps the first of these nodes that a tap can reach, and returns its path. Taps nothing if the
   * goal can be reached already, because its own buttons may have the same names.
   */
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

  /**
   * Waits until two frames in a row show the node at the same position. Compares frames and not
   * moments, because a busy machine may draw nothing for a while.
   */
  private async waitUntilStill(path: string, look: () => Promise<Point | null>): Promise<Point> {
    const end = Date.now() + LONGEST_WAIT;
    for (let last: Point | null = null; Date.now() < end; ) {
      const place = await look();
      if (place && place.x === last?.x && place.y === last.y) return place;
      last = place;
      await sleep(50);
      await this.evaluate(() => new Promise(requestAnimationFrame));
    }
    const why = (await this.locate('where', path))
      ? 'stayed covered or kept moving'
      : 'never appeared';
    return this.failWithPicture(`"${path}" ${why}`);
  }

  private async failWithPicture(what: string): Promise<never> {
    await this.savePicture('browser-failure');
    throw new Error(
      [`${what}. See the screen in build/pictures/browser-failure.png.`, ...this.errors].join('\n'),
    );
  }
}
