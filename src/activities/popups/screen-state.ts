import { curTabBarBoardViewController } from '../../board/view/screens/current-board';
import { Entry } from '../../core/entry';
import { stage } from '../../engine';
import { isGuideRunning } from '../../guide/guide-gates';
import { RoomInfoProvider } from '../../rooms/model/room-info-provider';
import type { AnyViewController } from '../../ui/base-view-controller';
import { UpLevelViewController } from '../../ui/level/up-level-view-controller';
import { MaskManager } from '../../ui/mask-manager';
import { TabBarManager } from '../../ui/tabs/tab-bar-manager';
import { ViewManager } from '../../ui/view-manager';
import { popupHooks } from './ports';

export const isInBoard = (): boolean => isOnTop(curTabBarBoardViewController());
export const isInRoom = (): boolean => isOnTop(RoomInfoProvider.currentRoomViewController);
export const isInRoomButNotBuild = (): boolean => isInRoom() && !isBuilding();

export const isBuilding = (): boolean =>
  RoomInfoProvider.currentRoomViewController?.isInRoomBuildProgress ?? false;

/** No window is open or on its way, nothing is being built, no guide runs, and no finger is on the screen. */
export function isScreenFree(): boolean {
  return !(
    Entry.require(MaskManager).hasAnyMask ||
    Entry.require(ViewManager).isViewOnItsWay ||
    stage.touches.count > 0 ||
    isBuilding() ||
    isGuideRunning() ||
    popupHooks.holdsScreen.some() ||
    Entry.getController(UpLevelViewController)?.isViewVisible
  );
}

function isOnTop(page: AnyViewController | null | undefined): boolean {
  const top = Entry.require(TabBarManager).currentTabViewController?.topViewController;
  return page != null && page === top && page.isViewVisible;
}
