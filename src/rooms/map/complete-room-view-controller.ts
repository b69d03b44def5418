import { Logger } from '../../core/logger';
import { tip } from '../../core/tips-manager';
import { registered, timers } from '../../engine';
import { BaseViewController } from '../../ui';
import { openCurtain } from '../../ui/curtain/curtain';
import { RoomInfoProvider } from '../model/room-info-provider';
import { RoomResourceLoader } from '../model/room-resource-loader';
import type { CompleteRoomView } from './complete-room-view';

/** Seconds for which the curtain stays down while the room loads. */
const LOAD_TIMEOUT = 10;

/** Lets a finished room be built once more before the player's eyes. */
@registered('CompleteRoomViewController')
export class CompleteRoomViewController extends BaseViewController<CompleteRoomView> {
  loader: RoomResourceLoader | null = null;

  /** The curtain is down. It rises in any case; without the room the player is back on the map. */
  async showRoomWithId(roomId: string): Promise<void> {
    this.loader = RoomResourceLoader.roomLoaderWithId(roomId);
    const isThere = await this.showSoon(undefined);
    const { view, loader } = this;
    const isReady =
      isThere && view && loader && (await timers.atMost(LOAD_TIMEOUT, this.prepare(view, loader)));
    if (!isReady) {
      // If even the window didn't come, the player was told.
      if (isThere) tip('map_watch_failed');
      this.hideView();
      await this.untilClosed();
    }
    await openCurtain();
    if (isReady && view?.isValid()) await view.replay();
  }

  /** The room in which the player is keeps its pictures. */
  releaseRoom(): void {
    const { loader } = this;
    this.loader = null;
    if (!loader || loader.roomId === RoomInfoProvider.mainRoom.roomId) return;
    RoomResourceLoader.releaseRoomLoader(loader);
    void RoomResourceLoader.deleteAllAssetBundleForRoomId(loader.roomId);
  }

  private async prepare(view: CompleteRoomView, loader: RoomResourceLoader): Promise<boolean> {
    try {
      await view.setRoom(await loader.loadRoomBasePrefab(), loader);
      return true;
    } catch (error) {
      Logger.warn(`Room ${loader.roomId} can't be seen again now:`, error);
      return false;
    }
  }
}
