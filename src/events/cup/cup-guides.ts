import { tabUnlockGuides } from '../../activities/popups/ports';
import { Entry } from '../../core/entry';
import type { Scope } from '../../core/port';
import { type GuideChecker, guideCheckers, guideLocations } from '../../guide/ports';
import { TabBarManager } from '../../ui/tabs/tab-bar-manager';
import { TabStage } from '../../ui/tabs/tab-stage';
import { TabViewController } from '../../ui/tabs/tab-view-controller';
import { CupController } from './cup-controller';
import { CupListViewController } from './cup-windows';

const list = () => Entry.require(CupListViewController);
const tabs = () => Entry.require(TabViewController);

const isTabOpen: GuideChecker = ({ notRun }) =>
  notRun && Entry.require(TabBarManager).isInMainModule && tabs().isCupTabUnlocked;

const canBeginFirstChallenge: GuideChecker = (guide) => {
  const cups = CupController.instance;
  const cupId = cups.getFristCupData()?.cupId ?? '';
  return isTabOpen(guide) && list().isViewVisible && cups.canOpenCupActivity(cupId);
};

function firstNewCupCard() {
  const { view } = list();
  const cup = CupController.instance.getFristCupData();
  return cup && view?.isActive() ? view.cardOf(cup) : undefined;
}

/**
 * Adds the guides that lead from the cup tab to the first challenge. Three of them take place in
 * the cup list, which starts them.
 */
export function installGuides(scope: Scope): void {
  scope.provide(tabUnlockGuides, { cup: () => list().tryStartUnlockGuide() });
  scope.provide(guideCheckers, {
    // This guide waits for the room page, because the tab bar isn't visible on the board's page.
    ClickCupTabChecker: (guide) => isTabOpen(guide) && tabs().isInTabBarStage(TabStage.Room),
    CupIntroChecker: isTabOpen,
    CupUnlockChecker: canBeginFirstChallenge,
    CupStartChecker: canBeginFirstChallenge,
  });
  scope.provide(guideLocations, {
    CupFirstCardLocation: () => firstNewCupCard()?.node.worldBounds,
    CupStartLocation: () => firstNewCupCard()?.buttonRect,
  });
}
