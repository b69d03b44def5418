import { CUP_CHALLENGE_SECONDS } from '../../../content/tables/tunables';
import { RunFlag } from '../../activities/run-flag';
import { boardChanged } from '../../board/model/board-change';
import { advanceBoard } from '../../board/model/board-time';
import { BoardType } from '../../board/model/game-board-define';
import { BoardEvent } from '../../board/model/item-define';
import { boardHooks } from '../../board/model/ports';
import { byItself } from '../../core/acts';
import { BaseController } from '../../core/base-controller';
import { Entry } from '../../core/entry';
import { EventManager } from '../../core/event-manager';
import { EventName } from '../../core/event-name';
import { TickManager } from '../../core/tick-manager';
import { registered } from '../../engine';
import { passOf } from '../../passcard/model/pass-card-controller';
import { type PassRun, passHooks } from '../../passcard/model/ports';
import { FunctionsUtils } from '../../player/functions-utils';
import { PlayerManager } from '../../player/player-manager';
import { playerHooks } from '../../player/ports';
import { GetType } from '../../player/resource-type';
import { orderGranted } from '../../store/fulfilment/ports';
import { TaskType } from '../../tasks/task-interface';
import { TaskManager } from '../../tasks/task-manager';
import { RedDotManager, RedDotType } from '../../ui/red-dot-manager';
import { untappedRewards } from '../common/untapped-rewards';
import { CupAchieveTaskController } from './cup-achieve-task-controller';
import { type CupData, cupActivity } from './cup-data';
import { resetCupTasks } from './cup-task-handlers';
import { cupHooks } from './ports';
import { type UserCupDataModel, userCups } from './user-cup-data-model';

/** Which cups are open, and how their challenges begin and end. */
@registered('CupController')
export class CupController extends BaseController {
  /** To notice that a challenge has run out: no step of the player's marks that moment. */
  private nextEnd = Number.POSITIVE_INFINITY;

  static get instance(): CupController {
    return Entry.require(CupController);
  }

  get userCupData(): UserCupDataModel {
    return userCups();
  }
  get curCupData(): CupData | undefined {
    return this.userCupData.currentCupData;
  }

  protected override onInit(): void {
    // Before the module is chosen: nobody wakes up in a cup that has closed.
    const cup = this.curCupData;
    if (cup && (!cup.isOpen || isClosed(cup))) this.userCupData.selectCup('');
  }

  protected override onGameStart(): void {
    const events = EventManager.instance;
    events.addListener(EventName.ACTIVITY_ONLINE_STATUS_CHANGE, () => this.closeFinishedRuns());
    events.addListener(EventName.ACTIVITY_OPEN_STATUS_CHANGE, (run) => {
      const { curCupData: cup } = this;
      if (run && run === cup?.activity && isClosed(cup)) cupHooks.playerMustLeave.emit();
      this.closeFinishedRuns();
    });
    // A track may be paid for when the player has already been led out.
    this.scope.add(orderGranted, () => this.closeFinishedRuns());
    this.scope.add(boardHooks.refusesEnergy, (board) => {
      const { curCupData: cup } = this;
      return cup !== undefined && board === cup.boardData && isClosed(cup);
    });
    this.scope.add(playerHooks.secondPassed, () => {
      if (TickManager.timestamp < this.nextEnd) return;
      this.saveAndRefresh();
      cupHooks.challengeExpired.emit();
    });
    this.closeFinishedRuns();
    this.updateNextEnd();
  }

  // ---- which cups there are ----

  /** Empty while no level cup is being challenged. */
  get doingLevelCupId(): string {
    return this.userCupData.cups.find((cup) => !cup.isLimited && cup.isChallenging())?.cupId ?? '';
  }
  /** Empty while no limited cup is open to the player. */
  get limitCupId(): string {
    return this.userCupData.cups.find((cup) => cup.isLimited && cup.isOpen)?.cupId ?? '';
  }
  get inLimitCupActivity(): boolean {
    return this.limitCupId !== '';
  }

  /** The first cup that waits for its first challenge. */
  getFristCupData(): CupData | null {
    return this.userCupData.cups.find((cup) => cup.state === 'new' && cup.isOpen) ?? null;
  }

  /** A challenge can begin there now. Of the level cups one runs at a time. */
  canOpenCupActivity(cupId: string): boolean {
    const cup = this.userCupData.getCupData(cupId);
    if (!cup?.isOpen || (cup.state !== 'new' && cup.state !== 'lost')) return false;
    return cup.isLimited || this.doingLevelCupId === '';
  }

  /** A pass belongs to its cup, and outlives its challenges. */
  get passRun(): PassRun | null {
    const cup = this.curCupData;
    if (!cup) return null;
    return {
      id: cup.cupId,
      isOnline: () => true,
      isOpenCanPlay: () => cup.isOpen,
      intervalToClose: () => cup.activity?.intervalToClose() ?? Number.POSITIVE_INFINITY,
    };
  }

  /** Its run has gone, also while nothing of it is settled yet. */
  isRunOver(cupId: string): boolean {
    const cup = this.userCupData.getCupData(cupId);
    return cup !== undefined && isRunOver(cup);
  }

