import { PopupJudge } from '../../activities/popups/popup-judge';
import { preloadWindows } from '../../activities/popups/show-view-task';
import { Entry } from '../../core/entry';
import { tip } from '../../core/tips-manager';
import { waitUntil } from '../../core/until';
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

/** Seconds for which claimed rewards fly before the next window opens. */
const REWARD_FLIGHT = 0.3;

/**
 * Shows the player's unclaimed weekly results with their rewards, and then the new titles. Results
 * that arrive meanwhile are included. Stops if the player leaves the page or a claim fails. The
 * unclaimed reward then keeps its red dot, and is offered again at the next visit.
 */
export async function showRewardPipeLine(leaguePage: Node): Promise<void> {
  const league = League.instance;
  const rewards = Entry.require(TabRankRewardViewController);
  const honors = Entry.require(TabRankHonorViewController);
  for (;;) {
    const [result] = league.unclaimedWeeks;
    if (!result) break;
    if (!(await waitToOpen(rewards, leaguePage))) return;
    const outcome = await rewards.showRankAwardPanel(result);
    if (outcome === 'failed') return tip('fail_receice_rank_reward');
    if (outcome === 'paid') await timers.sleep(REWARD_FLIGHT);
  }
  const won = league.newHonors.map(({ info }) => info);
  if (won.length === 0 || !(await waitToOpen(honors, leaguePage))) return;
  if (await honors.ask({ won })) void league.reportAndMarkHonorsSeen();
}

/** Explains the league at the player's first visit, and then starts the guide to its rewards. */
export async function startLeagueIntroOnce(page: Node): Promise<void> {
  const rules = Entry.require(TabRankTipViewController);
  // The explanation may still be open, because the page also calls this after the phone has slept
  // for long.
  const isDue = !rules.isViewVisible && (rules.isFirstShow || isGuideDue('TabRankRuleChecker'));
  if (!isDue || !(await waitToOpen(rules, page))) return;
  const startGuide = () => {
    if (!rules.isViewVisible || !page.activeInHierarchy) return;
    // The guide that led the player to this page may still be running, and two guides must not run
    // at the same time.
    if (isGuideRunning()) timers.delay(0, startGuide);
    else GuideTrigger.run('TabRankRuleChecker');
  };
  rules.showView(undefined, startGuide);
}

/**
 * Waits until `window` may open without a tap: it is loaded, and the player pauses. Returns false
 * if it can't be loaded or the player has left the page.
 */
async function waitToOpen(window: AnyViewController, page: Node): Promise<boolean> {
  if (!page.activeInHierarchy || !(await preloadWindows(window))) return false;
  const judge = Entry.require(PopupJudge);
  await waitUntil(() => !page.activeInHierarchy || judge.isPageIdle);
  return page.activeInHierarchy;
}
