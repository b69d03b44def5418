import { PopupJudge } from '../../activities/popups/popup-judge';
import { loadWindows } from '../../activities/popups/show-view-task';
import { Entry } from '../../core/entry';
import { tip } from '../../core/tips-manager';
import { until } from '../../core/until';
import { type Node, timers } from '../../engine';
import { isGuideDue, isGuideRunning } from '../../guide/guide-gates';
import { GuideTrigger } from '../../guide/guide-trigger';
import type { AnyViewController } from '../../ui';
import { League } from './league';
import {
  TabRankHonorViewController,
  TabRankRewardViewController,
  TabRankTipViewController,
} from './side-windows';

/** Seconds for which rewards fly before the next window comes. */
const REWARD_FLIGHT = 0.3;

/**
 * Pays each week that waits, also one that the server tells of meanwhile, and shows the new titles, for
 * as long as the page is in sight. What fails stays, with its red dot, for the next visit.
 */
export async function showRewardPipeLine(page: Node): Promise<void> {
  const league = League.instance;
  const rewards = Entry.require(TabRankRewardViewController);
  const honors = Entry.require(TabRankHonorViewController);
  for (;;) {
    const [result] = league.unclaimedWeeks;
    if (!result) break;
    if (!(await waitToOpen(rewards, page))) return;
    const outcome = await rewards.showRankAwardPanel(result);
    if (outcome === 'failed') return tip('fail_receice_rank_reward');
    if (outcome === 'paid') await timers.sleep(REWARD_FLIGHT);
  }
  const won = league.newHonors.map(({ info }) => info);
  if (won.length === 0 || !(await waitToOpen(honors, page))) return;
  if (await honors.ask({ won })) void league.acknowledgeHonors();
}

/** At the first visit: how the league works, and then the guide to its rewards. */
export async function showFirstTip(page: Node): Promise<void> {
  const rules = Entry.require(TabRankTipViewController);
  // After a long sleep the page looks for news again, and the tip may still be open.
  const isDue = !rules.isViewVisible && (rules.isFirstShow || isGuideDue('TabRankRuleChecker'));
  if (!isDue || !(await waitToOpen(rules, page))) return;
  const startGuide = () => {
    if (!rules.isViewVisible || !page.activeInHierarchy) return;
    // The guide that has led here may not be over yet, and no second one starts beside it.
    if (isGuideRunning()) timers.delay(0, startGuide);
    else GuideTrigger.run('TabRankRuleChecker');
  };
  rules.showView(undefined, startGuide);
}

/** What comes by itself waits for a pause, and must not follow the player to another page. */
async function waitToOpen(window: AnyViewController, page: Node): Promise<boolean> {
  if (!page.activeInHierarchy || !(await loadWindows(window))) return false;
  const judge = Entry.require(PopupJudge);
  await until(() => !page.activeInHierarchy || judge.isPause);
  return page.activeInHierarchy;
}
