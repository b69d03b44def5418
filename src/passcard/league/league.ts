import type { Activity } from '../../activities/activity';
import { ActivityManager } from '../../activities/activity-manager';
import { createRetryingRefresh } from '../../activities/refresh-on-new-day';
import { BaseController } from '../../core/base-controller';
import { Entry } from '../../core/entry';
import { GameUtils } from '../../core/game-utils';
import { TickManager } from '../../core/tick-manager';
import { registered } from '../../engine';
import { PlayerManager } from '../../player/player-manager';
import { playerHooks, playerPorts } from '../../player/ports';
import { GetType } from '../../player/resource-type';
import { askServer } from '../../protocol/ask';
import { pbMsg } from '../../protocol/messages';
import { type ClaimResult, claimSettlement } from '../rank/claim-settlement';
import { GRADES } from '../rank/league-rules';
import { initTotalStarsOnce } from './all-stars';
import { reportPeakAndRegionTitles, reportWeekSettle } from './league-reports';
import { leagueDataChanged } from './ports';
import { type Honor, isWeekResult, type Settlement, titlesIn } from './settlements';
import { isWeekSettling, startOfLeagueWeek } from './week';

const { EnMid } = pbMsg;
const { ACTIVITY_TYPE_NEW_RANK } = pbMsg.EnActivityType;

/**
 * What the server last reported about the player in the league: grade, region, titles, and results
 * with unclaimed rewards. The class also sends the player's choices to the server.
 */
@registered('League')
export class League extends BaseController {
  /** The player's grades of this week and of the previous one; 0 until they are known. */
  CurStage = 0;
  LastStage = 0;
  /** The region that the player has chosen; 0 until then. */
  ProvinceId = 0;
  CityId = 0;
  rankTitles: readonly pbMsg.TitleInfo[] = [];

  private rankBalance: readonly Settlement[] = [];
  /**
   * Keys of results that the player has claimed or seen. The reply to an older request must not
   * bring these results back.
   */
  private readonly removedKeys = new Set<string>();
  private pendingRequest: Promise<boolean> | null = null;
  /** The start of the week in which the server reported the grades. */
  private gradesWeek = 0;
  private week = 0;
  private wasSettling = false;
  private readonly refresh = createRetryingRefresh(() => this.requestRegionInfo());

  static get instance(): League {
    return Entry.require(League);
  }

  get activity(): Activity | null {
    return ActivityManager.instance.getActivityByType(ACTIVITY_TYPE_NEW_RANK);
  }

  /**
   * The player's grade in the week that the page shows; 0 until it is known. While the previous
   * week is being settled, the page still shows that week.
   */
  get shownGrade(): number {
    const isTold = this.gradesWeek === TickManager.weekStartTime();
    return (isWeekSettling() && isTold && this.LastStage) || this.CurStage;
  }

  /** Results of past weeks whose rewards can be claimed, the oldest first. */
  get unclaimedWeeks(): Settlement[] {
    return this.visibleSettlements.filter(isWeekResult);
  }
  /** Titles that the player has won but not seen yet. */
  get newHonors(): Honor[] {
    return titlesIn(this.visibleSettlements);
  }
  /**
   * The results to show now. They are hidden until 05:00 on Mondays: the server has them at
   * midnight, but until then the page says that the week is still being settled.
   */
  private get visibleSettlements(): readonly Settlement[] {
    return isWeekSettling() ? [] : this.rankBalance;
  }
  get HasUnclaimed(): boolean {
    return this.unclaimedWeeks.length > 0 || this.newHonors.length > 0;
  }
  get wornTitle(): pbMsg.TitleInfo | undefined {
    return this.rankTitles.find(({ isSelect }) => isSelect);
  }

  /** Returns the player's grade during the week of this result. */
  gradeOfWeek({ activityParam }: Settlement): number {
    return GameUtils.clamp(Number(activityParam) || this.LastStage, 1, GRADES);
  }

  // ---- requests: each returns whether the server agreed, and changes nothing otherwise ----

  /**
   * Asks for the player's grades, region and results. A call during another one waits for the same
   * reply.
   */
  requestRegionInfo(): Promise<boolean> {
    this.pendingRequest ??= this.fetchStanding().finally(() => {
      this.pendingRequest = null;
    });
    return this.pendingRequest;
  }

  private async fetchStanding(): Promise<boolean> {
    const { ProvinceId, CityId } = this;
    const request = pbMsg.NcGetActivityRankGroup.create({ activityId: this.activity?.id });
    const { reply, response } = await askServer(request, pbMsg.NsGetActivityRankGroup);
    if (!reply) return false;
    this.CurStage = reply.grade;
    this.LastStage = reply.lastGrade;
    this.gradesWeek = TickManager.weekStartTime();
    // If the player has chosen another region since the request, the reply contains the old one.
    if (ProvinceId === this.ProvinceId && CityId === this.CityId) {
      this.ProvinceId = reply.provinceId;
      this.CityId = reply.cityId;
    }
    const settled = response?.takeResponsePart(pbMsg.NsActivityRankSettleRecord)?.content;
    this.keepUnclaimedSettlements(settled?.recordList ?? this.rankBalance);
    return true;
  }

