import { DREAM_LEVEL } from '../../../content/tables/tunables';
import { DreamModel } from '../../config/models';
import { BaseController } from '../../core/base-controller';
import { Entry } from '../../core/entry';
import { EventManager } from '../../core/event-manager';
import { EventName } from '../../core/event-name';
import { i18nManager } from '../../core/i18n-manager';
import { type Point, registered } from '../../engine';
import { FunctionsUtils } from '../../player/functions-utils';
import { PlayerManager } from '../../player/player-manager';
import { playerHooks } from '../../player/ports';
import { GetType, ResourceType } from '../../player/resource-type';
import { rewardsOfProps } from '../../player/reward-tables';
import type { pbMsg } from '../../protocol/messages';
import { RedDotManager, RedDotType } from '../../ui/red-dot-manager';
import type { LiveEvent } from '../common/event-controller';
import { eventHooks } from '../common/ports';
import { UserDreamActivityDataModel } from './dream-data';

/** Sent when a run of the dream event begins or ends, and when one of its rewards is taken. */
export const DreamChanged = 'dream_changed';

declare module '../../core/event-name' {
  interface EventPayloads {
    [DreamChanged]: [];
  }
}

export type Target = Readonly<pbMsg.Dream>;
export type TargetState = 'ahead' | 'waiting' | 'taken';

/** The player's progress from the last target that was reached to the next one. */
export interface ProgressData {
  readonly progress: number;
  readonly curValue: number;
  readonly targetValue: number;
  readonly targetConfigId: string;
}

/**
 * The rules of the dream event: for seven days, the stars that the player earns also light a
 * constellation, in which each star is a target with a reward.
 */
@registered('DreamActivityController')
export class DreamActivityController extends BaseController implements LiveEvent {
  /**
   * Whether a target was reached since the game started, and the event's window hasn't been opened
   * since.
   */
  hasUnseenTarget = false;
  private wasRunning = false;

  static get instance(): DreamActivityController {
    return Entry.require(DreamActivityController);
  }

  get dreamData(): UserDreamActivityDataModel {
    return PlayerManager.instance.userData.getArea(UserDreamActivityDataModel);
  }

  /** Whether a run is open for this player. It begins when the player joins, and lasts a week. */
  get isActivityOpen(): boolean {
    return this.dreamData.intervalToActivityEnd > 0;
  }

  get activity(): LiveEvent['activity'] {
    const data = this.dreamData;
    return { id: data.joinTimes, intervalToClose: () => data.intervalToActivityEnd };
  }

  /** Whether the rules must still be shown in this run. */
  get canShowRuleView(): boolean {
    return this.isActivityOpen && !this.dreamData.hadShowView;
  }

  /**
   * Whether the window with the run's result must still be shown. The rewards are paid without this
   * window. A player who reached no target has no result.
   */
  get needSettle(): boolean {
    return !this.dreamData.hadSettle && !this.isActivityOpen && this.reachedCount > 0;
  }

  get targets(): readonly Target[] {
    return DreamModel.modelsArray;
  }

  get reachedCount(): number {
    return this.targets.filter(({ score }) => score <= this.dreamData.value).length;
  }

  targetState({ id, score }: Target): TargetState {
    const { value, rewardedNodes } = this.dreamData;
    if (value < score) return 'ahead';
    return rewardedNodes.includes(id) ? 'taken' : 'waiting';
  }

  getProgressData(): ProgressData {
    const { targets } = this;
    const index = Math.min(this.reachedCount, targets.length - 1);
    const from = targets[index - 1]?.score ?? 0;
    const { id = '', score = 1 } = targets[index] ?? {};
    const targetValue = score - from;
    const curValue = Math.min(this.dreamData.value - from, targetValue);
    return { progress: curValue / targetValue, curValue, targetValue, targetConfigId: id };
  }

  claimableTargets(): Target[] {
    return this.targets.filter((target) => this.targetState(target) === 'waiting');
  }

  canShowRedDot(): boolean {
    return this.isActivityOpen && this.claimableTargets().length > 0;
  }

  /**
   * Begins the player's next run if the level and the pause since the last run allow it. Rewards
   * that are left over from that run are paid first.
   */
  tryJoinActivity(): void {
    if (PlayerManager.instance.userData.level < DREAM_LEVEL || !this.dreamData.isPauseOver) return;
    this.payLeftoversAndRefresh();
    this.dreamData.beginRun();
    PlayerManager.sync();
    this.payLeftoversAndRefresh();
  }

  /** Counts earned stars towards the targets while a run is open, and saves. */
  tryAddValue(stars: number, from?: Point): void {
    const { reachedCount } = this;
    if (!this.isActivityOpen || reachedCount === this.targets.length) return;
    this.dreamData.value += stars;
    this.hasUnseenTarget ||= this.reachedCount > reachedCount;
    PlayerManager.sync();
    refreshDot();
    EventManager.dispatch(EventName.UP_PASSCARD_RES, {
      passCardId: 'dream',
      resourceType: ResourceType.Star,
      addValue: stars,
      animationPoint: from,
      isNotShowAnimation: !from,
    });
  }

  /** Pays the rewards of all targets that were reached, and returns them. Each target pays once. */
  claimReachedTargets(): pbMsg.RewardItem[] {
    const waiting = this.claimableTargets();
    if (waiting.length === 0) return [];
    const rewards = waiting.flatMap(rewardsOf);
    this.dreamData.rewardedNodes.push(...waiting.map(({ id }) => id));
    FunctionsUtils.takeAndSyncPbRewards(rewards, GetType.DreamActivity);
    refreshDot();
    EventManager.dispatch(DreamChanged);
    return rewards;
  }

  resetDayAndTryJoin(): void {
    this.dreamData.todayShowViewTimes = 0;
    // A run begins at a level-up. But level-ups are rare late in the game and end at the top level,
    // so further runs also begin on a new day.
    if (this.dreamData.joinTimes > 0 && !this.needSettle) this.tryJoinActivity();
  }

  protected override onGameStart(): void {
    this.payLeftoversAndRefresh();
    this.scope.add(playerHooks.secondPassed, () => {
      if (this.isActivityOpen !== this.wasRunning) this.payLeftoversAndRefresh();
    });
    this.scope.add(playerHooks.starsEarned, (stars, from) => this.tryAddValue(stars, from));
    EventManager.instance.addListener(EventName.UP_LEVEL, () => this.tryJoinActivity());
  }

  private payLeftoversAndRefresh(): void {
    this.wasRunning = this.isActivityOpen;
    const leftOver = this.isActivityOpen ? [] : this.claimReachedTargets();
    if (leftOver.length > 0) {
      eventHooks.paidOut.emit(leftOver, i18nManager.getLabel('dream_title'));
    }
    refreshDot();
    EventManager.dispatch(DreamChanged);
    EventManager.dispatch(EventName.REFRESH_TASK_TEMP_VIEW);
  }
}

const refreshDot = () => RedDotManager.sendRedDotRefresh([RedDotType.DreamActivity]);

export const rewardsOf = ({ propID }: Target): pbMsg.RewardItem[] => rewardsOfProps(propID);
