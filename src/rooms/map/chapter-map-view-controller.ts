import { HeldAssets } from '../../core/assets/held-assets';
import { AudioPath } from '../../core/audio-path';
import { Entry } from '../../core/entry';
import { ShareType } from '../../core/game-enum';
import { type Atlas, registered, timers } from '../../engine';
import { BaseViewController } from '../../ui';
import { closeCurtain } from '../../ui/curtain/curtain';
import { PassRoomViewController } from '../finished/pass-room-view-controller';
import { RoomResourceLoader } from '../model/room-resource-loader';
import type { ChapterMapView } from './chapter-map-view';
import { CompleteRoomViewController } from './complete-room-view-controller';
import type { RoadMap } from './road-map-cell';

/** Photos stay loaded for the visible chapter and for this many chapters on each side of it. */
const NEAR = 2;

/**
 * Seconds after closing until the map is destroyed. It isn't kept for longer because it is large
 * and seldom opened.
 */
const SECONDS_KEPT_CLOSED = 5;

/**
 * Opens the map, which shows the rooms of all chapters. The player can watch finished rooms being
 * built again there.
 */
@registered('ChapterMapViewController')
export class ChapterMapViewController
  extends BaseViewController<ChapterMapView>
  implements RoadMap
{
  override readonly sounds = [AudioPath.EPISODE_DONE, AudioPath.EPISODE_UNLOCK];
  private readonly photos = new HeldAssets();
  private leaving = 0;

  override onDestroy(): void {
    timers.cancel(this.leaving);
  }

  override viewWillAppear(): void {
    timers.cancel(this.leaving);
  }

  override viewDidDisappear(): void {
    timers.cancel(this.leaving);
    this.leaving = timers.delay(SECONDS_KEPT_CLOSED, () => this.destroyView());
  }

  // ---- opening the next room ----

  /**
   * Opens the map for `playRoomUnlockAnimation`, without a way for the player to close it. Returns
   * whether it opened.
   */
  preload(): Promise<boolean> {
    return this.showWithTimeout(true);
  }

  async playRoomUnlockAnimation(currentRoomId: string, nextRoomId: string): Promise<void> {
    if (this.view?.isValid()) await this.view.playRoomUnlockAnimation(currentRoomId, nextRoomId);
  }

  // ---- used by the shops of the map ----

  get canShareRooms(): boolean {
    return Entry.require(PassRoomViewController).canShareRooms;
  }

  shareRoom(roomId: string): void {
    Entry.require(PassRoomViewController).shareRoomToFriend(roomId, ShareType.CHAPTER);
  }

  /**
   * Closes the curtain, and shows how the furniture of a finished room appears again, piece by
   * piece.
   */
  async watchCompleteRoom(roomIdToReplay: string): Promise<void> {
    const replay = Entry.require(CompleteRoomViewController);
    await closeCurtain();
    await replay.showRoomWithId(roomIdToReplay);
  }

  loadThumbnails(chapter: number): Promise<Atlas> {
    return this.photos.load(RoomResourceLoader.chapterPhotoAtlasPath(chapter), 'atlas');
  }

  releaseThumbnailsFarFrom(index: number): void {
    const near = Array.from({ length: 2 * NEAR + 1 }, (_, step) =>
      RoomResourceLoader.chapterPhotoAtlasPath(index - NEAR + step),
    );
    this.photos.release((path) => near.includes(path));
  }

  releaseThumbnails(): void {
    this.photos.release();
  }
}
