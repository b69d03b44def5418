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

/** From the tab to the first challenge. The list asks for the three that play in it. */
export function installGuides(scope: Scope): void {
  scope.provide(tabUnlockGuides, { cup: () => list().tryStartUnlockGuide() });
  scope.provide(guideCheckers, {
    // The bar is not there on the board's page.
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
