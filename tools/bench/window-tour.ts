import type { Control } from '../../src/app/page-view';
import type { GamePage } from '../../tests/browser/game-page';
import { isReachedByTouch, needsRealObject, sampleFor } from '../../tests/support/window-samples';

/** These end the game or load the page anew. */
const NEVER = /delete|logout|exit_game/;
/** These lead away from a screen, and so wait until all else on it was tried. */
const WAY_OUT = /(close|back|home|cancel)(_btn|_button)?$|mask$|tab_bar\/|center_button$/i;
/** Where a window that closes by a tap beside it has none of its own parts. */
const OUTSIDE_WINDOW: Control = { path: 'mask', x: 8, y: 420 };
/** In ms, between two looks at a screen that may still change. */
const POLL_INTERVAL = 60;
const MAX_READINGS = 15;
/** In ms, for a window that may not come: its event is over, or it has nothing to show. */
const OPENING_TIMEOUT = 3000;
/** A round is over after so many steps that found nothing to try. */
const MAX_IDLE_STEPS = 20;
/** In points. */
const SWIPE_LENGTH = 160;
/** In a round a list is swiped so often to one side, and as often back. */
const SWIPES_PER_SIDE = 2;

const isWayOut = ({ path }: Control): boolean => WAY_OUT.test(path);
/** Cells and goods that differ in their number take turns. Entrances lead to different windows. */
const kindOf = ({ path }: Control): string => path.replace(/(?<!entrance_\d*)\d/g, '');

/**
 * Opens every window, round after round: first each by its name, since the way to some takes weeks of
 * play, then all that can be reached, without knowing any. For that it works each control on the screen
 * once, the one that has waited longest first, and then takes a way out.
 */
export class WindowTour {
  /** How often each view was opened. */
  readonly openings = new Map<string, number>();
  rounds = 0;
  steps = 0;

  /** The step at which each control was last worked. */
  private readonly usedAt = new Map<string, number>();
  /** How often each kind was worked in this round. */
  private readonly uses = new Map<string, number>();
  private idleSteps = 0;
  private open: string[] = [];
  /** Those that this round has yet to open by their names. */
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
    // A guide lets nothing else be done.
    if (from) return to ? this.game.drag(from, to) : this.game.tap(from);
    const control = this.chooseControl(controls);
    const uses = this.uses.get(kindOf(control)) ?? 0;
    this.uses.set(kindOf(control), uses + 1);
    this.usedAt.set(control.path, ++this.steps);
    await (control.scrolls ? this.swipe(control, uses >= SWIPES_PER_SIDE) : this.game.tap(control));
  }

  /** From wherever it is, and out of the cup, whose board has no warehouse. */
  async goToBoard(): Promise<void> {
    for (let tries = 1; ; tries++) {
      const controls = await this.readSettledControls();
      const named = (name: RegExp) => controls.findLast(({ path }) => name.test(path));
      if (this.open.includes('BoardView') && named(/ware_house_entry/)) return;
      // The cup's tabs have a way out in the place of the list of cups.
      const home = this.open.includes('CupTabView') ? /items\/cup$/ : /items\/board$/;
      const way = named(home) ?? named(/(close|back|home)_(btn|button)$/);
      await (way && tries % 4 > 0 ? this.game.tap(way) : this.useNextControl());
    }
  }

  private async listWindowsToShow(): Promise<string[]> {
    const all = await this.game.page.evaluate(() => window.game?.views?.().all ?? []);
    // A function can't be handed to the page.
    const isReady = (name: string) => typeof sampleFor(name) !== 'function';
    return all.filter((name) => !isReachedByTouch(name) && isReady(name));
  }

  private async openByName(name: string): Promise<void> {
    const { page, errors } = this.game;
    const before = errors.length;
    const show = { name, sample: sampleFor(name) };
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

  /** A window that is on its way, or still moves, would lose the next tap. */
  private async readSettledControls(): Promise<Control[]> {
    for (let looks = 1, last = ''; ; looks++) {
      await this.game.page.waitForTimeout(POLL_INTERVAL);
      const controls = await this.readControls();
      const now = `${this.open} ${controls.map(({ path }) => path)}`;
      if (looks === MAX_READINGS || (now === last && controls.length > 0)) return controls;
      last = now;
    }
  }

  private async readControls(): Promise<Control[]> {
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

  private chooseControl(controls: readonly Control[]): Control {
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
    // A way out that was just tried led nowhere.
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
