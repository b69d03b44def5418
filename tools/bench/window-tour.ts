import type { Control } from '../../src/app/game-inspector';
import type { GamePage } from '../../tests/browser/game-page';
import {
  isOnlyReachedByPlay,
  needsRealObject,
  sampleParameterFor,
} from '../../tests/support/window-samples';

/** Controls that are never used, because they end the game or reload the page. */
const NEVER = /delete|logout|exit_game/;
/**
 * Controls that lead away from a screen. They are used only after everything else on the screen.
 */
const WAY_OUT = /(close|back|home|cancel)(_btn|_button)?$|mask$|tab_bar\/|center_button$/i;
/** A point outside a window, for windows that close when players tap next to them. */
const OUTSIDE_WINDOW: Control = { path: 'mask', x: 8, y: 420 };
/** Milliseconds between two readings of a screen that may still change. */
const POLL_INTERVAL = 60;
const MAX_READINGS = 15;
/**
 * Milliseconds to wait for a window. It may never open, because its live event is over, or because
 * it has nothing to show.
 */
const OPENING_TIMEOUT = 3000;
/** A round ends after this many steps in a row without an unused control. */
const MAX_IDLE_STEPS = 20;
/** Length of a swipe on the screen, in points. */
const SWIPE_LENGTH = 160;
/** How often a list is swiped to one side in each round. It is swiped back as often. */
const SWIPES_PER_SIDE = 2;

const isWayOut = ({ path }: Control): boolean => WAY_OUT.test(path);
/**
 * Returns the control's path without its numbers, so that similar controls, such as cells, count as
 * one kind. Controls of the same kind take turns from round to round. Entrances keep their numbers,
 * because they lead to different windows.
 */
const kindOf = ({ path }: Control): string => path.replace(/(?<!entrance_\d*)\d/g, '');

/**
 * Opens every window, round after round. Each round first opens the windows by their names, because
 * players reach some of them only after weeks. Then it uses the controls on the screen without
 * knowing what they do: one of each kind, beginning with the one that was unused for the longest
 * time. When no kind is left, it uses a control that leads to another screen.
 */
export class WindowTour {
  /** How often each view was opened. */
  readonly openings = new Map<string, number>();
  rounds = 0;
  steps = 0;

  /** The step in which each control was last used. */
  private readonly usedAt = new Map<string, number>();
  /** How often each kind of control was used in this round. */
  private readonly uses = new Map<string, number>();
  private idleSteps = 0;
  private open: string[] = [];
  /**
   * Names of the windows that the tour still has to open directly in this round, without using a
   * control.
   */
  private named: string[] | null = null;

  constructor(private readonly game: GamePage) {}

  async step(): Promise<void> {
    this.named ??= await this.listWindowsToShow();
    const name = this.named.shift();
    await (name ? this.openByName(name) : this.useNextControl());
  }

  private async useNextControl(): Promise<void> {
    const controls = await this.readSettledControls();
    const [from, to] = await this.game.page.evaluate(
      () => window.game?.guideStep?.()?.points ?? [],
    );
    // While a guide shows an action, the game allows no other.
    if (from) return to ? this.game.drag(from, to) : this.game.tap(from);
    const control = this.chooseControlAndCountRounds(controls);
    const uses = this.uses.get(kindOf(control)) ?? 0;
    this.uses.set(kindOf(control), uses + 1);
    this.usedAt.set(control.path, ++this.steps);
    await (control.scrolls ? this.swipe(control, uses >= SWIPES_PER_SIDE) : this.game.tap(control));
  }

  /**
   * Goes to the main board from any screen. The main board is recognised by its warehouse, which
   * the cup's board doesn't have.
   */
  async goToBoard(): Promise<void> {
    for (let tries = 1; ; tries++) {
      const controls = await this.readSettledControls();
      const named = (name: RegExp) => controls.findLast(({ path }) => name.test(path));
      if (this.open.includes('BoardView') && named(/ware_house_entry/)) return;
      // In the cup's tab bar, the way back to the main game is the tab `cup`, which opens the list
      // of cups in other tab bars.
      const home = this.open.includes('CupTabView') ? /items\/cup$/ : /items\/board$/;
      const way = named(home) ?? named(/(close|back|home)_(btn|button)$/);
      await (way && tries % 4 > 0 ? this.game.tap(way) : this.useNextControl());
    }
  }

