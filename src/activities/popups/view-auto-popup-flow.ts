import { BaseController } from '../../core/base-controller';
import { Entry } from '../../core/entry';
import { clock, faults, registered, timers } from '../../engine';
import { areGuidesDone } from '../../guide/guide-gates';
import { SDKManager } from '../../platform/sdk-manager';
import { TabBarManager } from '../../ui/tabs/tab-bar-manager';
import { ViewManager } from '../../ui/view-manager';
import { leftOut } from './choices';
import { type FlowName, flows, interruptions, type PopupName, startNews } from './flows';
import { CheckTimeoutInterpolator, ViewAutoPopupInterpolator } from './interpolators';
import { popupHooks, popups, tabUnlockGuides } from './ports';
import { isBuilding, isScreenFree } from './screen-state';
import { type PopupTask, until } from './show-view-task';

/** Seconds. */
const ONLINE_INTERVAL = 30;
/** Seconds after any pop-up, and for a new tab, in which no other interrupts the play. */
const PAUSE = 120;

/**
 * Opens the windows that come by themselves, one at a time over all flows. Those of the start and of
 * a level-up wait for their turn; the others come round again, so they run now or not at all.
 */
@registered('ViewAutoPopupFlow')
export class ViewAutoPopupFlow extends BaseController {
  /** The task whose window is open, or on its way. */
  showing: PopupName | null = null;
  /** The first one is running. */
  private readonly queue: FlowName[] = [];
  /** When the last pop-up went, or a tab's guide began, by the frame clock. */
  private lastNews = Number.NEGATIVE_INFINITY;

  static get instance(): ViewAutoPopupFlow {
    return Entry.require(ViewAutoPopupFlow);
  }

  get isIdle(): boolean {
    return this.queue.length === 0;
  }

  private get isPausing(): boolean {
    return clock.time - this.lastNews < PAUSE;
  }

  /** Something else was new a moment ago, or a new level waits to tell what it brings. */
  private givesWay(flow: FlowName): boolean {
    return interruptions.has(flow) && (this.isPausing || this.queue.includes('LevelUp'));
  }

  /**
   * For an offer that opens in the middle of play outside the flows: whether it may now. If so, the
   * next pop-up keeps its distance from it.
   */
  takeMoment(): boolean {
    const isBusy = !this.isIdle || !isScreenFree() || popupHooks.cantPopup.some();
    if (isBusy || this.isPausing) return false;
    this.lastNews = clock.time;
    return true;
  }

  warmUp(): void {
    const loop = timers.loop(ONLINE_INTERVAL, ONLINE_INTERVAL, () =>
      this.runOnlineIntervalProcess(),
    );
    this.scope.defer(() => timers.cancel(loop));
    const views = Entry.require(ViewManager);
    views.interpolate(new ViewAutoPopupInterpolator(this));
    views.interpolate(new CheckTimeoutInterpolator(this));
  }

  executeCloseViewProcess(): void {
    this.start('CloseView');
    this.executeCheckTimeoutProcess();
  }

  executeCheckTimeoutProcess(): void {
    this.start('CheckTimeout');
  }

  executeGameStartProcess(): void {
    this.start('GameStart');
  }

  executeLevelUpProcess(): void {
    if (!isBuilding()) this.start('LevelUp');
  }

  /** The player has left the board. */
  executeGiftViewProcess2(): void {
    if (!isBuilding()) this.start('DisplayGiftFlow2');
  }

  /** Between the board and the room, where an offer interrupts nothing. */
  executePageChangeProcess(): void {
    if (isScreenFree()) this.start('PageChange');
  }

  runOnlineIntervalProcess(): void {
    if (this.isIdle && isScreenFree() && !popupHooks.cantPopup.some()) this.start('OnlineInterval');
  }

  private start(flow: FlowName): void {
    if (this.queue.includes(flow, 1)) return;
    if (this.queue.push(flow) === 1) void this.runQueue();
  }

  private async runQueue(): Promise<void> {
    for (let flow = this.queue[0]; flow; flow = this.queue[0]) {
      try {
        const completed = await this.run(flow);
        popupHooks.flowEnded.emit(flow, completed);
        if (flow === 'GameStart') void SDKManager.Pay.queryOrder(false);
        if (flow === 'GameStart' || flow === 'LevelUp') await this.executeTabBarItemUnlockGuide();
      } catch (error) {
        faults.report(error, `Pop-up flow ${flow}`);
      }
      this.queue.shift();
    }
  }

  /** Returns false when a window ended it early. */
  private async run(flow: FlowName): Promise<boolean> {
    const skipped = leftOut(flow, (name) => isDue(name, flow));
    const began = page();
    for (const name of flows[flow]) {
      if (this.givesWay(flow)) return true;
      const task = popups[name];
      if (!task || skipped.includes(name) || !passesGates(task)) continue;
      if (!(await awaitTurn(name, flow))) continue;
      if (this.givesWay(flow)) return true;
      // Who has gone on to the board or a cup wants to play: what is only news comes another time.
      if (page() !== began && startNews.has(name)) continue;
      this.showing = name;
      try {
        if (!(await task.execute(flow))) return false;
      } catch (error) {
        faults.report(error, name);
      } finally {
        this.showing = null;
        this.lastNews = clock.time;
      }
    }
    return true;
  }

  private async executeTabBarItemUnlockGuide(): Promise<void> {
    await until(isScreenFree);
    const { card, cup, rank } = tabUnlockGuides;
    const begins = [card, cup, rank].some((tryStartUnlockGuide) => tryStartUnlockGuide());
    if (begins) this.lastNews = clock.time;
  }
}

function page(): string {
  const { currentGameModule, currentTabViewController } = Entry.require(TabBarManager);
  return `${currentGameModule} ${currentTabViewController?.currentTabBarStage}`;
}

const passesGates = (task: PopupTask): boolean => task.skipsGuideGates || areGuidesDone();

/**
 * Returns whether it is to open now. It is loaded first: a window on its way would either block the
 * player, or arrive in the middle of a drag.
 */
async function awaitTurn(name: PopupName, flow: FlowName): Promise<boolean> {
  do {
    await until(isScreenFree);
    if (!isDue(name, flow) || (await popups[name]?.preload?.()) === false) return false;
  } while (!isScreenFree());
  return true;
}

function isDue(name: PopupName, flow: FlowName): boolean {
  const task = popups[name];
  try {
    return task !== undefined && passesGates(task) && task.predicate(flow);
  } catch (error) {
    faults.report(error, name);
    return false;
  }
}
