import { downloads, faults, host, timers } from '../../engine';
import { md5Of } from '../../engine/assets/downloads';
import { binaryToString } from '../collections';
import { Logger } from '../logger';
import { PrefUtils } from '../pref-utils';
import { PromiseError } from '../promise-error';
import { BundleBuildInfo, type BundleList, parseBundleList } from './boot-files';

/** All the content that one build line names. */
export interface Content {
  readonly build: BundleBuildInfo;
  /** Bundles that ship with the app, and those of the content server. */
  readonly local: BundleList;
  readonly remote: BundleList;
}

const BUILD_FILE = 'bundle_build.txt';
const LAST_BUILD_KEY = 'com.framework.assetbundle.build.info.pref';
/** On the device, lists lie beside the bundles, in a folder that no bundle can have. */
const LIST_FOLDER = 'lists';

/** In seconds. Without a reply the player starts with what is here. */
const BUILD_TIMEOUT = 5;
const LIST_TIMEOUT = 10;

/** Platforms whose shells bring new content only with a new app. */
const updatedWhole: ReadonlySet<string> = new Set([
  'wechatgame',
  'bytedance-mini-game',
  'oppo-mini-game',
  'vivo-mini-game',
  'huawei-quick-game',
  'xiaomi-quick-game',
]);

/**
 * The newest whole content among what ships with the app, what this device used last and what the
 * content server offers. A newer one of which a part is missing is passed by: the older one can be
 * played.
 */
export async function findContent(): Promise<Content> {
  const shipped = new BundleBuildInfo(binaryToString(await host().readPackaged(BUILD_FILE)));
  const fixed = updatedWhole.has(shipped.platform);
  const builds = fixed ? { local: shipped } : await newestFirst(shipped);

  let failure: unknown;
  for (const [source, build] of Object.entries(builds)) {
    try {
      const files = [
        `bundle_infos_${build.localBundleInfoMd5}.txt`,
        `remote_bundle_infos_${build.remoteBundleInfoMd5}.txt`,
      ] as const;
      const [local, remote] = await Promise.all([
        loadList(files[0], build, build.localBundleInfoMd5 === shipped.localBundleInfoMd5),
        loadList(files[1], build, build.remoteBundleInfoMd5 === shipped.remoteBundleInfoMd5),
      ]);
      Logger.info(`use ${source} build info: ${build}`);
      if (!fixed) remember(build, files);
      return { build, local, remote };
    } catch (error) {
      Logger.warn(`The ${source} content is not whole:`, error);
      failure ??= error;
    }
  }
  throw PromiseError.from(failure);
}

/** Builds by where they come from. None is older than the app, which no longer has its bundles. */
async function newestFirst(shipped: BundleBuildInfo): Promise<Record<string, BundleBuildInfo>> {
  const cache = new BundleBuildInfo(PrefUtils.getString(LAST_BUILD_KEY, ''));
  const isCacheNewer = cache.higherThan(shipped);
  const remote = await askServer(isCacheNewer ? cache : shipped);
  return {
    ...(remote.higherThan(cache) && remote.higherThan(shipped) && { remote }),
    ...(isCacheNewer && { cache }),
    local: shipped,
  };
}

/** An invalid one, which never wins, when the server has none or is out of reach. */
async function askServer(base: BundleBuildInfo): Promise<BundleBuildInfo> {
  if (!base.isResourceUrlValid) return new BundleBuildInfo();
  const url = base.resourceBaseUrl + BUILD_FILE;
  const reply = await host()
    .network.request({ url, fresh: true, timeout: BUILD_TIMEOUT })
    .catch(() => null);
  return new BundleBuildInfo(reply?.status === 200 ? binaryToString(reply.bytes) : '');
}

/** The md5 in its name vouches for a list, wherever it comes from. */
async function loadList(
  file: string,
  build: BundleBuildInfo,
  isShipped: boolean,
): Promise<BundleList> {
  const isIntact = (bytes: Uint8Array): boolean => file.endsWith(`_${md5Of(bytes)}.txt`);
  if (isShipped) {
    const bytes = await host()
      .readPackaged(file)
      .catch(() => null);
    if (bytes && isIntact(bytes)) return parseBundleList(binaryToString(bytes));
  }
  if (!build.isResourceUrlValid) throw new PromiseError('resource url is invalid.');
  const url = build.resourceBaseUrl + file;
  const bytes = await Promise.race([
    downloads.get(`${LIST_FOLDER}/${file}`, url, isIntact),
    timers.sleep(LIST_TIMEOUT).then(() => {
      throw new PromiseError(`${url}: nothing came for ${LIST_TIMEOUT} seconds`);
    }),
  ]);
  return parseBundleList(binaryToString(bytes));
}

/** For the next start. The lists of other builds go. */
function remember(build: BundleBuildInfo, files: readonly string[]): void {
  if (build.isValid) PrefUtils.setString(LAST_BUILD_KEY, String(build));
  const keep = files.map((file) => `${LIST_FOLDER}/${file}`);
  const dropOthers = async (): Promise<void> => {
    for (const path of await downloads.list()) {
      if (path.startsWith(`${LIST_FOLDER}/`) && !keep.includes(path)) await downloads.remove(path);
    }
  };
  dropOthers().catch((error) => faults.report(error, 'old bundle lists'));
}
