import type { Activity } from '../../activities/activity';
import { ActivityManager } from '../../activities/activity-manager';
import { untilReplied } from '../../activities/ask-each-day';
import { BaseController } from '../../core/base-controller';
import { Entry } from '../../core/entry';
import { GameUtils } from '../../core/game-utils';
import { TickManager } from '../../core/tick-manager';
import { registered } from '../../engine';
import { PlayerManager } from '../../player/player-manager';
import { playerHooks, playerPorts } from '../../player/ports';
import { GetType } from '../../player/resource-type';
import { ask } from '../../protocol/ask';
import { pbMsg } from '../../protocol/messages';
import { type ClaimResult, claimSettlement } from '../rank/claim-settlement';
import { GRADES } from '../rank/league-rules';
import { countAllStars } from './all-stars';
import { reportHonors, reportWeekSettle } from './league-reports';
import { leagueChanged } from './ports';
import { type Honor, honorsOf, isWeekResult, type Settlement } from './settlements';
import { currentLeagueWeek, isSettling } from './week';

const { EnMid } = pbMsg;
const { ACTIVITY_TYPE_NEW_RANK } = pbMsg.EnActivityType;

/** Where the player stands in the league, as the server last told: grade, region, titles, results. */
@registered('League')
export class League extends BaseController {
  /** This week's grade and last week's; 0 until known. */
  CurStage = 0;
  LastStage = 0;
  /** 0 until chosen. */
  ProvinceId = 0;
  CityId = 0;
  rankTitles: readonly pbMsg.TitleInfo[] = [];

  private rankBalance: readonly Settlement[] = [];
  /** A reply that was on its way meanwhile must not bring them back. */
  private readonly removedKeys = new Set<string>();
  private pendingRequest: Promise<boolean> | null = null;
  /** The start of the week in which the server told the grades. */
  private gradesWeek = 0;
  private week = 0;
  private wasSettling = false;
  private readonly refresh = untilReplied(() => this.requestRegionInfo());

  static get instance(): League {
    return Entry.require(League);
  }

  get activity(): Activity | null {
    return ActivityManager.instance.getActivityByType(ACTIVITY_TYPE_NEW_RANK);
  }

  /** While a week is being settled, it is the one in which that was played. 0 until known. */
  get shownGrade(): number {
    const isTold = this.gradesWeek === TickManager.weekStartTime();
    return (isSettling() && isTold && this.LastStage) || this.CurStage;
  }

  /** Those whose reward waits, the oldest first. */
  get unclaimedWeeks(): Settlement[] {
    return this.openSettlements.filter(isWeekResult);
  }
  /** Titles that the player has not been shown yet. */
  get newHonors(): Honor[] {
    return honorsOf(this.openSettlements);
  }
  /** The server knows them at midnight, but the page says until early in the morning that it settles. */
  private get openSettlements(): readonly Settlement[] {
    return isSettling() ? [] : this.rankBalance;
  }
  get HasUnclaimed(): boolean {
    return this.unclaimedWeeks.length > 0 || this.newHonors.length > 0;
  }
  get wornTitle(): pbMsg.TitleInfo | undefined {
    return this.rankTitles.find(({ isSelect }) => isSelect);
  }

  /** The grade in which that week was played. */
  gradeOfWeek({ activityParam }: Settlement): number {
    return GameUtils.clamp(Number(activityParam) || this.LastStage, 1, GRADES);
  }

  // ---- requests: each returns whether the server agreed, and changes nothing otherwise ----

  /** A second call meanwhile waits for the same reply. */
  requestRegionInfo(): Promise<boolean> {
    this.pendingRequest ??= this.fetchStanding().finally(() => {
      this.pendingRequest = null;
    });
    return this.pendingRequest;
  }

