import { defineFeature } from '../core/define-feature';
import { Entry } from '../core/entry';
import { startHooks } from '../core/ports';
import { rewardViews } from '../player/ports';
import { AnimationViewController } from './curtain/animation-view-controller';
import { LevelInfoViewController } from './level/level-info-view-controller';
import { UpLevelViewController } from './level/up-level-view-controller';
import { MainViewController } from './main/main-view-controller';
import { ScreenTouchViewController } from './main/screen-touch-view-controller';
import { RewardType } from './reward/reward-define';
import { RewardImage } from './reward/reward-image';
import { RewardManager } from './reward/reward-manager';
import { RewardViewController } from './reward/reward-view-controller';
import { SettingViewController } from './settings/setting-view-controller';
import { MoveOutOfScreenAnimation } from './status/move-out-of-screen-animation';
import { statusPorts } from './status/ports';
import { StatusBarViewController } from './status/status-bar-view-controller';
import { CupTabViewController } from './tabs/cup-tab-view-controller';
import { StallViewController } from './tabs/stall-view-controller';
import { TabBarManager } from './tabs/tab-bar-manager';
import { TabViewController } from './tabs/tab-view-controller';

const main = () => Entry.require(MainViewController);
const statusBar = () => Entry.require(StatusBarViewController);

/** What stands round every page: tabs, status bar, drawer, curtain, levels and rewards. */
export const mainScreenFeature = defineFeature({
  screens: {
    managers: [RewardManager, TabBarManager],
    controllers: [
      TabViewController,
      CupTabViewController,
      StallViewController,
      MainViewController,
      AnimationViewController,
      StatusBarViewController,
      LevelInfoViewController,
      UpLevelViewController,
      ScreenTouchViewController,
      RewardViewController,
      SettingViewController,
    ],
    views: {
      TabView: () => import('./tabs/tab-view'),
      CupTabView: () => import('./tabs/cup-tab-view'),
      StallView: () => import('./tabs/stall-view'),
      MainView: () => import('./main/main-view'),
      AnimationView: () => import('./curtain/animation-view'),
      StatusBarView: () => import('./status/status-bar-view'),
      LevelInfoView: () => import('./level/level-info-view'),
      UpLevelView: () => import('./level/up-level-view'),
      ScreenTouchView: () => import('./main/screen-touch-view'),
      RewardView: () => import('./reward/reward-view'),
    },
    components: [MoveOutOfScreenAnimation, RewardImage],
    install(scope) {
      scope.add(startHooks.warmUp, () => Entry.require(TabBarManager).warmUp());
      scope.provide(statusPorts, {
        isInCup: () => Entry.require(TabBarManager).isInCupModule,
        boardEntry: () => main().boardEntryWorldPosition(),
        itemArrived: () => main().playBoardEntryHeartbeatAnimation(),
      });
      scope.provide(rewardViews, {
        open: (rewards, close) =>
          Entry.require(RewardViewController).showRewardView(RewardType.COMMON, rewards, close),
        flyItem: (itemId, from) => statusBar().flyRewardItem(itemId, from),
        flyResource: (type, from) => statusBar().flyRewardResource(type, from),
      });
    },
  },
});
