import type { Control } from '../../src/app/page-view';
import type { GamePage } from '../../tests/browser/game-page';

/** These end the game or load the page anew. */
const NEVER = /delete|logout|exit_game/;
/** These lead away from a screen, and so wait until all else on it was tried. */
const WAY_OUT = /(close|back|home|cancel)(_btn)?$|mask$|tab_bar\/|items\/board$/i;
/** Where a window that closes by a tap beside it has none of its own parts. */
const BESIDE: Control = { path: 'mask', x: 8, y: 420 };
/** In ms: a window has come or gone by then. */
const PAUSE = 150;
/** In points. */
const SWIPE = 220;
/** Swipes to one side before a list is swiped back. */
const SWIPES = 6;

/**
 * Opens every window that can be reached, without knowing any: it works the control on the screen
 * that has waited longest. Such a walk passes every way between the screens, round after round.
 */
export class WindowTour {
  /** How often each view was opened. */
  readonly openings = new Map<string, number>();
  steps = 0;

  private readonly usedAt = new Map<string, number>();
  private readonly swipes = new Map<string, number>();
  private open: string[] = [];

  constructor(private readonly game: GamePage) {}

  async step(): Promise<void> {
    const controls = await this.look();
    const [from, to] = await this.game.page.evaluate(
      () => window.game?.guideStep?.()?.points ?? [],
    );
    // A guide lets nothing else be done.
    if (from) await (to ? this.game.drag(from, to) : this.game.tap(from));
    const control = this.choose(controls);
    if (process.env.TRACE) console.log(this.steps, controls.length, control.path, this.open.join());
    this.usedAt.set(control.path, ++this.steps);
    await (control.scrolls ? this.swipe(control) : this.game.tap(control));
    await this.game.page.waitForTimeout(PAUSE);
  }

  /** From wherever it is, by the ways out first. */
  async goToBoard(): Promise<void> {
    for (let tries = 1; ; tries++) {
      const controls = await this.look();
      const named = (name: RegExp) => controls.findLast(({ path }) => name.test(path));
      if (this.open.includes('BoardView') && named(/ware_house_entry/)) return;
      const way = named(/items\/board$/) ?? named(/(close|back|home)_btn$/);
      if (!way || tries % 4 === 0) await this.step();
      else await this.game.tap(way).then(() => this.game.page.waitForTimeout(PAUSE));
    }
  }

  private async look(): Promise<Control[]> {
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

  private choose(controls: readonly Control[]): Control {
    const turnOf = ({ path }: Control) => this.usedAt.get(path) ?? (WAY_OUT.test(path) ? -1 : -2);
    const all = controls.some(({ path }) => WAY_OUT.test(path)) ? controls : [...controls, BESIDE];
    return all.reduce((best, control) => (turnOf(control) < turnOf(best) ? control : best));
  }

  private swipe({ path, scrolls, x, y }: Control): Promise<void> {
    const count = this.swipes.get(path) ?? 0;
    this.swipes.set(path, count + 1);
    const way = (Math.floor(count / SWIPES) % 2 ? SWIPE : -SWIPE) / 2;
    const [dx, dy] = scrolls === 'x' ? [way, 0] : [0, way];
    return this.game.drag({ x: x - dx / 2, y: y - dy / 2 }, { x: x + dx, y: y + dy }, 3);
  }
}
