import { tabUnlockGuides } from '../../activities/popups/ports';
import { ClientButtonType } from '../../core/button-types';
import { Entry } from '../../core/entry';
import type { Scope } from '../../core/port';
import { tapAction } from '../../guide/actions/tap-action';
import { isPageInFront } from '../../guide/conditions';
import { GuideManager } from '../../guide/guide-manager';
import { type GuideChecker, guideActions, guideCheckers, guideLocations } from '../../guide/ports';
import { TabBarManager } from '../../ui/tabs/tab-bar-manager';
import { TabStage } from '../../ui/tabs/tab-stage';
import { CardController } from '../model/card-controller';
import { albumPorts } from '../model/ports';
import { CardIntroViewController, GroupDetailViewController } from './album-windows';
import { CardViewController } from './card-view-controller';

const cards = () => CardController.instance;
const page = () => Entry.require(CardViewController);
const album = () => (page().view?.isActive() ? page().view : null);
const detail = () => Entry.require(GroupDetailViewController);
const guideGroupId = () => page().guideCardData?.groupId ?? '';
const guideSlot = () =>
  detail().view?.isActive() ? detail().view?.slotOf(page().guideCardData) : null;

const firstCardGuides = ['MainCardFirstOpenChecker', 'SeasonCardFirstOpenChecker'] as const;

/**
 * Whether one of the two guides to the first card may start. They teach the same, so each player
 * gets only one of them.
 */
const isFirstCardGuideDue: GuideChecker = () =>
  !firstCardGuides.some((checker) => GuideManager.instance.isGuideCheckerExecuted(checker)) &&
  cards().hadCardReward();

/**
 * Whether the player hasn't closed the window with the rules yet. As long as this is so, the guide
 * that leads to this window starts again.
 */
const hasRulesUnread = () => !cards().userCardData.hadGuide;
const isReadingRules = () =>
  hasRulesUnread() && Entry.require(CardIntroViewController).isViewVisible;

/**
 * Installs the album's guides: one leads from the card tab to the rules, the other from the first
 * card to the energy that it gives.
 */
export function installGuides(scope: Scope): void {
  scope.provide(tabUnlockGuides, { card: () => page().tryStartUnlockGuide() });
  scope.provide(albumPorts, {
    tryStartCardEnergyGuide: (cardId) => page().tryStartCardEnergyGuide(cardId),
  });
  scope.provide(guideCheckers, {
    // The guide points at the tab bar, which isn't visible on the board's page.
    ClickCardTabChecker: ({ notRun }) =>
      notRun &&
      cards().levelOk &&
      !!Entry.require(TabBarManager).currentTabViewController?.isInTabBarStage(TabStage.Room),
    CardIntroChecker: () => hasRulesUnread() && isPageInFront(page()),
    CardIntroNextChecker: isReadingRules,
    CardIntroCloseChecker: isReadingRules,
    MainCardFirstOpenChecker: isFirstCardGuideDue,
    SeasonCardFirstOpenChecker: isFirstCardGuideDue,
  });
  scope.provide(guideLocations, {
    CardFuncLocation: () => album()?.revealButton(ClientButtonType.CARD_INTRO)?.worldBounds,
    CardDivinationLocation: () =>
      album()?.revealButton(ClientButtonType.CARD_DIVINATION)?.worldBounds,
    CardMainLocation: () => album()?.mainTab.worldBounds,
    CardGroupLocation: () => album()?.tileOf(guideGroupId())?.bounds,
    CardDetailLocation: () => guideSlot()?.node.worldBounds,
  });
  scope.provide(guideActions, {
    ChangeCardTabAction: tapAction(() => {
      const card = page().guideCardData;
      if (card) album()?.revealGroupOf(card);
    }),
    OpenCardGroupAction: tapAction(() => {
      const group = cards().getGroupData(guideGroupId());
      return !!group && detail().showGroup(group);
    }),
    ClaimCardEnengyAction: tapAction(() => guideSlot()?.claimEnergyOrOpenWindow()),
  });
}
