import {
  type AssetsBundle,
  type AssetType,
  type AssetValues,
  type BundlePlace,
  bundles,
  callSafely,
  downloadCache,
  faults,
  registered,
  remotePictures,
  timers,
} from '../../engine';
import { BaseManager } from '../base-manager';
import { Entry } from '../entry';
import { Logger } from '../logger';
import { PromiseError } from '../promise-error';
import { AssetBundleInfoChecker } from './asset-bundle-info-checker';
import { bundleFolderName } from './boot-files';
import { bundlePath } from './bundle-path';
import { deleteObsoleteDownloads } from './obsolete-downloads';
import { remoteFrames } from './remote-frames';

/** `percent` is from 0 to 100, and `item` is what arrived last. */
export type LoadProgress = (percent: number, item: string) => void;

export type Load<T> = (path: string, progress?: LoadProgress) => Promise<T>;

export type LoadWithCallback<T> = (
  path: string,
  /** Called once, with the asset or with the reason why it couldn't be loaded. */
  done: (success: boolean, asset: T | null, error: string | null) => void,
  progress?: LoadProgress,
) => void;

const SPRITE_FRAME = '/spriteFrame';

/**
 * Seconds between two rounds of unloading unused bundles, and between two deletions of outdated
 * files.
 */
const RELEASE_INTERVAL = 8;
const DELETE_INTERVAL = 5;

/**
 * Loads assets by path. Callers needn't know which bundle contains an asset, or whether it must be
 * downloaded. They call `releaseAsset` once for each load; bundles that nobody uses are then
 * unloaded.
 */
@registered('AssetsManager')
export class AssetsManager extends BaseManager {
  readonly loadPrefabAsync = this.loaderFor('prefab');
  readonly loadAtlasAsync = this.loaderFor('atlas');
  readonly loadSpriteFrameAsync = this.loaderFor('frame', SPRITE_FRAME);
  readonly loadAudioAsync = this.loaderFor('audio');
  readonly loadTextAsync = this.loaderFor('text');
  readonly loadJsonAsync = this.loaderFor('json');
  readonly loadSpineAsync = this.loaderFor('skeleton');
  readonly loadBytesAsync = this.loaderFor('bytes');
  readonly loadFontAsync = this.loaderFor('font');

  readonly loadPrefab = withCallback(this.loadPrefabAsync);
  readonly loadAtlas = withCallback(this.loadAtlasAsync);
  readonly loadSpriteFrame = withCallback(this.loadSpriteFrameAsync);
  readonly loadAudio = withCallback(this.loadAudioAsync);
  readonly loadText = withCallback(this.loadTextAsync);
  readonly loadJson = withCallback(this.loadJsonAsync);
  readonly loadSpine = withCallback(this.loadSpineAsync);
  readonly loadBytes = withCallback(this.loadBytesAsync);

  private releaseLoop = 0;

  static get instance(): AssetsManager {
    return Entry.require(AssetsManager);
  }

  /**
   * Same as `releaseAsset`, but does nothing if the game has ended. For callers that may release an
   * asset that late.
   */
  static release(path: string, type: AssetType): void {
    Entry.getManager(AssetsManager)?.releaseAsset(path, type);
  }

  // ---- loading ----

  async loadAssetAsync<T extends AssetType>(
    path: string,
    type: T,
    progress?: LoadProgress,
  ): Promise<AssetValues[T]> {
    const place = bundlePath(path);
    if (!place) throw new PromiseError(`Asset path is not valid: ${path}`);
    const bundle = await this.loadAndRetainBundle(place.bundle);
    try {
      const asset = await bundle.loadAndRetain(
        place.inside,
        type,
        progress && ((done, total, item) => progress(Math.floor((done * 100) / total), item)),
      );
      return asset.value;
    } catch (error) {
      bundle.release();
      throw PromiseError.from(error);
    }
  }

  /** Downloads all files of the folder's bundle to the device, without keeping it in memory. */
  async preloadAssetBundle(folder: string): Promise<void> {
    const name = this.bundleNameFromDirectory(folder);
    if (!name) throw new PromiseError(`Bundle path: ${folder} is invalid.`);
    const bundle = await this.loadAndRetainBundle(name);
    try {
      await bundle.downloadAllFiles();
    } catch (error) {
      Logger.warn(`Preload bundle ${name} error: ${error}.`);
      throw PromiseError.from(error);
    } finally {
      bundle.release();
    }
  }

  setMaxBundleLoadCount(count: number): void {
    bundles.maxConcurrentLoads = count;
  }

  // ---- releasing: returns the bundle, or null if it isn't loaded ----

