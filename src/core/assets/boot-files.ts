import { integrityCheck, type Parser } from '../../engine';
import { binaryToString } from '../collections';

/** One line that says what was built, and where its content lies. */
export class BundleBuildInfo {
  /** The platform's folder on the content server. */
  readonly platform: string;
  /** Where the game sends its requests. */
  readonly baseUrl: string;
  /** The content server; empty when there is none. */
  readonly resBaseUrl: string;
  readonly channel: string;
  readonly localBundleInfoMd5: string;
  readonly remoteBundleInfoMd5: string;
  readonly package: string;
  readonly version: string;
  readonly hotupdate: boolean;
  /** Milliseconds since 1970. */
  readonly timestamp: number;
  /** Picture behind the loading screen; may be empty. */
  readonly sceneBgPath: string;
  /** The release whose code reads this content. */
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
    // The first one didn't name itself yet.
    this.release = Number(next()) || 1;
  }

  get isValid(): boolean {
    const { platform, baseUrl, localBundleInfoMd5, remoteBundleInfoMd5, version } = this;
    const needed = [platform, baseUrl, localBundleInfoMd5, remoteBundleInfoMd5, version];
    return [...needed, this.package].every(Boolean) && !Number.isNaN(this.timestamp);
  }

  get isResourceUrlValid(): boolean {
    return this.resBaseUrl !== '';
  }

  /** Where this build's content begins, with "/" at its end; empty without a content server. */
  get resourceBaseUrl(): string {
    if (!this.isResourceUrlValid) return '';
    return [this.resBaseUrl, this.platform, this.channel].filter(Boolean).join('/').concat('/');
  }

  isNewerThan(other: BundleBuildInfo): boolean {
    return !other.isValid || (this.isValid && this.timestamp > other.timestamp);
  }

  /** Whether the same code reads both. Prefabs and rows of another release may name what this one lacks. */
  hasSameRelease(other: BundleBuildInfo): boolean {
    return this.isValid && this.release === other.release;
  }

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

/** What a bundle list says of one bundle. */
export interface BundleInfo {
  readonly name: string;
  /** Its version, the beginning of the md5 of its index. */
  readonly md5: string;
  /** Bundles that must be loaded before it. */
  readonly deps: readonly string[];
  readonly isRemote: boolean;
}

export type BundleList = ReadonlyMap<string, BundleInfo>;

/** A line is "name|md5|deps|priority|isRemote|isZip"; priority and packing concern the build only. */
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
  /** Bundles that ship with an app of that build. */
  readonly local: BundleList;
  /** Those of the content server. */
  readonly remote: BundleList;
}

/** The md5 in its name vouches for a list, wherever it comes from. */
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

/** The folder of a bundle's files, on the content server as on the device. */
export const bundleFolderName = ({ name, md5 }: BundleInfo): string => `${name}_${md5}`;