  // ---- the player's steps ----

  /** The player is in this cup from now on; with an empty id in none. */
  enterCup(cupId: string): void {
    this.userCupData.selectCup(cupId);
    const { curCupData: cup } = this;
    // Otherwise a bubble that expired meanwhile would count as play on this device.
    if (cup) byItself(advanceBoard, cup.boardData, TickManager.timestamp);
    this.closeFinishedRuns();
    if (cup?.activity) cup.activityId = String(cup.activity.id);
    if (cup) beginPass(cup);
    this.saveAndRefresh();
  }

  /** Begins the challenge, or begins it again after a loss. Returns whether it does. */
  startCupActivity(cupId: string): boolean {
    this.closeFinishedRuns();
    const cup = this.userCupData.getCupData(cupId);
    if (!cup || !this.canOpenCupActivity(cupId)) return false;
    const collected = cup.collectLineItems();
    const close = cup.activity?.endOpenTime ?? Number.POSITIVE_INFINITY;
    cup.endTime = Math.min(Math.floor(TickManager.timestamp) + CUP_CHALLENGE_SECONDS, close);
    this.saveAndRefresh();
    // The great order has noticed what it lost, and doesn't count as ready any more.
    cupHooks.challengeStarted.emit(cup, collected);
    EventManager.dispatch(BoardEvent.UpdateUnclaimedDisplayItem);
    if (cup === this.curCupData) boardChanged(cup.boardData);
    return true;
  }

  /** The great order has been delivered. */
  takeCup(cupId: string): void {
    const cup = this.userCupData.getCupData(cupId);
    if (!cup) return;
    cup.isCupTaken = true;
    cupHooks.won.emit(cup);
    this.saveAndRefresh();
  }

  // ---- time ----

  /** A limited cup that has closed pays what waits in it. Once its run has gone, it is new again. */
  private closeFinishedRuns(): void {
    for (const cup of this.userCupData.cups.filter(isClosed)) {
      if (cup !== this.curCupData) byItself(() => this.payWaitingRewards(cup));
      else if (isRunOver(cup)) cupHooks.playerMustLeave.emit();
    }
  }

  private payWaitingRewards(cup: CupData): void {
    const hasGone = isRunOver(cup);
    const pass = passOf('cup');
    const achievements = CupAchieveTaskController.instance;
    const record = pass.recordOf(cup.cupId);
    const ofPass = record && (hasGone ? pass.settleRun(record) : pass.getAllRewards(record));
    const rewards = [...(ofPass ?? []), ...achievements.claimAll(cup.cupId)];
    if (hasGone) {
      const loose = untappedRewards(cup.boardData, cup.box.datas);
      FunctionsUtils.takePbRewards(loose, GetType.UseProp);
      rewards.push(...loose);
      achievements.resetAchievements(cup.cupId);
      resetCupTasks(cup);
      cup.clear();
      this.saveAndRefresh();
    }
    if (rewards.length > 0) passHooks.settled.emit('cup', rewards);
  }

  private saveAndRefresh(): void {
    this.updateNextEnd();
    PlayerManager.sync();
    if (this.curCupData) {
      const orders = TaskManager.instance;
      orders.acceptNextTasks(TaskType.CupLimitTask, BoardType.CUP);
      orders.refreshTasks(BoardType.CUP);
    }
    RedDotManager.sendRedDotRefresh([RedDotType.SummerPasscard, RedDotType.CupAchieve]);
    EventManager.dispatch(EventName.CUP_ACTIVITY_OPEN_STATUS_CHANGE);
  }

  private updateNextEnd(): void {
    const running = this.userCupData.cups.filter((cup) => cup.isChallenging());
    this.nextEnd = Math.min(...running.map(({ endTime }) => endTime));
  }
}

/** Anew for each run of a limited cup, but not for one that seemed over and has come back. */
function beginPass(cup: CupData): void {
  const pass = passOf('cup');
  const hasBegun = new RunFlag(`cup_pass_${cup.cupId}`, () => cup);
  if (pass.recordOf(cup.cupId)?.isSettled && !hasBegun.isSet) pass.forgetRun(cup.cupId);
  if (cup.isLimited) hasBegun.isSet = true;
  pass.storeRunRecord();
}

/** Its run takes no more play, as far as that is known. */
const isClosed = (cup: CupData): boolean =>
  isRunOver(cup) || (cup.isLimited && cup.endTime > 0 && cup.activity?.intervalToClose() === 0);

/** Only when that is known: a run of which the server says nothing goes on. */
function isRunOver(cup: CupData): boolean {
  if (!cup.isLimited || cup.endTime === 0) return false;
  const run = cupActivity();
  if (!run) return false;
  return run !== cup.activity || cup.endTime <= run.startOpenTime || run.intervalToOffline() === 0;
}

declare module '../../core/event-name' {
  interface EventPayloads {
    /** A cup was entered, left or cleared, or its challenge began or ended. */
    [EventName.CUP_ACTIVITY_OPEN_STATUS_CHANGE]: [];
  }
}
