import { Logger } from '../logger';
import { PromiseError } from '../promise-error';
import { type BundleBuildInfo, type BundleInfo, bundleFolderName } from './boot-files';
import { type Content, findContent } from './find-content';

/** Chooses the content of this run, and knows the version and place of every bundle. */
export class AssetBundleInfoChecker {
  private static content: Content | null = null;
  private static check: Promise<void> | null = null;

  /** Forgets the last start, for the next one in the same process. */
  static reset(): void {
    AssetBundleInfoChecker.check = null;
  }

  /** Checks once a run; only a check that failed can be made again. */
  static start(): Promise<void> {
    if (AssetBundleInfoChecker.check) Logger.info('Asset bundle info has been checked.');
    AssetBundleInfoChecker.check ??= AssetBundleInfoChecker.chooseContent();
    return AssetBundleInfoChecker.check;
  }

  static get currentBundleBuildInfo(): BundleBuildInfo | null {
    return AssetBundleInfoChecker.content?.build ?? null;
  }

  /** Whether it is downloaded: the server offers it, or it has changed since the app was shipped. */
  static isRemoteAssetBundle(name: string): boolean {
    const info = AssetBundleInfoChecker.assetBundleInfoForName(name);
    return info !== null && !AssetBundleInfoChecker.isPackaged(info);
  }

  /** A bundle that the server offers too comes from there only if it is another version. */
  static assetBundleInfoForName(name: string): BundleInfo | null {
    const local = AssetBundleInfoChecker.content?.local.get(name);
    const remote = AssetBundleInfoChecker.content?.remote.get(name);
    return (local?.md5 === remote?.md5 ? local : (remote ?? local)) ?? null;
  }

  /** Its folder on the content server; nothing for a bundle that the package has in this version. */
  static downloadUrl(info: BundleInfo): string | undefined {
    if (AssetBundleInfoChecker.isPackaged(info)) return undefined;
    const build = AssetBundleInfoChecker.currentBundleBuildInfo;
    if (!build?.isResourceUrlValid) throw new PromiseError('Resource base url is not valid.');
    return `${build.resourceBaseUrl}remote/${bundleFolderName(info)}`;
  }

  /** The game has started. From now on this build is the one to go back to. */
  static confirmBuild(): void {
    AssetBundleInfoChecker.content?.update?.markAsGood();
  }

  /**
   * The start failed, by this error. Returns whether another build may do better: then the next start
   * goes without this one.
   */
  static rejectFaultyBuild(error: unknown): boolean {
    return AssetBundleInfoChecker.content?.update?.rejectIfFaulty(error) ?? false;
  }

  private static isPackaged({ name, md5 }: BundleInfo): boolean {
    return AssetBundleInfoChecker.content?.packaged.get(name)?.md5 === md5;
  }

  private static async chooseContent(): Promise<void> {
    try {
      AssetBundleInfoChecker.content = await findContent();
    } catch (error) {
      AssetBundleInfoChecker.check = null;
      throw error;
    }
  }
}
