import { Logger } from '../../core/logger';
import { tip } from '../../core/tips-manager';
import { registered, timers } from '../../engine';
import { BaseViewController } from '../../ui';
import { openCurtain } from '../../ui/curtain/curtain';
import { RoomInfoProvider } from '../model/room-info-provider';
import { RoomResourceLoader } from '../model/room-resource-loader';
import type { CompleteRoomView } from './complete-room-view';

/**
 * Seconds that the room may take to load behind the closed curtain. After that, the player returns
 * to the map.
 */
const LOAD_TIMEOUT = 10;

/** Shows again how a finished room was built. */
@registered('CompleteRoomViewController')
export class CompleteRoomViewController extends BaseViewController<CompleteRoomView> {
  loader: RoomResourceLoader | null = null;

  /**
   * Shows how a finished room was built. Call this while the curtain is closed. It always opens the
   * curtain: on the room, or on the map if the room couldn't be loaded.
   */
  async showRoomWithId(roomIdToReplay: string): Promise<void> {
    this.loader = RoomResourceLoader.roomLoaderWithId(roomIdToReplay);
    const isThere = await this.showWithTimeout(undefined);
    const { view, loader } = this;
    const isReady =
      isThere &&
      view &&
      loader &&
      (await timers.withTimeout(LOAD_TIMEOUT, this.tryShowRoom(view, loader)));
    if (!isReady) {
      // If the window itself couldn't be loaded, the player has already seen a message about that.
      if (isThere) tip('map_watch_failed');
      this.hideView();
      await this.untilClosed();
    }
    await openCurtain();
    if (isReady && view?.isValid()) await view.replayBuilding();
  }

  /**
   * Releases the room's pictures and deletes its downloaded files, unless it is the room that the
   * player is building.
   */
  discardFilesUnlessCurrent(): void {
    const { loader } = this;
    this.loader = null;
    if (!loader || loader.roomId === RoomInfoProvider.mainRoom.roomId) return;
    RoomResourceLoader.releaseRoomLoader(loader);
    void RoomResourceLoader.deleteAllAssetBundleForRoomId(loader.roomId);
  }

  private async tryShowRoom(view: CompleteRoomView, loader: RoomResourceLoader): Promise<boolean> {
    try {
      await view.showUnbuiltRoom(await loader.loadRoomBasePrefab(), loader);
      return true;
    } catch (error) {
      Logger.warn(`Room ${loader.roomId} can't be loaded to be shown again:`, error);
      return false;
    }
  }
}