  private async listWindowsToShow(): Promise<string[]> {
    const all = await this.game.page.evaluate(() => window.game?.views?.().all ?? []);
    // Windows that need a function to open can't be opened, because a function can't be passed to
    // the page.
    const isReady = (name: string) => typeof sampleParameterFor(name) !== 'function';
    return all.filter((name) => !isOnlyReachedByPlay(name) && isReady(name));
  }

  private async openByName(name: string): Promise<void> {
    const { page, errors } = this.game;
    const before = errors.length;
    const show = { name, sample: sampleParameterFor(name) };
    await page.evaluate(({ name, sample }) => window.game?.show?.(name, sample), show);
    await this.waitForWindow(name, true);
    await this.readSettledControls();
    await page.evaluate((name) => window.game?.hide?.(name), name);
    await this.waitForWindow(name, false);
    if (needsRealObject(name)) errors.length = before;
  }

  private async waitForWindow(name: string, isOpen: boolean): Promise<void> {
    const isSo = ({ name, isOpen }: { name: string; isOpen: boolean }) =>
      window.game?.views?.().open.includes(name) === isOpen;
    const options = { timeout: OPENING_TIMEOUT };
    await this.game.page.waitForFunction(isSo, { name, isOpen }, options).catch(() => {});
  }

  /**
   * Waits until the screen has stopped changing, and returns its controls. A window that is still
   * opening or moving would miss the next tap.
   */
  private async readSettledControls(): Promise<Control[]> {
    for (let looks = 1, last = ''; ; looks++) {
      await this.game.page.waitForTimeout(POLL_INTERVAL);
      const controls = await this.readControlsAndCountOpenings();
      const now = `${this.open} ${controls.map(({ path }) => path)}`;
      if (looks === MAX_READINGS || (now === last && controls.length > 0)) return controls;
      last = now;
    }
  }

  private async readControlsAndCountOpenings(): Promise<Control[]> {
    const { controls, open } = await this.game.page.evaluate(() => ({
      controls: window.game?.controls?.() ?? [],
      open: window.game?.views?.().open ?? [],
    }));
    for (const name of open.filter((name) => !this.open.includes(name))) {
      this.openings.set(name, (this.openings.get(name) ?? 0) + 1);
    }
    this.open = open;
    const isOnScreen = ({ x, y }: Control) => x > 0 && x < 390 && y > 0 && y < 844;
    return controls.filter((control) => isOnScreen(control) && !NEVER.test(control.path));
  }

  private chooseControlAndCountRounds(controls: readonly Control[]): Control {
    const turnOf = ({ path }: Control) => this.usedAt.get(path) ?? 0;
    const all = controls.some(isWayOut) ? [...controls] : [...controls, OUTSIDE_WINDOW];
    all.sort((a, b) => turnOf(a) - turnOf(b));
    const due = all.find((control) => !isWayOut(control) && this.isUnusedInRound(control));
    this.idleSteps = due ? 0 : this.idleSteps + 1;
    if (this.idleSteps === MAX_IDLE_STEPS) {
      this.rounds++;
      this.uses.clear();
      this.named = null;
    }
    // If a control that should lead away was used in the previous step, it had no effect, so
    // another one is chosen.
    const way = all.find((control) => isWayOut(control) && turnOf(control) < this.steps - 1);
    return due ?? way ?? all[0] ?? OUTSIDE_WINDOW;
  }

  private isUnusedInRound(control: Control): boolean {
    return (this.uses.get(kindOf(control)) ?? 0) < (control.scrolls ? 2 * SWIPES_PER_SIDE : 1);
  }

  private swipe({ scrolls, x, y }: Control, isBack: boolean): Promise<void> {
    const way = isBack ? SWIPE_LENGTH : -SWIPE_LENGTH;
    const to = scrolls === 'x' ? { x: x + way, y } : { x, y: y + way };
    return this.game.drag({ x, y }, to, 3);
  }
}
