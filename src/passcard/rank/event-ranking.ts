import type { Activity } from '../../activities/activity';
import { ActivityManager } from '../../activities/activity-manager';
import { RunFlag } from '../../activities/run-flag';
import { ActivityRankRewardModel } from '../../config/models';
import { DAY } from '../../core/calendar-time';
import { TickManager } from '../../core/tick-manager';
import { PlayerManager } from '../../player/player-manager';
import { askServer } from '../../protocol/ask';
import { pbMsg } from '../../protocol/messages';
import { passOf } from '../model/pass-card-controller';
import { passSettings } from '../model/pass-settings';
import { type ClaimResult, claimSettlement } from './claim-settlement';
import { rankings } from './ports';
import { prizePropsIdFor } from './prizes';
import { RankPages } from './rank-pages';
import { type RankName, rankSettings } from './rank-settings';

const { EnCode } = pbMsg;

export enum RankDay {
  Today = 0,
  Yesterday = -1,
}

const PAGE_SIZE = 30;

/**
 * The ranking of one live event: its lists, the player's group, and the prizes that the player can
 * claim.
 */
export class EventRanking {
  private readonly lists = new Map<string, RankPages>();
  /** Results that were settled but not claimed yet, the oldest first. */
  readonly rankBalance: pbMsg.ActivityRankSettleRecord[] = [];
  /** The number of the player's group; 0 while it isn't known. */
  private group = 0;
  private readonly rulesSeen: RunFlag;

  constructor(readonly name: RankName) {
    this.rulesSeen = new RunFlag(`${name}_rank_rules_seen`, () => this);
  }

  get activity(): Activity | null {
    return ActivityManager.instance.getActivityByType(passSettings[this.name].activityType);
  }

  /**
   * Whether there are lists to look at: the event has switched its ranking on, and the run has
   * opened and is still online. This includes the day after the end of play.
   */
  get isAvailable(): boolean {
    const { activity } = this;
    return Boolean(rankings[this.name] && activity?.isOnline() && !activity.isOnlineButNotOpen());
  }

  get shouldShowButton(): boolean {
    return (
      this.isAvailable && (rankings[this.name]?.canShow?.() ?? passOf(this.name).isOpenToPlayer)
    );
  }

  // ---- lists ----

  getRankData(rankType: pbMsg.EnRankType, day: RankDay): RankPages {
    const key = `${rankType} ${day}`;
    const pages = this.lists.get(key) ?? new RankPages();
    this.lists.set(key, pages);
    return pages;
  }

  /** Loads the next page of a list. Returns whether the server replied. */
  requestRankData(rankType: pbMsg.EnRankType, rankDay: RankDay): Promise<boolean> {
    return this.getRankData(rankType, rankDay).uploadScoreAndLoad({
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

  /**
   * Full days of 24 hours since the run began. The server counts them the same way, and not from
   * midnight.
   */
  get daysSinceStart(): number {
    return Math.floor((TickManager.timestamp - (this.activity?.startOpenTime ?? Infinity)) / DAY);
  }

  get hasRankingOfYesterday(): boolean {
    return this.daysSinceStart > 0;
  }

  /**
   * Returns the id of the row in the props table with the prize for a place, or undefined if the
   * place wins nothing.
   */
  prizePropsIdAt(rankType: pbMsg.EnRankType, rank: number): string | undefined {
    const { activityType } = passSettings[this.name];
    return prizePropsIdFor(ActivityRankRewardModel.modelsArray, activityType, rankType, rank);
  }

  // ---- the group ----

  /**
   * Returns the number of the player's group, 0 if the player is in none, or null if the server
   * couldn't be reached.
   */
  async requestRankGroup(): Promise<number | null> {
    if (this.group > 0) return this.group;
    const { hasSelectedGroup } = this;
    const request = pbMsg.NcGetActivityRankGroup.create({ activityId: this.activity?.id });
    const { reply } = await askServer(request, pbMsg.NsGetActivityRankGroup);
    if (!reply) return null;
    // The player changed groups during the request, so the reply names the old group.
    if (hasSelectedGroup !== this.hasSelectedGroup) return this.requestRankGroup();
    this.group = reply.groupRankGroup;
    return this.group;
  }

  /**
   * Returns how many groups the player can choose from, or null if the server couldn't be reached.
   */
  async requestMaxSltGroup(): Promise<number | null> {
    const request = pbMsg.NcGetActivityRankGroupMax.create({ activityId: this.activity?.id });
    const { reply } = await askServer(request, pbMsg.NsGetActivityRankGroupMax);
    return reply?.groupMax ?? null;
  }

  /** Whether the player has already changed groups in this run, which is possible only once. */
  get hasSelectedGroup(): boolean {
    const id = String(this.activity?.id);
    const { rankDatas } = PlayerManager.instance.userData.activityData;
    return rankDatas.some((one) => one.activityId === id && one.hasSelectedGroup);
  }

  get canChangeGroup(): boolean {
    return !this.hasSelectedGroup && (this.activity?.isOpenCanPlay() ?? false);
  }

  /**
   * Moves the player to another group, which is possible once in each run. "alreadyChanged"
   * means that the server had accepted an earlier change, whose reply was lost.
   */
  async changeGroup(group: number): Promise<'changed' | 'alreadyChanged' | 'failed'> {
    const activityId = this.activity?.id;
    const request = pbMsg.NcSelectActivityRankGroup.create({ activityId, group });
    const { isSuccess, code } = await askServer(request);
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
    return isSuccess ? 'changed' : 'alreadyChanged';
  }

  // ---- the rules ----

  /** Whether the player hasn't yet seen the rules in full during this run. */
  get isFirstShow(): boolean {
    return this.isAvailable && !this.rulesSeen.isSet;
  }

  markRulesSeen(): void {
    if (this.isAvailable) this.rulesSeen.isSet = true;
  }

  // ---- prizes ----

  /**
   * Claims a prize. After a failure, the result stays in `rankBalance` and on the server, so that
   * the player can try again.
   */
  claim(record: pbMsg.ActivityRankSettleRecord): Promise<ClaimResult> {
    return claimSettlement(record, rankSettings[this.name].gain, () => {
      const index = this.rankBalance.indexOf(record);
      if (index >= 0) this.rankBalance.splice(index, 1);
    });
  }
}
