import { downloads, fetchPackaged, host, intact, type Parser, timers } from '../../engine';
import { binaryToString } from '../collections';
import { Logger } from '../logger';
import { PromiseError } from '../promise-error';
import { BundleBuildInfo, type BundleList, parseBundleList } from './boot-files';
import { buildTrial } from './build-trial';

interface Lists {
  /** Bundles that ship with an app of that build. */
  readonly local: BundleList;
  /** Those of the content server. */
  readonly remote: BundleList;
}

/** All the content that one build line names. */
export interface Content extends Lists {
  readonly build: BundleBuildInfo;
  /** What did ship with this app, which may be older. */
  readonly packaged: BundleList;
  /** `shipped` with the app, `good` for an earlier start, or `new`. */
  readonly state: 'shipped' | 'good' | 'new';
}

type Candidate = Pick<Content, 'build' | 'state'>;
type ReadFile = (file: string, parse: Parser<Uint8Array>) => Promise<Uint8Array>;

const BUILD_FILE = 'bundle_build.txt';
/** On the device, lists lie beside the bundles, in a folder that no bundle can have. */
const LIST_FOLDER = 'lists/';

/** In seconds. Without a reply the player starts with what is here. */
const BUILD_TIMEOUT = 5;
const LIST_TIMEOUT = 10;

/** Platforms that get new content only with a new app, as the web does with each visit. */
const updatedWhole: ReadonlySet<string> = new Set([
  'web',
  'wechatgame',
  'bytedance-mini-game',
  'oppo-mini-game',
  'vivo-mini-game',
  'huawei-quick-game',
  'xiaomi-quick-game',
]);

/**
 * The newest whole content among what ships with the app, what this device used last and what the
 * content server offers. A newer one of which a part is missing, or with which the last start failed,
 * is passed by: the older one can be played.
 */
export async function findContent(): Promise<Content> {
  const shipped = await fetchPackaged(BUILD_FILE, parseBuild);
  const own = await loadLists(shipped, fetchPackaged);
  const isFixed = !shipped.hotupdate || updatedWhole.has(shipped.platform);
  for (const { build, state } of isFixed ? [] : await newerThan(shipped)) {
    try {
      const loading = loadLists(build, readerOf(build, shipped));
      const lists = await Promise.race([loading, timeout()]);
      Logger.info(`use ${state} build info: ${build}`);
      return { build, state, packaged: own.local, ...lists };
    } catch (error) {
      Logger.warn(`The ${state} content is not whole:`, error);
    }
  }
  Logger.info(`use shipped build info: ${shipped}`);
  return { build: shipped, state: 'shipped', packaged: own.local, ...own };
}

/** Newest first. None is older than the app, whose code needs its own content at least. */
async function newerThan(shipped: BundleBuildInfo): Promise<Candidate[]> {
  const good = buildTrial.lastGood;
  const offered = await askServer(good.higherThan(shipped) ? good : shipped);
  const candidates: Candidate[] = [
    { build: good, state: 'good' },
    { build: offered, state: 'new' },
  ];
  return candidates
    .filter(({ build }) => build.isValid && build.higherThan(shipped))
    .filter(({ build }) => !buildTrial.hasFailed(build))
    .sort((a, b) => b.build.timestamp - a.build.timestamp);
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

function parseBuild(bytes: Uint8Array): BundleBuildInfo {
  const build = new BundleBuildInfo(binaryToString(bytes));
  if (!build.isValid) throw new Error(`this names no build: ${build}`);
  return build;
}

/** The md5 in its name vouches for a list, wherever it comes from. */
async function loadLists(build: BundleBuildInfo, read: ReadFile): Promise<Lists> {
  const load = async (name: string, md5: string): Promise<BundleList> =>
    parseBundleList(binaryToString(await read(`${name}_${md5}.txt`, intact({ md5 }))));
  const [local, remote] = await Promise.all([
    load('bundle_infos', build.localBundleInfoMd5),
    load('remote_bundle_infos', build.remoteBundleInfoMd5),
  ]);
  return { local, remote };
}

/** A list that didn't change since the app was shipped is in the package. */
function readerOf(build: BundleBuildInfo, shipped: BundleBuildInfo): ReadFile {
  const unchanged = [shipped.localBundleInfoMd5, shipped.remoteBundleInfoMd5];
  return async (file, parse) => {
    if (unchanged.some((md5) => file.endsWith(`_${md5}.txt`))) return fetchPackaged(file, parse);
    if (!build.isResourceUrlValid) throw new PromiseError('resource url is invalid.');
    return downloads.get(LIST_FOLDER + file, build.resourceBaseUrl + file, parse);
  };
}

async function timeout(): Promise<never> {
  await timers.sleep(LIST_TIMEOUT);
  throw new PromiseError(`its lists did not come within ${LIST_TIMEOUT} seconds`);
}

/** Those of other builds go, once the game has started with this one. */
export async function dropOtherLists(build: BundleBuildInfo): Promise<void> {
  const keep = [build.localBundleInfoMd5, build.remoteBundleInfoMd5];
  for (const path of await downloads.list()) {
    const isList = path.startsWith(LIST_FOLDER);
    if (isList && !keep.some((md5) => path.endsWith(`_${md5}.txt`))) await downloads.remove(path);
  }
}
