import { tunables } from '../../config/tunables';
import { HeldAssets } from '../../core/assets/held-assets';
import { retryLoadWhileWanted } from '../../core/assets/load-while-wanted';
import { Entry } from '../../core/entry';
import { GameModule, ShareType } from '../../core/game-enum';
import { i18nManager } from '../../core/i18n-manager';
import { tip } from '../../core/tips-manager';
import { type Atlas, registered } from '../../engine';
import { sharePictureUrl } from '../../platform/build-settings';
import { PlatformManager } from '../../platform/platform-manager';
import { PlayerManager } from '../../player/player-manager';
import { GetType, ResourceType } from '../../player/resource-type';
import { BaseViewController } from '../../ui';
import { StatusBarViewController } from '../../ui/status/status-bar-view-controller';
import { RoomConfigController } from '../model/room-config-controller';
import { RoomInfoProvider } from '../model/room-info-provider';
import { RoomResourceLoader } from '../model/room-resource-loader';
import type { PassRoomView } from './pass-room-view';
import { RoomShare } from './room-share';

/**
 * Opens the window that celebrates a finished room and shows short messages about rooms. The
 * promises of its methods resolve after the scene was shown, or at once if it can't be shown.
 */
@registered('PassRoomViewController')
export class PassRoomViewController extends BaseViewController<PassRoomView> {
  /** Id of the finished room that is being celebrated; empty if there is none. */
  private currentRoomId = '';
  private share = new RoomShare();
  private readonly photos = new HeldAssets();

  // ---- celebration and short messages ----

  /** Loads the window and the photos of the chapter that the room belongs to. Never rejects. */
  async preloadWindowAndPhotos(roomId: string): Promise<void> {
    const window = this.viewManager.preloadViewController(this);
    await Promise.allSettled([window, this.loadChapterPhotos(roomId)]);
  }

  /**
   * Celebrates a finished room until the player taps the button. `nextRoomId` is null after the
   * last room.
   */
  async playCatHappyAnimation(finishedRoomId: string, nextRoomId: string | null): Promise<void> {
    this.currentRoomId = finishedRoomId;
    const view = await this.openWindow();
    if (view) await view.celebrateRoomUntilTap(finishedRoomId, nextRoomId);
    else this.viewDidDisappear();
    Entry.require(StatusBarViewController).moveBackBelowWindows();
  }

  /**
   * Loads the photos of the room's chapter. The celebration doesn't wait for them. Resolves with
   * null if the celebration ends before the photos are loaded.
   */
  loadPhotosWhileCelebrating(roomId: string): Promise<Atlas | null> {
    const load = () => this.loadChapterPhotos(roomId);
    return retryLoadWhileWanted(
      `The photo of room ${roomId}`,
      load,
      () => this.currentRoomId === roomId,
    );
  }

  private loadChapterPhotos(roomId: string): Promise<Atlas> {
    const chapter = RoomConfigController.chapterIndexOfRoom(roomId);
    return this.photos.load(RoomResourceLoader.chapterPhotoAtlasPath(chapter), 'atlas');
  }

  /** Shows the name of a new room for a moment. The player can already touch the room meanwhile. */
  playNewRoomAnimation(roomId: string): Promise<void> {
    const name = RoomConfigController.roomModelWithRoomId(GameModule.Main, roomId)?.areaName ?? '';
    return this.showMessage(name);
  }

  playWellDoneAnimation(): Promise<void> {
    return this.showMessage('room_well_done', true);
  }

  async showMessage(textKey: string, withFireworks = false): Promise<void> {
    const view = await this.openWindow();
    const seen = view?.showMessage(i18nManager.getLabel(textKey));
    if (withFireworks) view?.playFireworks();
    await seen;
    this.hideMessage();
  }

  /**
   * Hides the short message about a room, because it must not stay when the player turns to another
   * page.
   */
  hideMessage(): void {
    if (this.currentRoomId === '' && this.view?.isValid()) this.hideView();
  }

  private async openWindow(): Promise<PassRoomView | null> {
    const isOpen = await this.showWithTimeout(undefined);
    return isOpen && this.view?.isValid() ? this.view : null;
  }

  override viewDidDisappear(): void {
    if (this.currentRoomId !== '') this.photos.release();
    this.currentRoomId = '';
    this.share = new RoomShare();
  }

  // ---- sharing a finished room, which pays energy once for each room ----

  get canShareRooms(): boolean {
    return PlatformManager.instance.platform.enableShare();
  }

  /**
   * Energy that the player can still get for sharing the room. 0 if it was already paid, or if this
   * host pays none.
   */
  get shareRewardNumber(): number {
    const isPaid = RoomInfoProvider.sceneData.hasGotShareReward;
    const { platform } = PlatformManager.instance;
    return isPaid || !platform.enablePassRoomShareReward() ? 0 : tunables.roomShareEnergy;
  }

  shareRoom(): void {
    this.share.startAttempt();
    this.shareRoomToFriend(this.currentRoomId, ShareType.CHAPTER_COMPLETE);
  }

  shareRoomToFriend(roomId: string, type: ShareType): void {
    const row = RoomConfigController.roomModelWithRoomId(GameModule.Main, roomId);
    const title = i18nManager.getLabel(row?.shareMsg ?? '');
    const imageUrl = sharePictureUrl(`room/${roomId}.png`);
    PlatformManager.instance.platform.share({ title, imageUrl, query: '' }, type);
  }

  override onAppEnterForeground(): void {
    const { sceneData } = RoomInfoProvider;
    const amount = this.shareRewardNumber;
    // A share of the previous room must not claim the reward of the next one.
    if (this.currentRoomId !== sceneData.currentRoomId || amount === 0) return;
    const isShared = this.share.endAttempt();
    if (isShared === null) return;
    if (isShared) {
      this.claimShareReward(amount);
      this.flyShareReward(amount);
    } else tip('share_friend_failed');
  }

  private claimShareReward(energy: number): void {
    RoomInfoProvider.sceneData.hasGotShareReward = true;
    PlayerManager.instance.userResData.addResource(ResourceType.Power, energy, {
      getType: GetType.PassShare,
      isNotShowAnimation: true,
    });
    PlayerManager.forceSync();
  }

  /**
   * Lets the energy for sharing the room fly from the share button to the energy counter. After
   * that, the button no longer offers energy.
   */
  private flyShareReward(energy: number): void {
    const { view } = this;
    if (!view?.isValid()) return;
    const gain = {
      resourceType: ResourceType.Power,
      addValue: energy,
      animationPoint: view.getShareButtonWorldPosition(),
    };
    Entry.require(StatusBarViewController).showResAnimationOnTop(gain);
    view.refreshShareButton(true);
  }
}
