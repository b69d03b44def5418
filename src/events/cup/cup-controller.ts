import { CUP_CHALLENGE_SECONDS } from '../../../content/tables/tunables';
import { RunFlag } from '../../activities/run-flag';
import { announceChangeAndDiscoveries } from '../../board/model/board-change';
import { advanceBoard } from '../../board/model/board-time';
import { BoardType } from '../../board/model/game-board-define';
import { BoardEvent } from '../../board/model/item-define';
import { boardHooks } from '../../board/model/ports';
import { withoutCountingAsPlay } from '../../core/acts';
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
import { type CupData, firstListedCupRun } from './cup-data';
import { resetCupTasks } from './cup-task-handlers';
import { cupHooks } from './ports';
import { type UserCupDataModel, userCups } from './user-cup-data-model';

/** Knows which cups are open, and begins and ends their challenges. */
@registered('CupController')
export class CupController extends BaseController {
  /**
   * End of the challenge that ends next, in seconds of the game's clock. It is compared with the
   * clock every second, because a challenge also ends while the player does nothing.
   */
  private nextChallengeEnd = Number.POSITIVE_INFINITY;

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
    // The player leaves a closed cup here, before the game chooses its first page. Otherwise the
    // game would start in that cup.
    const cup = this.curCupData;
    if (cup && (!cup.isOpen || isClosed(cup))) this.userCupData.selectCup('');
  }

  protected override onGameStart(): void {
    const events = EventManager.instance;
    events.addListener(EventName.ACTIVITY_ONLINE_STATUS_CHANGE, () => this.settleClosedCups());
    events.addListener(EventName.ACTIVITY_OPEN_STATUS_CHANGE, (run) => {
      const { curCupData: cup } = this;
      if (run && run === cup?.activity && isClosed(cup)) cupHooks.playerMustLeave.emit();
      this.settleClosedCups();
    });
    // The player may have bought the paid rewards of the cup's pass just before having to leave the
    // cup. If the purchase arrives only now, its rewards must still be paid out.
    this.scope.add(orderGranted, () => this.settleClosedCups());
    this.scope.add(boardHooks.refusesEnergy, (board) => {
      const { curCupData: cup } = this;
      return cup !== undefined && board === cup.boardData && isClosed(cup);
    });
    this.scope.add(playerHooks.secondPassed, () => {
      if (TickManager.timestamp < this.nextChallengeEnd) return;
      this.saveAndRefreshCup();
      cupHooks.challengeExpired.emit();
    });
    this.settleClosedCups();
    this.updateNextChallengeEnd();
  }

  // ---- which cups there are ----

  /**
   * Id of the level cup (a cup that is permanently open) whose challenge is running, or empty if
   * there is none.
   */
  get doingLevelCupId(): string {
    return (
      this.userCupData.cups.find((cup) => !cup.isTimeLimited && cup.isChallenging())?.cupId ?? ''
    );
  }
  /**
   * Id of the limited cup that is open to the player now, or empty if there is none. Limited cups
   * are open only during an event.
   */
  get limitCupId(): string {
    return this.userCupData.cups.find((cup) => cup.isTimeLimited && cup.isOpen)?.cupId ?? '';
  }

  /** Returns the first open cup in which the player has never begun a challenge. */
  getFristCupData(): CupData | null {
    return this.userCupData.cups.find((cup) => cup.state === 'new' && cup.isOpen) ?? null;
  }

  /**
   * Whether a challenge can begin in this cup now. Only one level cup can be challenged at a time.
   */
  canOpenCupActivity(cupIdToChallenge: string): boolean {
    const cup = this.userCupData.getCupData(cupIdToChallenge);
    if (!cup?.isOpen || (cup.state !== 'new' && cup.state !== 'lost')) return false;
    return cup.isTimeLimited || this.doingLevelCupId === '';
  }

  /**
   * The run of the current cup's pass. The pass belongs to the cup, so it continues after the cup's
   * challenges have ended.
   */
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

  /**
   * Whether the event's run in which the player played this cup is known to be over. The cup's
   * rewards may still be unpaid then.
   */
  isRunOver(cupId: string): boolean {
    const cup = this.userCupData.getCupData(cupId);
    return cup !== undefined && isRunOver(cup);
  }

  // ---- the player's actions ----

  /**
   * Makes this the current cup, whose board and rooms the game shows. With an empty id, no cup is
   * current. If the cup that the player leaves has closed, its rewards are paid.
   */
  switchCupAndSettle(cupId: string): void {
    this.userCupData.selectCup(cupId);
    const { curCupData: cup } = this;
    // The cup's board catches up with the time that has passed. That must not count as something
    // that the player did, for example if a bubble has expired in the meantime.
    if (cup) withoutCountingAsPlay(advanceBoard, cup.boardData, TickManager.timestamp);
    this.settleClosedCups();
    if (cup?.activity) cup.activityId = String(cup.activity.id);
    if (cup) beginPass(cup);
    this.saveAndRefreshCup();
  }

  /**
   * Begins the cup's challenge, or a new one after a lost challenge. Returns whether it has begun.
   */
  startCupActivity(cupIdToChallenge: string): boolean {
    this.settleClosedCups();
    const cup = this.userCupData.getCupData(cupIdToChallenge);
    if (!cup || !this.canOpenCupActivity(cupIdToChallenge)) return false;
    const removed = cup.removeChallengeItems();
    const close = cup.activity?.endOpenTime ?? Number.POSITIVE_INFINITY;
    cup.endTime = Math.min(Math.floor(TickManager.timestamp) + CUP_CHALLENGE_SECONDS, close);
    this.saveAndRefreshCup();
    // `saveAndRefreshCup` has checked again whether the great order, which wins the cup, can be
    // delivered. So listeners don't see it as ready if the items for it were removed above.
    cupHooks.challengeStarted.emit(cup, removed);
    EventManager.dispatch(BoardEvent.UpdateUnclaimedDisplayItem);
    if (cup === this.curCupData) announceChangeAndDiscoveries(cup.boardData);
    return true;
  }

  /** Called when the player has delivered the cup's great order, which wins the cup. */
  winCup(cupId: string): void {
    const cup = this.userCupData.getCupData(cupId);
    if (!cup) return;
    cup.isCupTaken = true;
    cupHooks.won.emit(cup);
    this.saveAndRefreshCup();
  }

  // ---- time ----

  /**
   * Pays the waiting rewards of limited cups that have closed, and resets the cups whose run is
   * over. A cup that the player is in is left alone; if its run is over, the player is led out
   * first.
   */
  private settleClosedCups(): void {
    for (const cup of this.userCupData.cups.filter(isClosed)) {
      if (cup !== this.curCupData) withoutCountingAsPlay(() => this.settleCup(cup));
      else if (isRunOver(cup)) cupHooks.playerMustLeave.emit();
    }
  }

  private settleCup(cup: CupData): void {
    const hasGone = isRunOver(cup);
    const pass = passOf('cup');
    const achievements = CupAchieveTaskController.instance;
    const record = pass.recordOf(cup.cupId);
    const ofPass = record && (hasGone ? pass.payOutRun(record) : pass.getAllRewards(record));
    const rewards = [...(ofPass ?? []), ...achievements.claimAll(cup.cupId)];
    if (hasGone) {
      const loose = untappedRewards(cup.boardData, cup.box.datas);
      FunctionsUtils.takePbRewards(loose, GetType.UseProp);
      rewards.push(...loose);
      achievements.resetAchievements(cup.cupId);
      resetCupTasks(cup);
      cup.resetExceptTrophy(PlayerManager.instance.userData.unclaimedData);
      this.saveAndRefreshCup();
    }
    if (rewards.length > 0) passHooks.settled.emit('cup', rewards);
  }

  private saveAndRefreshCup(): void {
    this.updateNextChallengeEnd();
    PlayerManager.sync();
    if (this.curCupData) {
      const orders = TaskManager.instance;
      orders.openNewTasks(TaskType.CupLimitTask, BoardType.CUP);
      orders.refreshTasks(BoardType.CUP);
    }
    RedDotManager.sendRedDotRefresh([RedDotType.SummerPasscard, RedDotType.CupAchieve]);
    EventManager.dispatch(EventName.CUP_ACTIVITY_OPEN_STATUS_CHANGE);
  }

  private updateNextChallengeEnd(): void {
    const running = this.userCupData.cups.filter((cup) => cup.isChallenging());
    this.nextChallengeEnd = Math.min(...running.map(({ endTime }) => endTime));
  }
}

