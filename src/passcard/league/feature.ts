/*
 * Connects the rank tab to the rest of the game: its controllers, its views, and, in `install`,
 * its page, red dot and guide steps. Most entries are functions, so a controller is looked up or a
 * view imported only when one is called. When league data change, the red dot is asked to refresh,
 * and its check reads `HasUnclaimed`.
 */
import { tabUnlockGuides } from '../../activities/popups/ports';
import { defineFeature } from '../../core/define-feature';
import { Entry } from '../../core/entry';
import { tapAction } from '../../guide/actions/tap-action';
import { onlyOnce } from '../../guide/conditions';
import { revealAndMeasureNode, tabBarController } from '../../guide/locations/screen-locations';
import { guideActions, guideCheckers, guideLocations } from '../../guide/ports';
import { RedDotManager, RedDotType, redDots } from '../../ui/red-dot-manager';
import { cupPages, mainPages } from '../../ui/tabs/pages';
import { TabStage } from '../../ui/tabs/tab-stage';
import { League } from './league';
import { leagueDataChanged } from './ports';
import {
  TabPastRankViewController,
  TabRankHonorViewController,
  TabRankRewardViewController,
  TabRankRuleViewController,
  TabRankTipViewController,
} from './side-windows';
import { TabRankViewController } from './tab-rank-view-controller';

/**
 * Looks the controller up at each call, so loading this module doesn't require it yet.
 */
const page = () => Entry.require(TabRankViewController);

/**
 * The rank tab: the weekly league, the list of all stars ever earned ("peak"), and the lists of the
 * player's region.
 */
export const leagueFeature = defineFeature({
  controllers: [League],
  screens: {
    controllers: [
      TabRankViewController,
      TabRankRewardViewController,
      TabRankHonorViewController,
      TabRankTipViewController,
      TabRankRuleViewController,
      TabPastRankViewController,
    ],
    views: {
      // The guide location below uses the name `TabRankView` too, so a rename has to change both.
      TabRankView: () => import('./tab-rank-view'),
      TabRankRewardView: () => import('./tab-rank-reward-view'),
      TabRankHonorView: () => import('./tab-rank-honor-view'),
      TabRankTipView: () => import('./tab-rank-tip-view'),
      TabRankRuleView: () => import('./tab-rank-rule-view'),
      TabPastRankView: () => import('./tab-past-rank-view'),
    },
    install(scope) {
      scope.provide(mainPages, { [TabStage.Rank]: page });
      scope.provide(cupPages, { [TabStage.Rank]: page });
      scope.provide(redDots, {
        [RedDotType.TabRankReward]: () => Entry.require(TabRankRewardViewController).HasUnclaimed,
      });
      // `League` emits this when it stores or removes results, when titles are updated, and when
      // settling starts or ends. The last case matters because `HasUnclaimed` then changes
      // although no result was added or claimed.
      scope.add(leagueDataChanged, () =>
        RedDotManager.sendRedDotRefresh([RedDotType.TabRankReward]),
      );

      scope.provide(tabUnlockGuides, { rank: () => page().tryStartUnlockGuide() });
      scope.provide(guideCheckers, {
        ClickRankTabChecker({ notRun }) {
          const tabs = tabBarController();
          // The tab bar may be missing, in which case `!!` yields false instead of undefined. The
          // step also needs the rank tab to be unlocked and the player to be on the room tab.
          return notRun && !!tabs?.isRankTabUnlocked && tabs.isInTabBarStage(TabStage.Room);
        },
        TabRankRuleChecker: onlyOnce,
      });
      scope.provide(guideLocations, {
        RankWeekGiftLocation: () => revealAndMeasureNode('TabRankView', 'star_icon'),
      });
      scope.provide(guideActions, {
        CloseRankTipAction: tapAction(() =>
          Entry.require(TabRankTipViewController).skipAnimationAndClose(),
        ),
        OpenWeekRuleAction: tapAction(() => Entry.require(TabRankRuleViewController).showView()),
      });
    },
  },
});
