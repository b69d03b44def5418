import { BaseController } from '../../core/base-controller';
import { Entry } from '../../core/entry';
import { registered } from '../../engine';
import { balanceKeys } from '../../platform/login/login-keys';
import { playerPorts } from '../../player/ports';
import type { pbMsg } from '../../protocol/messages';
import { passSettings } from '../model/pass-settings';
import { EventRanking } from './event-ranking';
import { byRankName, type RankName } from './rank-settings';

/** Holds the rankings of all events, each with the settlements that the login brought for it. */
@registered('RankingController')
export class RankingController extends BaseController {
  readonly rankings = byRankName((name) => {
    const key = balanceKeys.get(passSettings[name].activityType) ?? '';
    const login = playerPorts.loginContext();
    const settled = login.retrieveDataFromEnvironment<pbMsg.ActivityRankSettleRecord[]>(key);
    return new EventRanking(name, [...(settled ?? [])]);
  });
}

export const rankingOf = (name: RankName): EventRanking =>
  Entry.require(RankingController).rankings[name];
