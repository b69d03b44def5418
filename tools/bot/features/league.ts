import { ActivityManager } from '../../../src/activities/activity-manager';
import { Entry } from '../../../src/core/entry';
import { GuideManager } from '../../../src/guide/guide-manager';
import { League } from '../../../src/passcard/league/league';
import { LeagueList, type ListKind } from '../../../src/passcard/league/league-list';
import { citiesOf, provinces } from '../../../src/passcard/league/regions';
import { weekRewardOf } from '../../../src/passcard/league/week';
import { pbMsg } from '../../../src/protocol/messages';
import { defineBotFeature, type Move } from '../feature';
import { declareMoves } from '../move-names';
import { prizesOf } from '../settlements';
import { hasWindow, type Touch } from '../touch';
import { seen } from '../visible-nodes';

const named = declareMoves('league', {
  all: ["claim a league week's reward", 'see new titles', 'look at the rankings'],
});

/** Milliseconds between two looks at the lists, and until a claim that failed is tried again. */
const [LOOK_AFTER, RETRY_AFTER] = [20 * 3_600_000, 60_000];

/** The league: each week's reward comes once, and is that of the player's grade and place. */
export const feature = defineBotFeature((bot) => {
  const { world, tally, settlements } = bot;
  let nextLook = 0;
  let nextClaim = 0;

  function noteClaims(): void {
    const league = League.instance;
    for (const week of league.weekResults) {
      const prizes = prizesOf(weekRewardOf(league.gradeOf(week), week.rank));
      if (settlements.expect(pbMsg.NsReceiveActivityRankReward, week.sRecordId, prizes)) {
        tally.events.add('a league week', 1);
      }
    }
  }

  function claim(): Move | false {
    const league = League.instance;
    if (!league.HasUnclaimed || world.now < nextClaim) return false;
    const [week] = league.weekResults;
    const begin = () => {
      nextClaim = world.now + RETRY_AFTER;
      noteClaims();
    };
    return {
      name: named(week ? "claim a league week's reward" : 'see new titles'),
      page: 'home',
      async byRules() {
        begin();
        await (week ? league.claimWeek(week) : league.acknowledgeHonors());
      },
      byTouch(touch) {
        begin();
        return onRankTab(touch, async () => {});
      },
    };
  }

  function look(): Move {
    const province = bot.pick(provinces().slice(0, 12))?.id ?? 0;
    const city = bot.pick(citiesOf(province))?.id ?? 0;
    const begin = () => {
      nextLook = world.now + LOOK_AFTER;
    };
    return {
      name: named('look at the rankings'),
      page: 'home',
      async byRules() {
        begin();
        const league = League.instance;
        if (!(await league.requestRegionInfo())) return;
        if (league.ProvinceId === 0) await league.requestChangeRegionInfo(province, city);
        await readToEnd(bot.pick(['week', 'peak', 'province'] as const) ?? 'week');
      },
      byTouch(touch) {
        begin();
        return onRankTab(touch, async () => {
          await touch.tap('tab_peak');
          await touch.tap('tab_region');
        });
      },
    };
  }

  // The tab stays locked until its guide has begun. Without screens there is none.
  const isOpen = () =>
    ActivityManager.instance.checkLevelIsOk() &&
    Boolean(League.instance.activity) &&
    (Entry.getManager(GuideManager)?.isGuideCheckerExecuted('ClickRankTabChecker') ?? true);

  return {
    tactics: { collect: () => isOpen() && (claim() || (world.now >= nextLook && look())) },
    windows: {
      'tab_rank_reward_view/take_btn'(touch) {
        noteClaims();
        touch.tapNow(seen('take_btn'));
      },
    },
  };
});

async function onRankTab(touch: Touch, use: () => Promise<void>): Promise<void> {
  await touch.tap('items/rank');
  await touch.tap('tab_week');
  await touch.until(() => !hasWindow() && !seen('waiting'));
  await use();
}

/** Its pages must follow each other without overlapping. */
async function readToEnd(kind: ListKind): Promise<void> {
  const list = new LeagueList(kind);
  while (!list.isComplete) if (!(await list.loadMore())) return;
  const rows = list.data?.rankList ?? [];
  const fault = rows.findIndex(({ rankId }, index) => rankId <= (rows[index - 1]?.rankId ?? 0));
  if (fault >= 0) throw new Error(`The ${kind} list is out of order at row ${fault}.`);
}
