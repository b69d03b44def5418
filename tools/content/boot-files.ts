import { createHash } from 'node:crypto';
import { existsSync, mkdirSync, readFileSync, renameSync, writeFileSync } from 'node:fs';
import { release } from '../../src/protocol/release';
import type { BuildSettings } from './settings';

/** A bundle as the boot files describe it. */
export interface ListedBundle {
  readonly name: string;
  readonly version: string;
  /** Names of bundles that must be loaded before this one. */
  readonly needs: readonly string[];
  readonly priority: number;
  /** Whether the game downloads the bundle. Otherwise it ships with the app. */
  readonly remote: boolean;
}

export const md5 = (text: string): string => createHash('md5').update(text).digest('hex');

export const bundleFolderName = ({ name, version }: ListedBundle): string => `${name}_${version}`;

const LIST_NAMES = ['bundle_infos', 'remote_bundle_infos'] as const;
const BUILD_FILE = 'bundle_build.txt';

/**
 * Writes the boot files into each folder: a list of the bundles in the app, a list of the remote
 * ones, and `bundle_build.txt`, which describes the build and names both lists. Returns the names
 * of the files.
 */
export function writeBootFiles(
  folders: readonly string[],
  settings: BuildSettings,
  bundles: readonly ListedBundle[],
): string[] {
  const lists = LIST_NAMES.map((name, remote) => {
    const text = bundles.filter((bundle) => bundle.remote === Boolean(remote)).map(formatBundle);
    const digest = md5(text.join('\n'));
    return { file: `${name}_${digest}.txt`, digest, text: text.join('\n') };
  });
  const [local = '', remote = ''] = lists.map(({ digest }) => digest);
  const present = folders.map((folder) => `${folder}/${BUILD_FILE}`).find(existsSync);
  const build = formatBuild(settings, local, remote, present ? readFileSync(present, 'utf8') : '');
  for (const folder of folders) {
    for (const { file, text } of lists) writeFileAtomically(`${folder}/${file}`, text);
    // This file is written last, because a reader must be able to find the lists that it refers to.
    writeFileAtomically(`${folder}/${BUILD_FILE}`, build);
  }
  return [BUILD_FILE, ...lists.map(({ file }) => file)];
}

/** Reads the platform, the channel and the bundles of the build in a folder. */
export function readBootFiles(folder: string): Pick<BuildSettings, 'platform' | 'channel'> & {
  readonly bundles: readonly ListedBundle[];
} {
  const build = readFileSync(`${folder}/${BUILD_FILE}`, 'utf8').split('|');
  const [platform = '', , , channel = '', ...digests] = build;
  const lines = LIST_NAMES.flatMap((name, index) =>
    readFileSync(`${folder}/${name}_${digests[index]}.txt`, 'utf8').split('\n').filter(Boolean),
  );
  return { platform, channel, bundles: lines.map(parseBundle) };
}

const formatBundle = ({ name, version, needs, priority, remote }: ListedBundle): string =>
  [name, version, JSON.stringify(needs), priority, remote, false].join('|');

function parseBundle(line: string): ListedBundle {
  const [name = '', version = '', needs = '[]', priority, remote] = line.split('|');
  const listed = {
    needs: JSON.parse(needs),
    priority: Number(priority),
    remote: remote === 'true',
  };
  return { name, version, ...listed };
}

/**
 * Returns the line that describes the build. Apps recognise a new build by the time in this line.
 * So if nothing else has changed, the line keeps its previous time.
 */
function formatBuild(
  settings: BuildSettings,
  local: string,
  remote: string,
  present: string,
): string {
  const line = (time: string): string =>
    [
      settings.platform,
      settings.serverUrl,
      settings.contentUrl,
      settings.channel,
      local,
      remote,
      settings.package,
      settings.version,
      settings.hotUpdate === '1' ? 1 : 0,
      time,
      settings.loadingPicture,
      release,
    ].join('|');
  return line(present.split('|')[9] ?? '') === present ? present : line(String(Date.now()));
}

/**
 * Replaces the file in a single step, so that nobody reads half of it. Doesn't touch a file that
 * already has this text.
 */
export function writeFileAtomically(file: string, text: string): void {
  if (existsSync(file) && readFileSync(file, 'utf8') === text) return;
  mkdirSync(file.slice(0, file.lastIndexOf('/')), { recursive: true });
  writeFileSync(`${file}.new`, text);
  renameSync(`${file}.new`, file);
}
