/*
 * Registers the card album with the rest of the app. The controllers are imported directly, while
 * the code of the views is loaded on demand. On installation, the feature hands its page, guides,
 * reward window, card faces and buttons to the ports of other features, mostly as functions that
 * look up a controller when they are called. A card reward is drawn in two steps: a placeholder at
 * once, then the real face when its module has loaded.
 */
import { featureButtons } from '../../activities/entrances/ports';
import { ClientButtonType } from '../../core/button-types';
import { defineFeature } from '../../core/define-feature';
import { Entry } from '../../core/entry';
import { i18nManager } from '../../core/i18n-manager';
import { Label, type Node, Sprite, trackImport } from '../../engine';
import { PlatformManager } from '../../platform/platform-manager';
import { SDKManager } from '../../platform/sdk-manager';
import { pbMsg } from '../../protocol/messages';
import { type Reward, rewardFaces } from '../../ui/reward/reward-define';
import { setRewardPicture } from '../../ui/reward/reward-manager';
import { RewardViewController } from '../../ui/reward/reward-view-controller';
import { cupPages, mainPages } from '../../ui/tabs/pages';
import { TabStage } from '../../ui/tabs/tab-stage';
import { CardController } from '../model/card-controller';
import { albumPorts } from '../model/ports';
import { installGuides } from './album-guides';
import {
  CardCollectRewardViewController,
  CardGiftViewController,
  CardGroupHistoryViewController,
  CardHistoryViewController,
  CardIntroduceViewController,
  CardIntroViewController,
  ChangeListViewController,
  GiveCardViewController,
  GroupDetailViewController,
} from './album-windows';
import { CardViewController } from './card-view-controller';

/**
 * Functions rather than constants, so that the controllers are looked up at each use and not while
 * this module is being loaded.
 */
const page = () => Entry.require(CardViewController);
const history = () => Entry.require(CardHistoryViewController);

/**
 * The card tab with its two albums, and the windows that open from it. The rules are in
 * `cards/model`.
 */
export const albumFeature = defineFeature({
  screens: {
    controllers: [
      CardViewController,
      GroupDetailViewController,
      CardCollectRewardViewController,
      CardIntroduceViewController,
      CardIntroViewController,
      GiveCardViewController,
      ChangeListViewController,
      CardHistoryViewController,
      CardGroupHistoryViewController,
      CardGiftViewController,
    ],
    views: {
      // The controllers import their view classes as types only, so these dynamic imports are what
      // loads the view code. A normal import of a view here would pull it into the initial load.
      CardView: () => import('./views/card-view'),
      GroupDetailView: () => import('./views/group-detail-view'),
      CardCollectRewardView: () => import('./views/card-collect-reward-view'),
      CardIntroduceView: () => import('./views/card-introduce-view'),
      CardIntroView: () => import('./views/card-intro-view'),
      GiveCardView: () => import('./views/give-card-view'),
      ChangeListView: () => import('./views/change-list-view'),
      CardHistoryView: () => import('./views/card-history-view'),
      CardGroupHistoryView: () => import('./views/card-group-history-view'),
      CardGiftView: () => import('./views/card-gift-view'),
    },
    install(scope) {
      installGuides(scope);
      // The function itself is handed over, not its result, so installing doesn't look up the page
      // yet.
      scope.provide(mainPages, { [TabStage.Card]: page });
      scope.provide(cupPages, { [TabStage.Card]: page });
      // `installGuides` has already provided the guide entry of `albumPorts` in this scope; this
      // adds the reward entry.
      scope.provide(albumPorts, {
        offerGroupReward(group) {
          const window = Entry.require(CardCollectRewardViewController);
          // The window waits for the queue of rewards to empty. If another group is being
          // celebrated by then, `openRewardWindow` returns at once.
          Entry.require(RewardViewController).runWhenQueueIsEmpty(
            () => void window.openRewardWindow(group),
          );
        },
      });
      scope.provide(rewardFaces, {
        [pbMsg.EnRewardType.REWARD_TYPE_CARD]: (reward, icon) => {
          // Runs before the import starts, so the icon shows something from the first moment.
          const removePlaceholder = showPlaceholder(reward, icon);
          const face = trackImport(import('../face/reward-card'))
            .then(({ showRewardCard }) => showRewardCard(reward, icon))
            .then((shown) => {
              // A falsy result means that no face was shown, so the placeholder has to stay.
              if (shown) removePlaceholder();
              return shown;
            })
            // If the face can't be loaded, the placeholder stays. The player has the card anyway.
            .catch(() => null);
          // Returned before the face has loaded. A celebration requested early waits for the face,
          // and is skipped if there is none.
          return {
            celebrateArrival: (chestType) =>
              void face.then((shown) => shown?.celebrateArrival?.(chestType)),
          };
        },
      });
      scope.provide(featureButtons, {
        [ClientButtonType.CARD_INTRO]: {
          canShow: () => true,
          onClickHandle: () => Entry.require(CardIntroViewController).showView(),
        },
        [ClientButtonType.CARD_EXCHAGE]: {
          canShow: () => PlatformManager.instance.platform.enableShare(),
          onClickHandle: () => Entry.require(ChangeListViewController).showView(),
        },
        [ClientButtonType.CARD_HISTORY]: {
          // Reads the seasons without a request; the server is asked only after the tap.
          canShow: () => history().historyMatchDatas.length > 0,
          onClickHandle: () => void history().showViewWithRequestData(),
        },
        [ClientButtonType.CARD_PACKAGE]: {
          canShow: () => SDKManager.Pay.hasPay,
          onClickHandle: () => Entry.require(CardGiftViewController).showView(),
        },
      });
    },
  },
});

/**
 * Shows a gift and the card's name while the card's face is loading. Returns a function that
 * removes both.
 */
function showPlaceholder(reward: Reward, icon: Node): () => void {
  const picture = icon.component(Sprite);
  // The label is a sibling of the icon and may be absent; then only the picture is shown.
  const name = icon.parent?.find('name')?.getComponent(Label);
  const card = CardController.instance.getCardData(reward.itemId);
  void setRewardPicture(picture, reward);
  if (name && card) name.string = i18nManager.getLabel(card.name);
  return () => {
    void setRewardPicture(picture, null);
    if (name) name.string = '';
  };
}
