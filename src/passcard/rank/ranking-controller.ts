import { ActivityManager } from '../../activities/activity-manager';
import { untilReplied } from '../../activities/ask-each-day';
import { BaseController } from '../../core/base-controller';
import { DAY } from '../../core/calendar-time';
import { Entry } from '../../core/entry';
import { TickManager } from '../../core/tick-manager';
import { registered } from '../../engine';
import { playerHooks, playerPorts } from '../../player/ports';
import { ask } from '../../protocol/ask';
import { pbMsg } from '../../protocol/messages';
import { passSettings } from '../model/pass-settings';
import { EventRanking } from './event-ranking';
import { SETTLEMENT_TIME } from './league-rules';
import { rankSettled } from './ports';
import { byRankName, type RankName, rankNames } from './rank-settings';

/** Holds the rankings of all events, each with the settlements that the server has told of. */
@registered('RankingController')
export class RankingController extends BaseController {
  readonly rankings = byRankName((name) => new EventRanking(name));
  /** By `sRecordId`: a restored server may use the same `recordId` again. */
  private readonly knownIds = new Set<string>();
  private dayStart = 0;
  private readonly refresh = untilReplied(() => this.askForSettlements());

  protected override onInit(): void {
    this.addSettlements(playerPorts.loginResult()?.rankSettlements ?? []);
    this.dayStart = eventDayStart();
    this.scope.add(playerHooks.secondPassed, () => this.refreshOnNewDay());
  }

  /** A day that is settled while the game runs brings its prizes without a new login. */
  private refreshOnNewDay(): void {
    if (this.dayStart === eventDayStart()) return;
    this.dayStart = eventDayStart();
    if (ActivityManager.instance.checkLevelIsOk()) void this.refresh();
  }

  private async askForSettlements(): Promise<boolean> {
    const request = pbMsg.NcGetActivityRankGroup.create();
    const { reply, response } = await ask(request, pbMsg.NsActivityRankSettleRecord);
    for (const name of this.addSettlements(reply?.recordList ?? [])) rankSettled.emit(name);
    return response !== null;
  }

  /** Returns the rankings that have new ones. */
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

/** The days of events begin at five in the morning. */
function eventDayStart(): number {
  const dawn = TickManager.dayStartTime() + SETTLEMENT_TIME;
  return TickManager.timestamp < dawn ? dawn - DAY : dawn;
}

export const rankingOf = (name: RankName): EventRanking =>
  Entry.require(RankingController).rankings[name];
