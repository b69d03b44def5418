// Only installed apps load this file, because only they can update their content without a new app.
import {
  clock,
  downloadCache,
  faults,
  fetchPackaged,
  host,
  isPermanentFailure,
  type Parser,
  replyStatus,
  timers,
} from '../../engine';
import { binaryToString } from '../collections';
import { Logger } from '../logger';
import { PrefUtils } from '../pref-utils';
import { PromiseError } from '../promise-error';
import { BundleBuildInfo, type BundleLists, loadBundleLists } from './boot-files';

const GOOD_KEY = 'com.framework.assetbundle.build.info.pref';
const TRIAL_KEY = 'com.framework.assetbundle.build.trial.pref';
/**
 * Folder in which the device keeps downloaded bundle lists. It can't clash with a bundle's folder,
 * because those names contain a "_".
 */
const LIST_FOLDER = 'lists/';

/**
 * Seconds to wait for the build's description, and for its lists. After that, the game starts with
 * the content that is on the device.
 */
const BUILD_TIMEOUT = 5;
const LIST_TIMEOUT = 10;

/** Milliseconds until a failed build is tried again. The network may have caused the failure. */
const FAILED_BUILD_PAUSE = 24 * 3_600_000;

/**
 * A content build that is newer than the app's own. It may be faulty, so a new build counts as
 * failed until the game has started with it. If that start breaks off, the next one therefore uses
 * other content.
 */
export class ContentUpdate {
  constructor(
    private readonly build: BundleBuildInfo,
    /** Whether the game has started with this build before. */
    private readonly isGood: boolean,
  ) {
    if (!isGood) this.markAsFailed();
  }

  /** The last downloaded build with which the game has started. Invalid if there is none. */
  static get lastGoodBuild(): BundleBuildInfo {
    return new BundleBuildInfo(PrefUtils.getString(GOOD_KEY, ''));
  }

  static forgetLastGoodBuild(): void {
    PrefUtils.clearData(GOOD_KEY);
  }

  static hasFailedRecently({ timestamp }: BundleBuildInfo): boolean {
    const [build, began] = PrefUtils.getString(TRIAL_KEY, '').split('|').map(Number);
    return build === timestamp && Math.abs(clock.wallTime() - (began ?? 0)) < FAILED_BUILD_PAUSE;
  }

  /** Called when the game has started, so that later starts can fall back to this build. */
  markAsGood(): void {
    PrefUtils.setString(GOOD_KEY, String(this.build));
    // If this build was already known to be good, the stored failure belongs to another build, and
    // must stay.
    if (!this.isGood) PrefUtils.clearData(TRIAL_KEY);
    this.deleteOtherLists().catch((error) => faults.report(error, 'Deleting old bundle lists'));
  }

  /**
   * Called when the start has failed with `error`. Returns whether this build is to blame. If so,
   * the next start uses other content.
   */
  rejectIfFaulty(error: unknown): boolean {
    // A build that has worked before contains no mistakes. It can only fail because the server lost
    // or damaged one of its files.
    if (!isPermanentFailure(error) || (this.isGood && replyStatus(error) === null)) return false;
    if (ContentUpdate.lastGoodBuild.timestamp === this.build.timestamp)
      ContentUpdate.forgetLastGoodBuild();
    this.markAsFailed();
    return true;
  }

  private markAsFailed(): void {
    PrefUtils.setString(TRIAL_KEY, `${this.build.timestamp}|${clock.wallTime()}`);
  }

  private async deleteOtherLists(): Promise<void> {
    const keep = [this.build.localBundleInfoMd5, this.build.remoteBundleInfoMd5];
    for (const path of await downloadCache.list()) {
      const isList = path.startsWith(LIST_FOLDER);
      if (isList && !keep.some((md5) => path.endsWith(`_${md5}.txt`)))
        await downloadCache.remove(path);
    }
  }
}

interface Found extends BundleLists {
  readonly build: BundleBuildInfo;
  readonly update: ContentUpdate;
}

/**
 * Returns downloaded content that is newer than the app's own, or null to use the app's own.
 *
 * The build that the content server offers now comes first. If it is older than the one that this
 * device used last, the newer one was withdrawn. If the server can't be reached or offers another
 * release, the build that was used last is taken. Builds are skipped if a part of them is missing,
 * or if a start with them has failed within a day.
 */
export async function findUpdate(shipped: BundleBuildInfo): Promise<Found | null> {
  const isUpdate = (build: BundleBuildInfo) =>
    build.hasSameRelease(shipped) && build.higherThan(shipped);
  const { lastGoodBuild: last } = ContentUpdate;
  const offered = await fetchOfferedBuild(isUpdate(last) ? last : shipped);
  if (offered.hasSameRelease(shipped) && !isUpdate(offered)) {
    ContentUpdate.forgetLastGoodBuild();
    return null;
  }
  const isKnown = offered.timestamp === last.timestamp;
  for (const build of isKnown ? [last] : [offered, last]) {
    if (!isUpdate(build) || ContentUpdate.hasFailedRecently(build)) continue;
    const isGood = build === last;
    try {
      const loading = loadBundleLists(build, listReader(build, shipped));
      const lists = await Promise.race([loading, timeout()]);
      Logger.info(`use ${isGood ? 'cache' : 'remote'} build info: ${build}`);
      return { build, update: new ContentUpdate(build, isGood), ...lists };
    } catch (error) {
      Logger.warn('The newer content is incomplete, so the game starts without it:', error);
    }
  }
  return null;
}

/**
 * Returns the build that the server offers. If the server offers none or can't be reached, returns
 * an invalid build, which is never used.
 */
async function fetchOfferedBuild(base: BundleBuildInfo): Promise<BundleBuildInfo> {
  if (!base.isResourceUrlValid) return new BundleBuildInfo();
  const url = `${base.resourceBaseUrl}bundle_build.txt`;
  const reply = await host()
    .network.request({ url, bypassCaches: true, timeout: BUILD_TIMEOUT })
    .catch(() => null);
  return new BundleBuildInfo(reply?.status === 200 ? binaryToString(reply.bytes) : '');
}

/**
 * Returns a function that reads a bundle list of `build`. A list that hasn't changed since the app
 * was shipped is read from the app's package.
 */
function listReader(build: BundleBuildInfo, shipped: BundleBuildInfo) {
  const unchanged = [shipped.localBundleInfoMd5, shipped.remoteBundleInfoMd5];
  return async (file: string, parse: Parser<Uint8Array>): Promise<Uint8Array> => {
    if (unchanged.some((md5) => file.endsWith(`_${md5}.txt`))) return fetchPackaged(file, parse);
    if (!build.isResourceUrlValid) throw new PromiseError('resource url is invalid.');
    return downloadCache.get(LIST_FOLDER + file, build.resourceBaseUrl + file, parse);
  };
}

async function timeout(): Promise<never> {
  await timers.sleep(LIST_TIMEOUT);
  throw new PromiseError(`its bundle lists didn't arrive within ${LIST_TIMEOUT} seconds`);
}
