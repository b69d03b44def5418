import { fetchPackaged, type Parser, startFiles, trackImport } from '../../engine';
import { binaryToString } from '../collections';
import { Logger } from '../logger';
import { BundleBuildInfo, type BundleList, type BundleLists, loadBundleLists } from './boot-files';
import type { ContentUpdate } from './content-update';

/** All content of one build. */
export interface Content extends BundleLists {
  readonly build: BundleBuildInfo;
  /** Bundles in the app's package. They may be older than `build`. */
  readonly packaged: BundleList;
  /** Null if the game uses the build that the app was shipped with. */
  readonly update: ContentUpdate | null;
}

const BUILD_FILE = 'bundle_build.txt';

/**
 * Platforms that never download new content on their own, because it always comes with a new
 * version of the whole app. On the web, each visit loads both.
 */
const updatedWhole: ReadonlySet<string> = new Set([
  'web',
  'wechatgame',
  'bytedance-mini-game',
  'oppo-mini-game',
  'vivo-mini-game',
  'huawei-quick-game',
  'xiaomi-quick-game',
]);

const readList = (file: string, parse: Parser<Uint8Array>): Promise<Uint8Array> =>
  startFiles.getOrLoad(file, () => fetchPackaged(file, parse));

/** Chooses between the content that was shipped with the app and a downloaded update of it. */
export async function chooseContent(): Promise<Content> {
  const shipped = await fetchPackaged(BUILD_FILE, (bytes) => {
    const build = new BundleBuildInfo(binaryToString(bytes));
    if (!build.isValid) throw new Error(`it describes no valid build: ${build}`);
    return build;
  });
  const own = await loadBundleLists(shipped, readList);
  if (shipped.hotupdate && !updatedWhole.has(shipped.platform)) {
    const { findUpdate } = await trackImport(import('./content-update'));
    const newer = await findUpdate(shipped);
    if (newer) return { packaged: own.local, ...newer };
  }
  Logger.info(`use local build info: ${shipped}`);
  return { build: shipped, packaged: own.local, update: null, ...own };
}