  async requestChangeRegionInfo(provinceId: number, cityId: number): Promise<boolean> {
    const choice = { activityId: this.activity?.id, group: 0, provinceId, cityId };
    const request = pbMsg.NcSelectActivityRankGroup.create(choice);
    const { isSuccess, response } = await askServer(request);
    // Without a reply, this doesn't ask again: the player has waited long enough, and can send the
    // same choice once more.
    if (!response) return false;
    if (!isSuccess) {
      // The server may refuse the choice because it has already accepted an earlier one whose reply
      // was lost. So this checks which region the server has stored.
      const isKnown = await this.requestRegionInfo();
      return isKnown && this.ProvinceId === provinceId && this.CityId === cityId;
    }
    this.ProvinceId = provinceId;
    this.CityId = cityId;
    return true;
  }

  /** Updates the player's own titles from the server. Returns whether the server replied. */
  async requestHonor(): Promise<boolean> {
    const { rankTitles } = this;
    const { reply } = await askServer(EnMid.MID_NC_GET_RANK_TITLE, pbMsg.NsGetRankTitle);
    if (!reply) return false;
    // If the player has changed the worn title since the request, the reply contains the old one.
    if (rankTitles === this.rankTitles) this.rankTitles = reply.selfTitles;
    leagueDataChanged.emit();
    return true;
  }

  /** Lets the player wear another title, or none if the id is 0. */
  async requestChangeHonor(rankTitleId: number): Promise<boolean> {
    const request = pbMsg.NcSelectRankTitle.create({ rankTitleId });
    const { isSuccess } = await askServer(request);
    if (!isSuccess) return false;
    this.rankTitles = this.rankTitles.map((title) =>
      pbMsg.TitleInfo.create({ ...title, isSelect: title.rankTitleId === rankTitleId }),
    );
    leagueDataChanged.emit();
    return true;
  }

  // ---- settlements ----

  async claimWeek(result: Settlement): Promise<ClaimResult> {
    const outcome = await claimSettlement(result, GetType.TabRankAward, () =>
      this.removeSettlements([result]),
    );
    if (outcome === 'paid') reportWeekSettle(this.gradeOfWeek(result), result);
    return outcome;
  }

  /**
   * Marks the new titles as seen. If the server doesn't receive this, the titles are shown again
   * after the next login.
   */
  async reportAndMarkHonorsSeen(): Promise<void> {
    reportPeakAndRegionTitles(this.newHonors, this.CityId);
    this.removeSettlements(this.rankBalance.filter((record) => !isWeekResult(record)));
    await askServer(EnMid.MID_NC_RECEIVE_ACTIVITY_RANK_TITLE);
  }

  protected override onInit(): void {
    initTotalStarsOnce(PlayerManager.instance.userData);
    this.keepUnclaimedSettlements(playerPorts.loginResult()?.rankSettlements ?? []);
    this.week = startOfLeagueWeek();
    this.wasSettling = isWeekSettling();
    this.scope.add(playerHooks.secondPassed, () => {
      this.announceSettlingChange();
      this.refreshOnNewWeek();
    });
  }

  /**
   * Rewards from earlier weeks can't be claimed while a week is being settled. So their red dot
   * disappears at midnight and returns in the morning.
   */
  private announceSettlingChange(): void {
    if (this.wasSettling === isWeekSettling()) return;
    this.wasSettling = isWeekSettling();
    leagueDataChanged.emit();
  }

  /**
   * Asks for the results of a week that was settled while the game was open, so that the red dot
   * appears without a new login.
   */
  private refreshOnNewWeek(): void {
    if (this.week === startOfLeagueWeek()) return;
    this.week = startOfLeagueWeek();
    if (this.activity && ActivityManager.instance.checkLevelIsOk()) void this.refresh();
  }

  private removeSettlements(records: readonly Settlement[]): void {
    for (const record of records) this.removedKeys.add(keyOf(record));
    this.keepUnclaimedSettlements(this.rankBalance);
  }

  private keepUnclaimedSettlements(records: readonly Settlement[]): void {
    this.rankBalance = records.filter(
      (record) =>
        record.activityType === ACTIVITY_TYPE_NEW_RANK && !this.removedKeys.has(keyOf(record)),
    );
    leagueDataChanged.emit();
  }
}

const keyOf = ({ recordId, sRecordId, activityParam }: Settlement): string =>
  `${recordId}/${sRecordId}/${activityParam}`;
