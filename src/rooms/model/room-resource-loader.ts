import { AssetsManager } from '../../core/assets/assets-manager';
import { HeldAssets } from '../../core/assets/held-assets';
import { Logger } from '../../core/logger';
import { type Atlas, downloadCache, type Prefab, type Rig } from '../../engine';
import type { SkeletonSource } from '../editor/late-skeleton';
import { RoomConfigController } from './room-config-controller';

/**
 * Knows the paths of a room's files, and keeps the loaded ones until the player leaves the room.
 */
export class RoomResourceLoader implements SkeletonSource {
  private static readonly loaders = new Map<string, RoomResourceLoader>();

  private readonly assets = new HeldAssets();

  private constructor(readonly roomId: string) {}

  /** Returns the loader of a room. There is only one for each room until it is released. */
  static roomLoaderWithId(roomId: string): RoomResourceLoader {
    let loader = RoomResourceLoader.loaders.get(roomId);
    if (!loader) {
      loader = new RoomResourceLoader(roomId);
      RoomResourceLoader.loaders.set(roomId, loader);
    }
    return loader;
  }

  static releaseRoomLoader(room: RoomResourceLoader | string): void {
    const roomId = typeof room === 'string' ? room : room.roomId;
    RoomResourceLoader.loaders.get(roomId)?.assets.release();
    RoomResourceLoader.loaders.delete(roomId);
  }

  /** Forgets all loaders when the game ends. The assets that they hold disappear with that game. */
  static forgetLoaders(): void {
    RoomResourceLoader.loaders.clear();
  }

  // ---- paths ----

  static roomResourcePathWithId(roomId: string, inside: string): string {
    const folder = RoomConfigController.isRoomInMain(roomId) ? '-rooms' : '-cuproom';
    return `remote/${folder}/-room${roomId}/${inside}`;
  }

  static roomPrefabPathWithId(roomId: string): string {
    return RoomResourceLoader.roomResourcePathWithId(roomId, 'bg/room');
  }

  /**
   * Path of the atlas with the icons of the room's objects. The frames are named by the objects'
   * `buildpi`.
   */
  static roomBuildIconAtlas(roomId: string): string {
    return RoomResourceLoader.roomResourcePathWithId(roomId, 'icons/icons');
  }

  /**
   * Returns the path of one of a chapter's assets. `chapterNumber` counts from 1. The folder name
   * "chapater" is misspelt in the bundle lists, too.
   */
  static chapterResourcePath(
    chapterNumber: number,
    name: 'highlight' | 'story' | 'ending',
  ): string {
    // Stories are separate bundles, so that opening the map doesn't download them.
    const bundle = name === 'highlight' ? '' : name;
    return `remote/-chapterResource/chapater${chapterNumber}${bundle}/${name}`;
  }

  /**
   * Path of the atlas with photos of a chapter's finished rooms. The frames are named by the ids of
   * the rooms.
   */
  static chapterPhotoAtlasPath(chapterIndex: number): string {
    return RoomResourceLoader.chapterResourcePath(chapterIndex + 1, 'highlight');
  }

  // ---- loading ----

  loadRoomBasePrefab(): Promise<Prefab> {
    return this.assets.load(RoomResourceLoader.roomPrefabPathWithId(this.roomId), 'prefab');
  }

  loadRoomObjectSkeletonData(path: string): Promise<Rig> {
    return this.assets.load(path, 'skeleton');
  }

  /** Loads the pictures of the puzzles' choices and the border that marks each problem. */
  loadPuzzleAtlas(): Promise<Atlas> {
    const path = RoomResourceLoader.roomResourcePathWithId(this.roomId, 'textures/puzzle');
    return this.assets.load(path, 'atlas');
  }

  // ---- downloads ----

  /**
   * Deletes the downloaded files of a room to free space on the device. Keeps them if the room is
   * shown somewhere. If a file can't be deleted, the next start of the game tries again.
   */
  static async deleteAllAssetBundleForRoomId(roomId: string): Promise<void> {
    if (RoomResourceLoader.loaders.has(roomId)) return;
    try {
      const path = RoomResourceLoader.roomPrefabPathWithId(roomId);
      const bundles = AssetsManager.instance.bundleNameFromPath(path).replace(/bg$/, '');
      if (!bundles) return;
      const files = (await downloadCache.list()).filter((file) => file.startsWith(bundles));
      for (const file of files) await downloadCache.remove(file);
      if (files.length > 0)
        Logger.info(`Deleted ${files.length} downloaded files of room ${roomId}.`);
    } catch (error) {
      Logger.warn(
        `The downloaded files of room ${roomId} can't be deleted; the next start tries again:`,
        error,
      );
    }
  }
}