  releaseAsset(path: string, type: AssetType): AssetsBundle | null {
    const [bundle, asset] = this.findLoaded(path, type);
    if (bundle && asset) {
      asset.release();
      bundle.release();
    }
    return bundle;
  }

  /**
   * Destroys an asset even if it is in use, and returns its bundle. The bundle itself stays loaded
   * until it is released.
   */
  forceReleaseAsset(path: string, type: AssetType): AssetsBundle | null {
    const [bundle, asset] = this.findLoaded(path, type);
    asset?.destroy();
    return bundle;
  }

  /** Unloads a bundle and all its assets at once, even if they are in use. */
  forceReleaseBundle(name: string): void {
    bundles.get(name)?.remove();
  }

  /** Gives up all uses of a bundle, so that the release loop unloads it in its next round. */
  safelyReleaseBundle(name: string): void {
    const bundle = bundles.get(name);
    while (bundle?.dirty) bundle.release();
  }

  startReleaseLoop(): void {
    timers.cancel(this.releaseLoop);
    this.releaseLoop = timers.loop(0, RELEASE_INTERVAL, () => {
      for (const bundle of bundles.loaded) if (!bundle.dirty) bundle.remove();
      bundles.destroyUnusedAssets();
    });
  }

  /**
   * Deletes outdated downloads one by one with pauses between them, so that the game doesn't
   * stutter.
   */
  deleteObsoleteBundleCachesSoftly(): Promise<void> {
    return deleteObsoleteDownloads(DELETE_INTERVAL);
  }

  // ---- queries ----

  bundleNameFromPath(path: string): string {
    return bundlePath(path)?.bundle ?? '';
  }

  bundleNameFromDirectory(folder: string): string {
    return this.bundleNameFromPath(`${folder}/any`);
  }

  /** Whether even installed apps download the asset, because it isn't part of their package. */
  isRemoteAsset(path: string): boolean {
    return AssetBundleInfoChecker.isRemoteAssetBundle(this.bundleNameFromPath(path));
  }

  /**
   * Whether the current version of the asset's bundle has been downloaded, even if it isn't in
   * memory.
   */
  isAssetBundleLoaded(path: string): boolean {
    const name = this.bundleNameFromPath(path);
    const info = AssetBundleInfoChecker.assetBundleInfoForName(name);
    if (!info) Logger.info(`Cant find bundle info for: ${name}`);
    return info !== null && downloadCache.hasFilesIn(bundleFolderName(info));
  }

  /** Whether the bundle is in memory. */
  hasAssetBundle(name: string): boolean {
    return bundles.get(name) !== null;
  }

  // ---- internals ----

  protected override onInit(): void {
    remotePictures.load = (url) => remoteFrames.load(url);
    remotePictures.release = (frame) => remoteFrames.release(frame.name);
    downloadCache
      .readFolderList()
      .catch((error) => faults.report(error, 'Reading the list of downloads'));
  }

  override onDestroy(): void {
    timers.cancel(this.releaseLoop);
    for (const bundle of bundles.loaded) bundle.remove();
  }

  private loaderFor<T extends AssetType>(type: T, suffix = ''): Load<AssetValues[T]> {
    return (path, progress) => this.loadAssetAsync(path + suffix, type, progress);
  }

  /**
   * Loads a bundle if necessary, and retains it. Nothing may be awaited before a loaded bundle is
   * retained, because the release loop could unload it in the same frame.
   */
  private async loadAndRetainBundle(name: string): Promise<AssetsBundle> {
    const bundle = bundles.get(name) ?? (await bundles.load(bundlePlaceOf(name)));
    return bundle.retain();
  }

  private findLoaded<T extends AssetType>(path: string, type: T) {
    const { bundle: name = '', inside = '' } = bundlePath(path) ?? {};
    const bundle = bundles.get(name);
    return [bundle, bundle?.getLoaded(inside, type) ?? null] as const;
  }
}

function bundlePlaceOf(name: string): BundlePlace {
  const info = AssetBundleInfoChecker.assetBundleInfoForName(name);
  if (!info) throw new PromiseError(`BundleInfo for ${name} not found.`);
  const url = AssetBundleInfoChecker.downloadUrl(info);
  return { name, version: info.md5, url, needs: info.deps.map(bundlePlaceOf) };
}

const withCallback =
  <T>(load: Load<T>): LoadWithCallback<T> =>
  (path, done, progress) => {
    load(path, progress).then(
      (asset) => callSafely(`after "${path}"`, () => done(true, asset, null)),
      (error) => callSafely(`after "${path}"`, () => done(false, null, String(error))),
    );
  };
