/*
 * Claims the league's weekly rewards and now and then looks at the rankings. Before a claim, the
 * prizes of the unclaimed weeks are worked out from grade and place and handed to the settlements
 * as expected changes. Claims come before rankings, and each of the two has its own pause.
 */
import { ActivityManager } from '../../../src/activities/activity-manager';
import { Entry } from '../../../src/core/entry';
import { GuideManager } from '../../../src/guide/guide-manager';
import { League } from '../../../src/passcard/league/league';
import { LeagueList } from '../../../src/passcard/league/league-list';
import { citiesOf, provinces } from '../../../src/passcard/league/regions';
import { weekRewardPropsId } from '../../../src/passcard/league/week';
import { pbMsg } from '../../../src/protocol/messages';
import { addCallBeforeMove, defineBotFeature, type Move } from '../feature';
import { declareMoves } from '../move-names';
import { loadAndCheckRanking } from '../read-ranking';
import { Pause } from '../retry-pause';
import { prizesOf } from '../settlements';
import { hasWindow, type Touch } from '../touch';
import { visibleNode } from '../visible-nodes';

const named = declareMoves('league', {
  all: ["claim a league week's reward", 'see new titles', 'look at the rankings'],
});

/** Seconds between two looks at the rankings, and until a failed claim is retried. */
const [NEXT_LOOK, RETRY] = [20 * 3600, 60];

/**
 * The league. Each week's reward is paid once, and must be the one for the player's grade and
 * place.
 */
export const feature = defineBotFeature((bot) => {
  const { world, tally, settlements } = bot;
  const untilNextLook = new Pause(world, NEXT_LOOK);
  const untilRetry = new Pause(world, RETRY);

  // Runs before a claim and again when the reward window is about to be confirmed. A week is keyed
  // by its record id and enters the tally only if `expectChange` accepts it.
  function expectWeekPrizes(): void {
    const league = League.instance;
    for (const week of league.unclaimedWeeks) {
      const prizes = prizesOf(weekRewardPropsId(league.gradeOfWeek(week), week.rank));
      if (settlements.expectChange(pbMsg.NsReceiveActivityRankReward, week.sRecordId, prizes)) {
        tally.events.add('a league week', 1);
      }
    }
  }

  function claim(): Move | false {
    const league = League.instance;
    // `HasUnclaimed` can hold without an unclaimed week. Then `week` is undefined, and the move
    // reports the new titles and marks them as seen.
    if (!league.HasUnclaimed || !untilRetry.isOver) return false;
    const [week] = league.unclaimedWeeks;
    const move: Move = {
      name: named(week ? "claim a league week's reward" : 'see new titles'),
      page: 'home',
      byRules: () => (week ? league.claimWeek(week) : league.reportAndMarkHonorsSeen()),
      // Opening the tab is all the finger does here. If the reward window appears, the handler
      // under `windows` takes the reward while `openRankTab` waits for the windows to close.
      byTouch: (touch) => openRankTab(touch),
    };
    // The prizes are computed right before the move and not when it is proposed, so they match the
    // weeks that are unclaimed at that moment.
    return addCallBeforeMove(untilRetry.beginWhenMade(move), expectWeekPrizes);
  }

  function lookAtRankings(): Move {
    // Picks from the first 12 provinces at most. If there is nothing to pick, 0 stands in.
    const province = bot.pick(provinces().slice(0, 12))?.id ?? 0;
    const city = bot.pick(citiesOf(province))?.id ?? 0;
    return untilNextLook.beginWhenMade({
      name: named('look at the rankings'),
      page: 'home',
      async byRules() {
        const league = League.instance;
        if (!(await league.requestRegionInfo())) return;
        // A `ProvinceId` of 0 means that no region is set. Only then is the picked one sent, so
        // later looks leave the player's region alone.
        if (league.ProvinceId === 0) await league.requestChangeRegionInfo(province, city);
        const list = new LeagueList(bot.pick(['week', 'peak', 'province'] as const) ?? 'week');
        await loadAndCheckRanking(list.kind, list, () => list.requestNextPage());
      },
      async byTouch(touch) {
        await openRankTab(touch);
        await touch.tap('tab_peak');
        await touch.tap('tab_region');
      },
    });
  }

  // The tab is locked until its guide has begun. Without a screen, there is no guide.
  const isOpen = () =>
    ActivityManager.instance.checkLevelIsOk() &&
    Boolean(League.instance.activity) &&
    (Entry.getManager(GuideManager)?.isGuideCheckerExecuted('ClickRankTabChecker') ?? true);

  // While the league is closed, neither claims nor looks are proposed. A look needs its own pause
  // of 20 * 3600 = 72000 seconds to be over, but a claim doesn't wait for that.
  return {
    tactics: { collect: () => isOpen() && (claim() || (untilNextLook.isOver && lookAtRankings())) },
    windows: {
      'tab_rank_reward_view/take_btn'(touch) {
        // The expectation must exist before the tap, because the tap is what triggers the payment.
        expectWeekPrizes();
        touch.tapNow(visibleNode('take_btn'));
      },
    },
  };
});

/**
 * Returns only when no window is open and nothing is loading, so the caller can tap the other tabs
 * without a window in the way.
 */
async function openRankTab(touch: Touch): Promise<void> {
  await touch.tap('items/rank');
  await touch.tap('tab_week');
  await touch.handleWindowsUntil(() => !hasWindow() && !visibleNode('waiting'));
}
