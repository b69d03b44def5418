import { ActivityManager } from '../../activities/activity-manager';
import { createRetryingRefresh } from '../../activities/refresh-on-new-day';
import { BaseController } from '../../core/base-controller';
import { DAY } from '../../core/calendar-time';
import { Entry } from '../../core/entry';
import { TickManager } from '../../core/tick-manager';
import { registered } from '../../engine';
import { playerHooks, playerPorts } from '../../player/ports';
import { askServer } from '../../protocol/ask';
import { pbMsg } from '../../protocol/messages';
import { passSettings } from '../model/pass-settings';
import { EventRanking } from './event-ranking';
import { SETTLEMENT_TIME } from './league-rules';
import { rankingPrizesArrived } from './ports';
import { byRankName, type RankName, rankNames } from './rank-settings';

/**
 * Holds the rankings of all events, and gives each the results that the server has settled for the
 * player.
 */
@registered('RankingController')
export class RankingController extends BaseController {
  readonly rankings = byRankName((name) => new EventRanking(name));
  /**
   * The `sRecordId`s of all results received so far. `recordId` isn't enough, because a server that
   * was restored from a backup may use the same `recordId` again.
   */
  private readonly knownIds = new Set<string>();
  private dayStart = 0;
  private readonly refresh = createRetryingRefresh(() => this.tryRefreshSettlements());

  protected override onInit(): void {
    this.addSettlements(playerPorts.loginResult()?.rankSettlements ?? []);
    this.dayStart = eventDayStart();
    this.scope.add(playerHooks.secondPassed, () => this.refreshIfDaySettled());
  }

  /**
   * Asks for new results when a day has been settled, so that players get their prizes without a
   * new login.
   */
  private refreshIfDaySettled(): void {
    if (this.dayStart === eventDayStart()) return;
    this.dayStart = eventDayStart();
    if (ActivityManager.instance.checkLevelIsOk()) void this.refresh();
  }

  /** Returns whether the server replied. */
  private async tryRefreshSettlements(): Promise<boolean> {
    const request = pbMsg.NcGetActivityRankGroup.create();
    const { reply, response } = await askServer(request, pbMsg.NsActivityRankSettleRecord);
    for (const name of this.addSettlements(reply?.recordList ?? []))
      rankingPrizesArrived.emit(name);
    return response !== null;
  }

  /**
   * Adds each new result to the ranking that it belongs to. Returns the names of these rankings.
   */
  private addSettlements(settled: readonly pbMsg.ActivityRankSettleRecord[]): RankName[] {
    const news = settled.filter(({ sRecordId }) => !this.knownIds.has(sRecordId));
    for (const { sRecordId } of news) this.knownIds.add(sRecordId);
    return rankNames.filter((name) => {
      const type = passSettings[name].activityType;
      const own = news.filter(({ activityType }) => activityType === type);
      this.rankings[name].rankBalance.push(...own);
      return own.length > 0;
    });
  }
}

/** Returns the start of the current event day. Event days begin at 05:00. */
function eventDayStart(): number {
  const dawn = TickManager.dayStartTime() + SETTLEMENT_TIME;
  return TickManager.timestamp < dawn ? dawn - DAY : dawn;
}

export const rankingOf = (name: RankName): EventRanking =>
  Entry.require(RankingController).rankings[name];
