import { Entry } from '../core/entry';
import { waitUntil } from '../core/until';
import { ViewManager } from '../ui';
import { MainViewController } from '../ui/main/main-view-controller';
import { MaskManager } from '../ui/mask-manager';
import { StatusBarViewController } from '../ui/status/status-bar-view-controller';
import { TabBarManager } from '../ui/tabs/tab-bar-manager';

const tabs = () => Entry.require(TabBarManager).currentTabViewController;

/** Hides the buttons and the tab bar. The room and the counters stay. */
export function hideButtonsAndTabBar(): void {
  Entry.require(MainViewController).hideUI(true);
  tabs()?.getTabBarOutOfVision();
}

/** Hides everything but the room. */
export function hideGameUI(): void {
  Entry.require(StatusBarViewController).hideStateUI(true);
  hideButtonsAndTabBar();
}

/** Shows the counters, the buttons and the tab bar again, if the page has a tab bar. */
export function showGameUI(): void {
  Entry.require(StatusBarViewController).showStateUI(true);
  Entry.require(MainViewController).showUI(true);
  tabs()?.bringTabBarToVision();
}

export async function blockTouchesDuring<T>(step: Promise<T>): Promise<T> {
  const masks = Entry.require(MaskManager);
  const mask = masks.blockTouches();
  try {
    return await step;
  } finally {
    masks.hideMask(mask);
  }
}

/**
 * Resolves when the player has closed every window that opened without a tap, such as the chest of
 * a late payment. Wait for this before you open another window, because that would cover them.
 */
export function untilInterruptingWindowsClose(): Promise<void> {
  const views = Entry.require(ViewManager);
  return waitUntil(() => views.interruptingWindowCount === 0);
}
