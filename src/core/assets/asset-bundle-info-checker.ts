import { Logger } from '../logger';
import { PromiseError } from '../promise-error';
import { type BundleBuildInfo, type BundleInfo, bundleFolderName } from './boot-files';
import { type Content, chooseContent } from './choose-content';

/**
 * Chooses which build of the content the game uses, and knows the version and location of each of
 * its bundles.
 */
export class AssetBundleInfoChecker {
  private static content: Content | null = null;
  private static check: Promise<void> | null = null;

  /**
   * Makes the next call of `start` choose the content again, because the game can start several
   * times in the same process.
   */
  static forgetPreviousStart(): void {
    AssetBundleInfoChecker.check = null;
  }

  /** Chooses the content once. Later calls return the same promise, except after a failure. */
  static start(): Promise<void> {
    if (AssetBundleInfoChecker.check) Logger.info('Asset bundle info has been checked.');
    AssetBundleInfoChecker.check ??= AssetBundleInfoChecker.chooseAndStoreContent();
    return AssetBundleInfoChecker.check;
  }

  static get currentBundleBuildInfo(): BundleBuildInfo | null {
    return AssetBundleInfoChecker.content?.build ?? null;
  }

  /**
   * Whether a bundle has to be downloaded, because the app's package doesn't contain this version
   * of it. False for unknown bundles.
   */
  static isRemoteAssetBundle(name: string): boolean {
    const info = AssetBundleInfoChecker.assetBundleInfoForName(name);
    return info !== null && !AssetBundleInfoChecker.isPackaged(info);
  }

  /**
   * Returns the bundle's entry in the bundle lists, or null. If the app and the content server have
   * different versions, the server's entry is used.
   */
  static assetBundleInfoForName(name: string): BundleInfo | null {
    const local = AssetBundleInfoChecker.content?.local.get(name);
    const remote = AssetBundleInfoChecker.content?.remote.get(name);
    return (local?.md5 === remote?.md5 ? local : (remote ?? local)) ?? null;
  }

  /**
   * Returns the URL of the bundle's folder on the content server, or undefined if the app's package
   * contains this version.
   */
  static downloadUrl(info: BundleInfo): string | undefined {
    if (AssetBundleInfoChecker.isPackaged(info)) return undefined;
    const build = AssetBundleInfoChecker.currentBundleBuildInfo;
    if (!build?.isResourceUrlValid) throw new PromiseError('Resource base url is not valid.');
    return `${build.resourceBaseUrl}remote/${bundleFolderName(info)}`;
  }

  /**
   * Called when the game has started. If its content was a downloaded update, later starts can fall
   * back to it.
   */
  static markBuildAsGood(): void {
    AssetBundleInfoChecker.content?.update?.markAsGood();
  }

  /**
   * Called when the start has failed with `error`. Returns whether the downloaded update is to
   * blame. If so, the next start uses other content.
   */
  static rejectFaultyBuild(error: unknown): boolean {
    return AssetBundleInfoChecker.content?.update?.rejectIfFaulty(error) ?? false;
  }

  private static isPackaged({ name, md5 }: BundleInfo): boolean {
    return AssetBundleInfoChecker.content?.packaged.get(name)?.md5 === md5;
  }

  private static async chooseAndStoreContent(): Promise<void> {
    try {
      AssetBundleInfoChecker.content = await chooseContent();
    } catch (error) {
      AssetBundleInfoChecker.check = null;
      throw error;
    }
  }
}