  private async fetchStanding(): Promise<boolean> {
    const { ProvinceId, CityId } = this;
    const request = pbMsg.NcGetActivityRankGroup.create({ activityId: this.activity?.id });
    const { reply, response } = await ask(request, pbMsg.NsGetActivityRankGroup);
    if (!reply) return false;
    this.CurStage = reply.grade;
    this.LastStage = reply.lastGrade;
    this.gradesWeek = TickManager.weekStartTime();
    // The player may have chosen a region meanwhile, of which the reply does not know.
    if (ProvinceId === this.ProvinceId && CityId === this.CityId) {
      this.ProvinceId = reply.provinceId;
      this.CityId = reply.cityId;
    }
    const settled = response?.takeResponsePart(pbMsg.NsActivityRankSettleRecord)?.content;
    this.setSettlements(settled?.recordList ?? this.rankBalance);
    return true;
  }

  async requestChangeRegionInfo(provinceId: number, cityId: number): Promise<boolean> {
    const choice = { activityId: this.activity?.id, group: 0, provinceId, cityId };
    const request = pbMsg.NcSelectActivityRankGroup.create(choice);
    const { isSuccess, response } = await ask(request);
    // Whoever waits for a silent server has waited for long enough; the same choice can be sent again.
    if (!response) return false;
    if (!isSuccess) {
      // An earlier one may have been taken whose reply was lost, and then a second first choice is refused.
      const isKnown = await this.requestRegionInfo();
      return isKnown && this.ProvinceId === provinceId && this.CityId === cityId;
    }
    this.ProvinceId = provinceId;
    this.CityId = cityId;
    return true;
  }

  async requestHonor(): Promise<boolean> {
    const { rankTitles } = this;
    const { reply } = await ask(EnMid.MID_NC_GET_RANK_TITLE, pbMsg.NsGetRankTitle);
    if (!reply) return false;
    // The player may have put on another one meanwhile.
    if (rankTitles === this.rankTitles) this.rankTitles = reply.selfTitles;
    leagueChanged.emit();
    return true;
  }

  /** 0 takes the title off. */
  async requestChangeHonor(rankTitleId: number): Promise<boolean> {
    const request = pbMsg.NcSelectRankTitle.create({ rankTitleId });
    const { isSuccess } = await ask(request);
    if (!isSuccess) return false;
    this.rankTitles = this.rankTitles.map((title) =>
      pbMsg.TitleInfo.create({ ...title, isSelect: title.rankTitleId === rankTitleId }),
    );
    leagueChanged.emit();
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

  /** Should the server not hear of it, the titles are shown once more after the next login. */
  async acknowledgeHonors(): Promise<void> {
    reportHonors(this.newHonors, this.CityId);
    this.removeSettlements(this.rankBalance.filter((record) => !isWeekResult(record)));
    await ask(EnMid.MID_NC_RECEIVE_ACTIVITY_RANK_TITLE);
  }

  protected override onInit(): void {
    countAllStars(PlayerManager.instance.userData);
    this.setSettlements(playerPorts.loginResult()?.rankSettlements ?? []);
    this.week = currentLeagueWeek();
    this.wasSettling = isSettling();
    this.scope.add(playerHooks.secondPassed, () => this.refreshOnNewWeek());
  }

  /** A week that is settled while the game runs brings its red dot without a new login. */
  private refreshOnNewWeek(): void {
    // What waits from before can't be taken meanwhile, so its red dot goes, and comes back in the morning.
    if (this.wasSettling !== isSettling()) {
      this.wasSettling = isSettling();
      leagueChanged.emit();
    }
    if (this.week === currentLeagueWeek()) return;
    this.week = currentLeagueWeek();
    if (this.activity && ActivityManager.instance.checkLevelIsOk()) void this.refresh();
  }

  private removeSettlements(records: readonly Settlement[]): void {
    for (const record of records) this.removedKeys.add(keyOf(record));
    this.setSettlements(this.rankBalance);
  }

  private setSettlements(records: readonly Settlement[]): void {
    this.rankBalance = records.filter(
      (record) =>
        record.activityType === ACTIVITY_TYPE_NEW_RANK && !this.removedKeys.has(keyOf(record)),
    );
    leagueChanged.emit();
  }
}

const keyOf = ({ recordId, sRecordId, activityParam }: Settlement): string =>
  `${recordId}/${sRecordId}/${activityParam}`;
