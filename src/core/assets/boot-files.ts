import { integrityCheck, type Parser } from '../../engine';
import { binaryToString } from '../collections';

/**
 * Describes one build of the content: what was built, and where its files are. It is stored as one
 * line of text.
 */
export class BundleBuildInfo {
  /** Name of the platform's folder on the content server. */
  readonly platform: string;
  /** Address to which the game sends its requests. */
  readonly baseUrl: string;
  /** Address of the content server. Empty if there is none. */
  readonly resBaseUrl: string;
  readonly channel: string;
  readonly localBundleInfoMd5: string;
  readonly remoteBundleInfoMd5: string;
  readonly package: string;
  readonly version: string;
  readonly hotupdate: boolean;
  /** Time of the build, in milliseconds since 1970. */
  readonly timestamp: number;
  /** Path of the picture behind the loading screen. May be empty. */
  readonly sceneBgPath: string;
  /** Number of the release whose code can read this content. */
  readonly release: number;

  constructor(line = '') {
    const fields = line.trim().split('|');
    const next = (): string => fields.shift() ?? '';
    this.platform = next();
    this.baseUrl = next();
    this.resBaseUrl = next();
    this.channel = next();
    this.localBundleInfoMd5 = next();
    this.remoteBundleInfoMd5 = next();
    this.package = next();
    this.version = next();
    this.hotupdate = Number(next()) > 0;
    this.timestamp = Number(next());
    this.sceneBgPath = next();
    // Builds of the first release don't contain this number.
    this.release = Number(next()) || 1;
  }

  /** Whether all fields that the game needs are there. */
  get isValid(): boolean {
    const { platform, baseUrl, localBundleInfoMd5, remoteBundleInfoMd5, version } = this;
    const needed = [platform, baseUrl, localBundleInfoMd5, remoteBundleInfoMd5, version];
    return [...needed, this.package].every(Boolean) && !Number.isNaN(this.timestamp);
  }

  /** Whether there is a content server. */
  get isResourceUrlValid(): boolean {
    return this.resBaseUrl !== '';
  }

  /**
   * Address of this build's folder on the content server, ending in "/". Empty if there is no
   * content server.
   */
  get resourceBaseUrl(): string {
    if (!this.isResourceUrlValid) return '';
    return [this.resBaseUrl, this.platform, this.channel].filter(Boolean).join('/').concat('/');
  }

  /** Whether this build is the newer one. Any build counts as newer than an invalid one. */
  higherThan(other: BundleBuildInfo): boolean {
    return !other.isValid || (this.isValid && this.timestamp > other.timestamp);
  }

  /**
   * Whether the same release of the code can read both builds. Prefabs and table rows from another
   * release may refer to things that this release lacks.
   */
  hasSameRelease(other: BundleBuildInfo): boolean {
    return this.isValid && this.release === other.release;
  }

  /** Returns the line of text from which the constructor can read this build again. */
  toString(): string {
    return [
      this.platform,
      this.baseUrl,
      this.resBaseUrl,
      this.channel,
      this.localBundleInfoMd5,
      this.remoteBundleInfoMd5,
      this.package,
      this.version,
      this.hotupdate ? 1 : 0,
      this.timestamp,
      this.sceneBgPath,
      this.release,
    ].join('|');
  }
}

/** One bundle, as described in a bundle list. */
export interface BundleInfo {
  readonly name: string;
  /** Version of the bundle: the first characters of its index's md5. */
  readonly md5: string;
  /** Names of the bundles that must be loaded before this one. */
  readonly deps: readonly string[];
  readonly isRemote: boolean;
}

export type BundleList = ReadonlyMap<string, BundleInfo>;

/**
 * Each line has the form "name|md5|deps|priority|isRemote|isZip". Only the content build uses
 * `priority` and `isZip`.
 */
function parseBundleList(text: string): BundleList {
  const lines = text.trim().split('\n');
  return new Map(
    lines.filter(Boolean).map((line) => {
      const [name = '', md5 = '', deps, , isRemote] = line.trim().split('|');
      const info = {
        name,
        md5,
        deps: deps ? (JSON.parse(deps) as string[]) : [],
        isRemote: isRemote?.toLowerCase() === 'true',
      };
      return [name, info];
    }),
  );
}

export interface BundleLists {
  /** Bundles that are shipped with an app of this build. */
  readonly local: BundleList;
  /** Bundles on the content server. */
  readonly remote: BundleList;
}

/**
 * Loads both bundle lists of a build. The build contains their md5, so a list can be trusted
 * wherever it comes from.
 */
export async function loadBundleLists(
  build: BundleBuildInfo,
  read: (file: string, parse: Parser<Uint8Array>) => Promise<Uint8Array>,
): Promise<BundleLists> {
  const load = async (name: string, md5: string): Promise<BundleList> =>
    parseBundleList(binaryToString(await read(`${name}_${md5}.txt`, integrityCheck({ md5 }))));
  const [local, remote] = await Promise.all([
    load('bundle_infos', build.localBundleInfoMd5),
    load('remote_bundle_infos', build.remoteBundleInfoMd5),
  ]);
  return { local, remote };
}

/**
 * Returns the name of the bundle's folder, which is the same on the content server and on the
 * device.
 */
export const bundleFolderName = ({ name, md5 }: BundleInfo): string => `${name}_${md5}`;
