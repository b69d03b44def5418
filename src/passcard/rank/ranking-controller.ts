import { BaseController } from '../../core/base-controller';
import { Entry } from '../../core/entry';
import { registered } from '../../engine';
import { playerPorts } from '../../player/ports';
import { passSettings } from '../model/pass-settings';
import { EventRanking } from './event-ranking';
import { byRankName, type RankName } from './rank-settings';

/** Holds the rankings of all events, each with the settlements that the login brought for it. */
@registered('RankingController')
export class RankingController extends BaseController {
  readonly rankings = byRankName((name) => {
    const settled = playerPorts.loginResult()?.rankSettlements ?? [];
    const type = passSettings[name].activityType;
    return new EventRanking(
      name,
      settled.filter(({ activityType }) => activityType === type),
    );
  });
}

export const rankingOf = (name: RankName): EventRanking =>
  Entry.require(RankingController).rankings[name];
