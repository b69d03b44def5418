import { defineFeature } from '../core/define-feature';
import { Entry } from '../core/entry';
import { startHooks } from '../core/ports';
import { PlayerManager } from '../player/player-manager';
import { playerHooks, rewardViews } from '../player/ports';
import { pbMsg } from '../protocol/messages';
import { AnimationViewController } from './curtain/animation-view-controller';
import { DecorateController } from './decorate/decorate-controller';
import { DecorateViewController } from './decorate/decorate-view-controller';
import { LevelInfoViewController } from './level/level-info-view-controller';
import { UpLevelViewController } from './level/up-level-view-controller';
import { MainViewController } from './main/main-view-controller';
import { ScreenTouchViewController } from './main/screen-touch-view-controller';
import { RedDotManager, RedDotType, redDots } from './red-dot-manager';
import { type Reward, RewardType, rewardPictures } from './reward/reward-define';
import { explainRewardsOnTap } from './reward/reward-help';
import { RewardManager } from './reward/reward-manager';
import { RewardViewController } from './reward/reward-view-controller';
import { MoveOutOfScreenAnimation } from './status/move-out-of-screen-animation';
import { statusPorts } from './status/ports';
import { StatusBarViewController } from './status/status-bar-view-controller';
import { CupTabViewController } from './tabs/cup-tab-view-controller';
import { PlaceholderViewController } from './tabs/placeholder-view-controller';
import { TabBarManager } from './tabs/tab-bar-manager';
import { TabViewController } from './tabs/tab-view-controller';

const main = () => Entry.require(MainViewController);
const statusBar = () => Entry.require(StatusBarViewController);
const loadDecoration = ({ itemId }: Reward) =>
  Entry.require(DecorateController).loadDecorateSprite(itemId);

/** Everything around the pages: tabs, status bar, drawer, curtain, levels and rewards. */
export const mainScreenFeature = defineFeature({
  screens: {
    managers: [RewardManager, TabBarManager],
    controllers: [
      TabViewController,
      CupTabViewController,
      PlaceholderViewController,
      MainViewController,
      AnimationViewController,
      StatusBarViewController,
      LevelInfoViewController,
      UpLevelViewController,
      ScreenTouchViewController,
      RewardViewController,
      DecorateController,
      DecorateViewController,
    ],
    views: {
      TabView: () => import('./tabs/tab-view'),
      CupTabView: () => import('./tabs/cup-tab-view'),
      PlaceholderView: () => import('./tabs/placeholder-view'),
      MainView: () => import('./main/main-view'),
      AnimationView: () => import('./curtain/animation-view'),
      StatusBarView: () => import('./status/status-bar-view'),
      LevelInfoView: () => import('./level/level-info-view'),
      UpLevelView: () => import('./level/up-level-view'),
      ScreenTouchView: () => import('./main/screen-touch-view'),
      DecorateView: () => import('./decorate/decorate-view'),
      RewardView: () => import('./reward/reward-view'),
    },
    components: [MoveOutOfScreenAnimation],
    install(scope) {
      explainRewardsOnTap(scope);
      scope.add(startHooks.warmUp, () => Entry.require(TabBarManager).warmUp());
      // The game may have been closed before it showed the window for a new level.
      scope.add(startHooks.gameStartProcess, () => statusBar().checkUpLevel());
      scope.provide(statusPorts, {
        isInCup: () => Entry.require(TabBarManager).isInCupModule,
        boardEntry: (itemId) => main().boardEntryWorldPosition(itemId),
        itemArrived: (itemId) => main().playBoardEntryHeartbeatAnimation(itemId),
      });
      scope.provide(redDots, {
        [RedDotType.Niudan]: () => PlayerManager.instance.userResData.freeGashapon > 0,
      });
      scope.add(playerHooks.dayBegan, () => RedDotManager.sendRedDotRefresh([RedDotType.Niudan]));
      scope.provide(rewardPictures, {
        [pbMsg.EnRewardType.REWARD_TYPE_AVATAR_BOX]: loadDecoration,
        [pbMsg.EnRewardType.REWARD_TYPE_BUSINESS_CARD]: loadDecoration,
      });
      scope.provide(rewardViews, {
        open: (rewards, close, note) =>
          Entry.require(RewardViewController).showRewardView(RewardType.COMMON, rewards, close, {
            note,
          }),
        flyItem: (item, from, to) => statusBar().flyItemToBoard(item, from, to),
        flyResource: (type, from) => statusBar().flyRewardResource(type, from),
      });
    },
  },
});
