import { Entry } from '../../core/entry';
import { TipsManager } from '../../core/tips-manager';
import { isGuideDue, isLessonRunning } from '../../guide/guide-gates';
import { GameAdManager } from '../../platform/ads/game-ad-manager';
import { PaySDKManager } from '../../platform/pay/pay-sdk-manager';
import { PlayerManager } from '../../player/player-manager';
import { BuildRoomViewController } from '../../rooms/building/build-room-view-controller';
import { RoomInfoProvider } from '../../rooms/model/room-info-provider';
import { PassRoomViewController } from '../../rooms/pass/pass-room-view-controller';
import { ViewManager } from '../../ui';
import { AnimationViewController } from '../../ui/curtain/animation-view-controller';
import { UpLevelViewController } from '../../ui/level/up-level-view-controller';
import { LoadingManager } from '../../ui/loading-manager';
import { MainViewController } from '../../ui/main/main-view-controller';
import { MaskManager } from '../../ui/mask-manager';
import { StatusBarViewController } from '../../ui/status/status-bar-view-controller';
import { popupHooks } from './ports';

/** A video or a payment of the host covers the game, which runs on below. */
export const isCoveredByHost = (): boolean =>
  Entry.getManager(GameAdManager)?.isWatching || PaySDKManager.instance.isBuying;

/**
 * No window or list is open, on its way or expected, nothing flies or is being built, no new level is
 * still to be told of, no new room tells its name, no lesson runs, no tip is to be read, and the player
 * waits for nothing. Nor does the host cover the game. Only the judge asks: who wants to open something
 * hands in a request.
 */
export function isScreenFree(): boolean {
  return !(
    Entry.require(MaskManager).hasAnyMask ||
    Entry.require(ViewManager).isViewOnItsWay ||
    LoadingManager.instance.isWaiting ||
    TipsManager.instance.isTelling ||
    PlayerManager.instance.unannouncedLevels.length > 0 ||
    Entry.getController(UpLevelViewController)?.isViewVisible ||
    Entry.getController(MainViewController)?.isDrawerOpen ||
    Entry.getController(AnimationViewController)?.curtainAnimating() ||
    Entry.getController(StatusBarViewController)?.isFlying ||
    isCoveredByHost() ||
    RoomInfoProvider.currentRoomViewController?.isInRoomBuildProgress ||
    Entry.getController(BuildRoomViewController)?.isExpected ||
    Entry.getController(PassRoomViewController)?.isViewVisible ||
    isLessonRunning() ||
    isGuideDue('RookieGuideChecker') ||
    popupHooks.holdsScreen.some()
  );
}
