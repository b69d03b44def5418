import { Entry } from '../core/entry';
import { MainViewController } from '../ui/main/main-view-controller';
import { StatusBarViewController } from '../ui/status/status-bar-view-controller';
import { TabBarManager } from '../ui/tabs/tab-bar-manager';

const tabs = () => Entry.getManager(TabBarManager)?.currentTabViewController;

/** Leaves the screen to the room. */
export function cleanGameUI(): void {
  Entry.getController(StatusBarViewController)?.hideStateUI(true);
  Entry.getController(MainViewController)?.hideUI(true);
  tabs()?.getTabBarOutOfVision();
}

/** All that belongs to the page on top comes back. */
export function resetGameUI(): void {
  Entry.getController(StatusBarViewController)?.showStateUI(true);
  Entry.getController(MainViewController)?.showUI(true);
  if (tabs()?.topViewController?.showTabBar ?? true) tabs()?.bringTabBarToVision();
}
