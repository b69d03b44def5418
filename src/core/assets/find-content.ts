import { fetchPackaged, type Parser, startFiles, trackImport } from '../../engine';
import { binaryToString } from '../collections';
import { Logger } from '../logger';
import { BundleBuildInfo, type BundleList, type BundleLists, loadBundleLists } from './boot-files';
import type { ContentUpdate } from './content-update';

/** All the content that one build line names. */
export interface Content extends BundleLists {
  readonly build: BundleBuildInfo;
  /** What did ship with this app, which may be older. */
  readonly packaged: BundleList;
  /** Null for the build that the app was shipped with. */
  readonly update: ContentUpdate | null;
}

const BUILD_FILE = 'bundle_build.txt';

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

const readList = (file: string, parse: Parser<Uint8Array>): Promise<Uint8Array> =>
  startFiles.get(file, () => fetchPackaged(file, parse));

/** The newest whole content among what ships with the app and what updates it. */
export async function findContent(): Promise<Content> {
  const shipped = await fetchPackaged(BUILD_FILE, (bytes) => {
    const build = new BundleBuildInfo(binaryToString(bytes));
    if (!build.isValid) throw new Error(`this names no build: ${build}`);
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