/**
 * Starts the cup's pass. In each new run of the event, a limited cup gets an empty pass. If the
 * current run was mistakenly treated as over, its pass is kept.
 */
function beginPass(cup: CupData): void {
  const pass = passOf('cup');
  const hasBegun = new RunFlag(`cup_pass_${cup.cupId}`, () => cup);
  if (pass.recordOf(cup.cupId)?.isSettled && !hasBegun.isSet) pass.deleteRunRecord(cup.cupId);
  if (cup.isTimeLimited) hasBegun.isSet = true;
  pass.ensureRunRecord();
}

/**
 * Whether a limited cup can't be played any more, because its run has ended or is closed for play.
 * Always false for a cup without a challenge (`endTime` is 0).
 */
const isClosed = (cup: CupData): boolean =>
  isRunOver(cup) || (cup.isTimeLimited && cup.endTime > 0 && cup.activity?.intervalToClose() === 0);

/**
 * Whether the run in which the player played this limited cup is known to be over. If the server
 * says nothing about a run, the run continues.
 */
function isRunOver(cup: CupData): boolean {
  if (!cup.isTimeLimited || cup.endTime === 0) return false;
  const run = firstListedCupRun();
  if (!run) return false;
  return run !== cup.activity || cup.endTime <= run.startOpenTime || run.intervalToOffline() === 0;
}

declare module '../../core/event-name' {
  interface EventPayloads {
    /** A cup was entered, left or cleared, or its challenge began or ended. */
    [EventName.CUP_ACTIVITY_OPEN_STATUS_CHANGE]: [];
  }
}
