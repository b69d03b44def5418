import { createHash } from 'node:crypto';
import { existsSync, mkdirSync, readFileSync, renameSync, writeFileSync } from 'node:fs';
import { release } from '../../src/protocol/release';
import type { BuildSettings } from './settings';

/** What the lists say of a bundle. */
export interface ListedBundle {
  readonly name: string;
  readonly version: string;
  /** Names of bundles that must be loaded before this one. */
  readonly needs: readonly string[];
  readonly priority: number;
  /** It doesn't ship with the app. */
  readonly remote: boolean;
}

export const md5 = (text: string): string => createHash('md5').update(text).digest('hex');

export const bundleFolderName = ({ name, version }: ListedBundle): string => `${name}_${version}`;

const LIST_NAMES = ['bundle_infos', 'remote_bundle_infos'] as const;
const BUILD_FILE = 'bundle_build.txt';

/** Writes the lists of bundles and the line that names them; returns the names of these files. */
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
    // Last: it names all that must be there before.
    writeFileAtomically(`${folder}/${BUILD_FILE}`, build);
  }
  return [BUILD_FILE, ...lists.map(({ file }) => file)];
}

/** What the build in that folder names. */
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

/** Its time, by which an app tells builds apart, changes only with the rest. */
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

/** A reader never sees half a file. */
export function writeFileAtomically(file: string, text: string): void {
  if (existsSync(file) && readFileSync(file, 'utf8') === text) return;
  mkdirSync(file.slice(0, file.lastIndexOf('/')), { recursive: true });
  writeFileSync(`${file}.new`, text);
  renameSync(`${file}.new`, file);
}
