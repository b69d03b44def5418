import { type EventRanking, RankDay } from '../../../src/passcard/rank/event-ranking';
import { rankNames, rankSettings } from '../../../src/passcard/rank/rank-settings';
import { rankingOf } from '../../../src/passcard/rank/ranking-controller';
import { pbMsg } from '../../../src/protocol/messages';
import { defineBotFeature, type Move } from '../feature';
import { declareMoves } from '../move-names';
import { loadAndCheckRanking } from '../read-ranking';
import { Pause } from '../retry-pause';
import { prizesOf } from '../settlements';
import { visibleNode } from '../visible-nodes';

const named = declareMoves('rankings', {
  all: [
    "look at an event's ranking",
    ...rankNames.map((name) => `claim a prize of the ${name} ranking` as const),
  ],
});

const { RANK_TYPE_DAY, RANK_TYPE_GROUP, RANK_TYPE_TOTAL } = pbMsg.EnRankType;
const lists = [RANK_TYPE_DAY, RANK_TYPE_GROUP, RANK_TYPE_TOTAL];

/** Seconds between two looks at a ranking, and until a failed claim is retried. */
const [NEXT_LOOK, RETRY] = [12 * 3600, 600];

/**
 * The rankings of live events. Each prize is paid once, and must be the one for the player's place.
 */
export const feature = defineBotFeature(({ world, pick, settlements }) => {
  const untilNextLook = new Pause(world, NEXT_LOOK);
  const untilRetry = new Pause(world, RETRY);
  const all = () => rankNames.map(rankingOf);

  function expectFirstPrize(ranking: EventRanking): void {
    const [record] = ranking.rankBalance;
    if (!record) return;
    const prizes = prizesOf(ranking.prizePropsIdAt(record.rankType, record.rank));
    settlements.expectChange(pbMsg.NsReceiveActivityRankReward, record.sRecordId, prizes);
  }

  function claim(): Move | undefined {
    const ranking = all().find(({ rankBalance }) => rankBalance.length > 0);
    const record = ranking?.rankBalance[0];
    if (!ranking || !record || !untilRetry.isOver) return undefined;
    return {
      name: named(`claim a prize of the ${ranking.name} ranking`),
      page: 'any',
      async byRules() {
        expectFirstPrize(ranking);
        if ((await ranking.claim(record)) === 'failed') untilRetry.begin();
      },
      // The window with the prize opens by itself when the game starts, so the bot only has to deal
      // with the open pop-ups.
      byTouch(touch) {
        untilRetry.begin();
        return touch.handlePopups();
      },
    };
  }

  function lookAtRanking(): Move | undefined {
    const ranking = all().find(
      ({ name, shouldShowButton }) => shouldShowButton && rankSettings[name].button,
    );
    if (!ranking || !untilNextLook.isOver) return undefined;
    return untilNextLook.beginWhenMade({
      name: named("look at an event's ranking"),
      page: 'home',
      async byRules() {
        if (ranking.canChangeGroup) await ranking.changeGroup(pick([2, 5, 10]) ?? 2);
        const list = [pick(lists) ?? RANK_TYPE_DAY, RankDay.Today] as const;
        ranking.clearRankData();
        const pages = ranking.getRankData(...list);
        await loadAndCheckRanking(ranking.name, pages, () => ranking.requestRankData(...list));
      },
      async byTouch(touch) {
        await touch.tapEntrance(rankSettings[ranking.name].button ?? 0).catch((error) => {
          // The run may have been settled while the finger was on its way. Then its entrance is
          // gone.
          if (ranking.shouldShowButton) throw error;
        });
        await touch.handleWindowsUntil(() => !visibleNode('rank_view'));
      },
    });
  }

  return {
    tactics: { collect: () => claim() ?? lookAtRanking() },
    windows: {
      rank_view: (touch) => touch.tap('rank_view/panel/close_btn'),
      rank_rule_view: (touch) => touch.tapNow(visibleNode('rank_rule_view/sheet/hint')),
      rank_award_view(touch) {
        all().forEach(expectFirstPrize);
        touch.tapNow(visibleNode('rank_award_view/sheet/panel'));
      },
    },
  };
});
