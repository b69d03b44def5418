import { existsSync, linkSync, mkdirSync, readdirSync, renameSync, rmSync } from 'node:fs';
import { bundleFolderName, readBootFiles, writeBootFiles } from '../content/boot-files';
import { appFolder, platformContentFolder } from '../content/paths';
import { readBuildSettings } from '../content/settings';
import type { Target } from './targets';

/** Remote bundles that ship with a phone's app, by the beginning of their names. */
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
  /** Its folder on the content server. */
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
 * Puts the content that ships with an app beside its scripts, into `app/`, and all content on the
 * server. An installed app may be of any age: it lacks whatever has changed since, and may ask for
 * whatever its own build had, so nothing leaves the server.
 */
export function packageContent(target: keyof typeof apps, scriptFolder: string): void {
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

/** The same files at a second place, which take no room there. It appears when all are there. */
function linkFolder(from: string, to: string): void {
  if (existsSync(to)) return;
  const part = `${to}.new`;
  rmSync(part, { recursive: true, force: true });
  mkdirSync(part, { recursive: true });
  for (const file of readdirSync(from)) linkSync(`${from}/${file}`, `${part}/${file}`);
  renameSync(part, to);
}
