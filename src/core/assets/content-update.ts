// Only installed apps load this.
import {
  clock,
  downloads,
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
/** On the device, lists lie beside the bundles, in a folder that no bundle can have. */
const LIST_FOLDER = 'lists/';

/** In seconds. Without a reply the player starts with what is here. */
const BUILD_TIMEOUT = 5;
const LIST_TIMEOUT = 10;

/** Milliseconds until a build that failed gets another try: it may have been the line. */
const FAILED_BUILD_PAUSE = 24 * 3_600_000;

/**
 * A newer build than the app was shipped with. It may have faults, so it counts only once the game has
 * started with it, and until then the next start does without it.
 */
export class ContentUpdate {
  constructor(
    private readonly build: BundleBuildInfo,
    /** The game has started with it before. */
    private readonly isGood: boolean,
  ) {
    if (!isGood) this.markAsFailed();
  }

  /** The last that was good. */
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

  /** The game has started: this is the build to go back to. */
  markAsGood(): void {
    PrefUtils.setString(GOOD_KEY, String(this.build));
    // Else the trial was that of another, which failed.
    if (!this.isGood) PrefUtils.clearData(TRIAL_KEY);
    this.deleteOtherLists().catch((error) => faults.report(error, 'old bundle lists'));
  }

  /** The start failed by this error. Returns whether the build is to blame: the next start goes without it. */
  rejectIfFaulty(error: unknown): boolean {
    // One that has started the game before can only have lost a file.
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
    for (const path of await downloads.list()) {
      const isList = path.startsWith(LIST_FOLDER);
      if (isList && !keep.some((md5) => path.endsWith(`_${md5}.txt`))) await downloads.remove(path);
    }
  }
}

interface Found extends BundleLists {
  readonly build: BundleBuildInfo;
  readonly update: ContentUpdate;
}

/**
 * What the content server offers now, also when it is older than what this device used last: that was
 * withdrawn. If the server can't be reached, or serves another release, what was used last. Null when the
 * app's own content is newer than these. One of which a part is missing, or with which the last start
 * failed, is passed by.
 */
export async function findUpdate(shipped: BundleBuildInfo): Promise<Found | null> {
  const isUpdate = (build: BundleBuildInfo) =>
    build.hasSameRelease(shipped) && build.isNewerThan(shipped);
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
      Logger.warn('Newer content is not whole:', error);
    }
  }
  return null;
}

/** An invalid one, which never wins, when the server has none or is out of reach. */
async function fetchOfferedBuild(base: BundleBuildInfo): Promise<BundleBuildInfo> {
  if (!base.isResourceUrlValid) return new BundleBuildInfo();
  const url = `${base.resourceBaseUrl}bundle_build.txt`;
  const reply = await host()
    .network.request({ url, bypassCaches: true, timeout: BUILD_TIMEOUT })
    .catch(() => null);
  return new BundleBuildInfo(reply?.status === 200 ? binaryToString(reply.bytes) : '');
}

/** A list that hasn't changed since the app was shipped is in the package. */
function listReader(build: BundleBuildInfo, shipped: BundleBuildInfo) {
  const unchanged = [shipped.localBundleInfoMd5, shipped.remoteBundleInfoMd5];
  return async (file: string, parse: Parser<Uint8Array>): Promise<Uint8Array> => {
    if (unchanged.some((md5) => file.endsWith(`_${md5}.txt`))) return fetchPackaged(file, parse);
    if (!build.isResourceUrlValid) throw new PromiseError('resource url is invalid.');
    return downloads.get(LIST_FOLDER + file, build.resourceBaseUrl + file, parse);
  };
}

async function timeout(): Promise<never> {
  await timers.sleep(LIST_TIMEOUT);
  throw new PromiseError(`its lists did not come within ${LIST_TIMEOUT} seconds`);
}
