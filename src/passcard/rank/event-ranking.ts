import type { Activity } from '../../activities/activity';
import { ActivityManager } from '../../activities/activity-manager';
import { RunFlag } from '../../activities/run-flag';
import { ActivityRankRewardModel } from '../../config/models';
import { DAY } from '../../core/calendar-time';
import { TickManager } from '../../core/tick-manager';
import { PlayerManager } from '../../player/player-manager';
import { ask } from '../../protocol/ask';
import { pbMsg } from '../../protocol/messages';
import { passOf } from '../model/pass-card-controller';
import { passSettings } from '../model/pass-settings';
import { type ClaimResult, claimSettlement } from './claim-settlement';
import { rankings } from './ports';
import { prizeFor } from './prizes';
import { RankPages } from './rank-pages';
import { type RankName, rankSettings } from './rank-settings';

const { EnCode } = pbMsg;

export enum RankDay {
  Today = 0,
  Yesterday = -1,
}

const PAGE_SIZE = 30;

/** The rules of one event's ranking: its lists, the player's group, and the prizes that wait. */
export class EventRanking {
  private readonly lists = new Map<string, RankPages>();
  /** Settled and not claimed yet, oldest first. */
  readonly rankBalance: pbMsg.ActivityRankSettleRecord[] = [];
  /** 0 while it is not known. */
  private group = 0;
  private readonly rulesSeen: RunFlag;

  constructor(readonly name: RankName) {
    this.rulesSeen = new RunFlag(`${name}_rank_rules_seen`, () => this);
  }

  get activity(): Activity | null {
    return ActivityManager.instance.getActivityByType(passSettings[this.name].activityType);
  }

  /** Its event has switched it on, and there is a list to look at: also on the day after the run. */
  get isAvailable(): boolean {
    const { activity } = this;
    return Boolean(rankings[this.name] && activity?.isOnline() && !activity.isOnlineButNotOpen());
  }

  get hasButton(): boolean {
    return this.isAvailable && (rankings[this.name]?.canShow?.() ?? passOf(this.name).isValid);
  }

  // ---- lists ----

  getRankData(rankType: pbMsg.EnRankType, day: RankDay): RankPages {
    const key = `${rankType} ${day}`;
    const pages = this.lists.get(key) ?? new RankPages();
    this.lists.set(key, pages);
    return pages;
  }

  /** Adds a page to that list; returns whether the server replied. */
  requestRankData(rankType: pbMsg.EnRankType, rankDay: RankDay): Promise<boolean> {
    return this.getRankData(rankType, rankDay).load({
      activityId: this.activity?.id,
      activityType: this.activity?.type,
      activityParam: passOf(this.name).passCardData?.cupId,
      rankType,
      rankDay,
      pageCount: PAGE_SIZE,
    });
  }

  clearRankData(): void {
    this.lists.clear();
    this.group = 0;
  }

  /** From 0. The server's days begin with the run, not at midnight. */
  get dayOfRun(): number {
    return Math.floor((TickManager.timestamp - (this.activity?.startOpenTime ?? Infinity)) / DAY);
  }

  get hasYesterday(): boolean {
    return this.dayOfRun > 0;
  }

  /** The props id of what that place wins, if anything. */
  prizeAt(rankType: pbMsg.EnRankType, rank: number): string | undefined {
    const { activityType } = passSettings[this.name];
    return prizeFor(ActivityRankRewardModel.modelsArray, activityType, rankType, rank);
  }

  // ---- the group ----

  /** Null when the server could not be asked; 0 for a player who is in none. */
  async requestRankGroup(): Promise<number | null> {
    if (this.group > 0) return this.group;
    const { hasSelectedGroup } = this;
    const request = pbMsg.NcGetActivityRankGroup.create({ activityId: this.activity?.id });
    const { reply } = await ask(request, pbMsg.NsGetActivityRankGroup);
    if (!reply) return null;
    // The reply names the group that the player has left meanwhile.
    if (hasSelectedGroup !== this.hasSelectedGroup) return this.requestRankGroup();
    this.group = reply.groupRankGroup;
    return this.group;
  }

  /** How many groups there are to choose from; null when the server could not be asked. */
  async requestMaxSltGroup(): Promise<number | null> {
    const request = pbMsg.NcGetActivityRankGroupMax.create({ activityId: this.activity?.id });
    const { reply } = await ask(request, pbMsg.NsGetActivityRankGroupMax);
    return reply?.groupMax ?? null;
  }

  get hasSelectedGroup(): boolean {
    const id = String(this.activity?.id);
    const { rankDatas } = PlayerManager.instance.userData.activityData;
    return rankDatas.some((one) => one.activityId === id && one.hasSelectedGroup);
  }

  get canChangeGroup(): boolean {
    return !this.hasSelectedGroup && (this.activity?.isOpenCanPlay() ?? false);
  }

  /** "spent": the server knows of an earlier change, whose reply was lost. */
  async selectGroup(group: number): Promise<'changed' | 'spent' | 'failed'> {
    const activityId = this.activity?.id;
    const request = pbMsg.NcSelectActivityRankGroup.create({ activityId, group });
    const { isSuccess, code } = await ask(request);
    if (!isSuccess && code !== EnCode.CODE_INVALID_REQUEST) return 'failed';
    const { activityData } = PlayerManager.instance.userData;
    activityData.rankDatas = [
      ...activityData.rankDatas.filter((one) =>
        ActivityManager.instance.getActivityById(one.activityId),
      ),
      pbMsg.RankData.create({ activityId: String(activityId), hasSelectedGroup: true }),
    ];
    PlayerManager.sync();
    this.clearRankData();
    return isSuccess ? 'changed' : 'spent';
  }

  // ---- the rules ----

  /** Until the rules were seen in full during this run. */
  get isFirstShow(): boolean {
    return this.isAvailable && !this.rulesSeen.isSet;
  }

  markRulesSeen(): void {
    if (this.isAvailable) this.rulesSeen.isSet = true;
  }

  // ---- prizes ----

  /** After a failure the record stays, here and on the server. */
  claim(record: pbMsg.ActivityRankSettleRecord): Promise<ClaimResult> {
    return claimSettlement(record, rankSettings[this.name].gain, () => {
      const index = this.rankBalance.indexOf(record);
      if (index >= 0) this.rankBalance.splice(index, 1);
    });
  }
}
