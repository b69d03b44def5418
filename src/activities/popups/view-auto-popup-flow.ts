import { BaseController } from '../../core/base-controller';
import { Entry } from '../../core/entry';
import { faults, registered, timers } from '../../engine';
import { areGuidesDone } from '../../guide/guide-gates';
import { SDKManager } from '../../platform/sdk-manager';
import { ViewManager } from '../../ui/view-manager';
import { leftOut } from './choices';
import { type FlowName, flows, type PopupName } from './flows';
import { CheckTimeoutInterpolator, ViewAutoPopupInterpolator } from './interpolators';
import { popupHooks, popups, tabUnlockGuides } from './ports';
import { isBuilding, isScreenFree } from './screen-state';
import { type PopupTask, until } from './show-view-task';

/** Seconds. */
const ONLINE_INTERVAL = 30;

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
  private hasEnded = false;

  static get instance(): ViewAutoPopupFlow {
    return Entry.require(ViewAutoPopupFlow);
  }

  get isIdle(): boolean {
    return this.queue.length === 0;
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

  runOnlineIntervalProcess(): void {
    if (this.isIdle && isScreenFree() && !popupHooks.cantPopup.some()) this.start('OnlineInterval');
  }

  override onDestroy(): void {
    this.hasEnded = true;
    this.queue.length = 0;
  }

  private start(flow: FlowName): void {
    if (this.queue.includes(flow, 1)) return;
    if (this.queue.push(flow) === 1) void this.runQueue();
  }

  private async runQueue(): Promise<void> {
    for (let flow = this.queue[0]; flow; flow = this.queue[0]) {
      try {
        const completed = await this.run(flow);
        if (this.hasEnded) return;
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
    for (const name of flows[flow]) {
      const task = popups[name];
      if (!task || this.hasEnded || skipped.includes(name) || !passesGates(task)) continue;
      // Asked and opened in the very step in which the screen is seen to be free.
      while (!this.hasEnded && !isScreenFree()) await until(isScreenFree);
      if (this.hasEnded || !isDue(name, flow)) continue;
      this.showing = name;
      try {
        if (!(await task.execute(flow))) return false;
      } catch (error) {
        faults.report(error, name);
      } finally {
        this.showing = null;
      }
    }
    return true;
  }

  private async executeTabBarItemUnlockGuide(): Promise<void> {
    await until(isScreenFree);
    if (this.hasEnded) return;
    const { card, cup, rank } = tabUnlockGuides;
    for (const tryStartUnlockGuide of [card, cup, rank]) if (tryStartUnlockGuide()) return;
  }
}

const passesGates = (task: PopupTask): boolean => task.skipsGuideGates || areGuidesDone();

function isDue(name: PopupName, flow: FlowName): boolean {
  const task = popups[name];
  try {
    return task !== undefined && passesGates(task) && task.predicate(flow);
  } catch (error) {
    faults.report(error, name);
    return false;
  }
}
