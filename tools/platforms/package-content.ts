import { existsSync, linkSync, mkdirSync, readdirSync, renameSync, rmSync } from 'node:fs';
import { bundleFolderName, readBootFiles, writeBootFiles } from '../content/boot-files';
import { appFolder, platformContentFolder } from '../content/paths';
import { readBuildSettings } from '../content/settings';
import type { Target } from './targets';

/** Remote bundles that ship with the phone apps, by the beginning of their names. */
const packagedOnPhones = [
  'remote_activity_entrybuttons',
  'remote_reward',
  'remote_tasknpcspine',
  'remote_story_audio',
  'remote_story_scene',
  'remote_drawing_lead',
  'remote_activity_giftpack',
  'remote_activity_jigsawgiftbox',
  'remote_audio_puzzle',
  'remote_bank_bankview',
  'remote_rooms_room1060001',
  'remote_rooms_room1060002',
  'remote_rooms_room1060003',
  'remote_views_store',
];

interface App {
  /** Name of the app's folder on the content server. */
  readonly platform: string;
  readonly packaged?: readonly string[];
}

const apps: Record<Exclude<Target, 'web'>, App> = {
  android: { platform: 'android', packaged: packagedOnPhones },
  ios: { platform: 'ios', packaged: packagedOnPhones },
  wechat: { platform: 'wechatgame' },
  qq: { platform: 'qq-mini-game' },
  bytedance: { platform: 'bytedance-mini-game' },
  huawei: { platform: 'huawei-quick-game' },
  oppo: { platform: 'oppo-mini-game' },
  vivo: { platform: 'vivo-mini-game' },
};

/**
 * Puts the content that ships with an app next to its scripts, into `app/`, and all content on the
 * server. Installed apps may be of any age. They request bundles that have changed since, and
 * bundles of their own build. So nothing is removed from the server.
 */
export function packageAndPublishContent(target: keyof typeof apps, scriptFolder: string): void {
  const { platform, packaged = [] } = apps[target];
  const settings = readBuildSettings(platform);
  const [shipped, server] = [`${scriptFolder}/app`, platformContentFolder(settings)];
  rmSync(shipped, { recursive: true, force: true });
  const built = readBootFiles(appFolder);
  const bundles = built.bundles.map((bundle) => {
    const { name, remote } = bundle;
    const source = remote ? `${platformContentFolder(built)}/remote` : appFolder;
    const isPackaged = !remote || packaged.some((start) => name.startsWith(start));
    for (const folder of isPackaged ? [shipped, `${server}/remote`] : [`${server}/remote`]) {
      linkFolder(`${source}/${bundleFolderName(bundle)}`, `${folder}/${bundleFolderName(bundle)}`);
    }
    return { ...bundle, remote: !isPackaged };
  });
  writeBootFiles([server, shipped], settings, bundles);
}

/**
 * Shows the files of a folder at a second place, without using more disk space. The second folder
 * appears only when it is complete.
 */
function linkFolder(from: string, to: string): void {
  if (existsSync(to)) return;
  const part = `${to}.new`;
  rmSync(part, { recursive: true, force: true });
  mkdirSync(part, { recursive: true });
  for (const file of readdirSync(from)) linkSync(`${from}/${file}`, `${part}/${file}`);
  renameSync(part, to);
}
