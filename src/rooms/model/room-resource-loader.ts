import { AssetsManager } from '../../core/assets/assets-manager';
import { HeldAssets } from '../../core/assets/held-assets';
import { Logger } from '../../core/logger';
import { type Atlas, downloads, type Prefab, type Rig } from '../../engine';
import type { SkeletonSource } from '../editor/late-skeleton';
import { RoomConfigController } from './room-config-controller';

/** Knows where a room's pictures lie, and holds those that are shown until the room is left. */
export class RoomResourceLoader implements SkeletonSource {
  private static readonly loaders = new Map<string, RoomResourceLoader>();

  private readonly assets = new HeldAssets();

  private constructor(readonly roomId: string) {}

  /** One for each room, until it is released. */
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

  /** What they hold belongs to the game that has ended. */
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

  /** Atlas with a picture of each object, by its `buildpi`. */
  static roomBuildIconAtlas(roomId: string): string {
    return RoomResourceLoader.roomResourcePathWithId(roomId, 'icons/icons');
  }

  /** `chapterNumber` counts from 1. The folder is spelt so in the bundle lists. */
  static chapterResourcePath(
    chapterNumber: number,
    name: 'highlight' | 'story' | 'ending',
  ): string {
    // Stories are bundles of their own, so that the map doesn't download them.
    const bundle = name === 'highlight' ? '' : name;
    return `remote/-chapterResource/chapater${chapterNumber}${bundle}/${name}`;
  }

  /** Photos of a chapter's finished rooms, by the ids of the rooms. */
  static chapterPhotoAtlas(chapterIndex: number): string {
    return RoomResourceLoader.chapterResourcePath(chapterIndex + 1, 'highlight');
  }

  // ---- loading ----

  loadRoomBasePrefab(): Promise<Prefab> {
    return this.assets.load(RoomResourceLoader.roomPrefabPathWithId(this.roomId), 'prefab');
  }

  loadRoomObjectSkeletonData(path: string): Promise<Rig> {
    return this.assets.load(path, 'skeleton');
  }

  /** The choices, and the border round what they are about. */
  loadPuzzleAtlas(): Promise<Atlas> {
    const path = RoomResourceLoader.roomResourcePathWithId(this.roomId, 'textures/puzzle');
    return this.assets.load(path, 'atlas');
  }

  // ---- downloads ----

  /**
   * Makes room on the device. A room that is shown somewhere keeps its files; what can't be deleted
   * now is retried at the next start.
   */
  static async deleteAllAssetBundleForRoomId(roomId: string): Promise<void> {
    if (RoomResourceLoader.loaders.has(roomId)) return;
    try {
      const path = RoomResourceLoader.roomPrefabPathWithId(roomId);
      const bundles = AssetsManager.instance.bundleNameFromPath(path).replace(/bg$/, '');
      if (!bundles) return;
      const files = (await downloads.list()).filter((file) => file.startsWith(bundles));
      for (const file of files) await downloads.remove(file);
      if (files.length > 0) Logger.info(`Room ${roomId} left the device: ${files.length} files.`);
    } catch (error) {
      Logger.warn(`Room ${roomId} stays on the device:`, error);
    }
  }
}
