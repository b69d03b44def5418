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

/** Chapters whose pictures are there before the player turns to them. */
const NEAR = 2;

/** Seconds for which the closed map stays ready: it is large, and seldom wanted. */
const SECONDS_KEPT_CLOSED = 5;

/** The map of the lane: all rooms by chapters, with the finished ones to be seen again. */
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

  // ---- the way to the next room ----

  /** Opens the map for `playRoomUnlockAnimation`: the player can't close it meanwhile. */
  preload(): Promise<boolean> {
    return this.showSoon(true);
  }

  async playRoomUnlockAnimation(currentRoomId: string, nextRoomId: string): Promise<void> {
    if (this.view?.isValid()) await this.view.playRoomUnlockAnimation(currentRoomId, nextRoomId);
  }

  // ---- for the cells ----

  get canShare(): boolean {
    return Entry.require(PassRoomViewController).isShareOffered;
  }

  shareRoom(roomId: string): void {
    Entry.require(PassRoomViewController).shareRoomToFriend(roomId, ShareType.CHAPTER);
  }

  /** Behind the curtain, the room is emptied; then it is built once more. */
  async watchCompleteRoom(roomId: string): Promise<void> {
    const replay = Entry.require(CompleteRoomViewController);
    await closeCurtain();
    await replay.showRoomWithId(roomId);
  }

  loadThumbnails(chapter: number): Promise<Atlas> {
    return this.photos.load(RoomResourceLoader.chapterPhotoAtlas(chapter), 'atlas');
  }

  releaseThumbnailsFarFrom(index: number): void {
    const near = Array.from({ length: 2 * NEAR + 1 }, (_, step) =>
      RoomResourceLoader.chapterPhotoAtlas(index - NEAR + step),
    );
    this.photos.release((path) => near.includes(path));
  }

  releaseThumbnails(): void {
    this.photos.release();
  }
}
