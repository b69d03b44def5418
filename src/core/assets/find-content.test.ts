/*
 * Starts an app repeatedly on a simulated device and checks which content build it chooses. The
 * app's package and the content server are two maps of files, `shipped` and `server`, which
 * `begin` replaces for each start; a null server means that the device is offline. `begin` stops
 * once the content is chosen, like a start that breaks off, while `start` also marks the build as
 * good. The starts of one test share a screen, so later ones find what earlier ones stored. A
 * build's time is also the version of its tables, so '6' means that build 6 was used.
 */
import { createHash } from 'node:crypto';
import { beforeEach, expect, it } from 'vitest';
import { clock, type HttpReply, type HttpRequest } from '../../engine';
import { openScreen, type Screen } from '../../engine/host/node/open-screen';
import { Logger } from '../logger';
import { AssetBundleInfoChecker } from './asset-bundle-info-checker';

type Files = Map<string, string>;

const md5 = (text: string): string => createHash('md5').update(text).digest('hex');

/**
 * Returns the files that describe one build. Most of its bundles have the build's time as their
 * version.
 */
function bootFiles(
  time: number | string,
  { platform = 'android', hotUpdate = 1, release = 2 } = {},
): Files {
  // The version of i18n_zh is the same in all builds, so an update leaves this bundle as it was
  // shipped.
  const local = `gameassets_config|${time}|[]|1|false|false\ni18n_zh|60b38|[]|1|false|false`;
  const remote = `remote_reward|${time}|["gameassets_common5"]|1|true|false`;
  const fields = [platform, 'game', 'http://content', 'local', md5(local), md5(remote), 'app', '1'];
  return new Map([
    ['bundle_build.txt', [...fields, hotUpdate, time, '', release].join('|')],
    [`bundle_infos_${md5(local)}.txt`, local],
    [`remote_bundle_infos_${md5(remote)}.txt`, remote],
  ]);
}

/** Changes the files to the format of the first release, which had no release number. */
const withoutRelease = (files: Files): Files =>
  new Map([...files].map(([name, text]) => [name, text.replace(/\|\|2$/, '|')]));

/**
 * A list that loses its first three characters keeps its name, so it no longer matches the md5 by
 * which it is requested and checked.
 */
const cut = (files: Files, part: string): Files =>
  new Map([...files].map(([name, text]) => [name, name.startsWith(part) ? text.slice(3) : text]));

let screen: Screen;
let shipped: Files;
let server: Files | null;
let asked: string[];

const replyWith = (text: string | undefined): HttpReply => ({
  status: text === undefined ? 404 : 200,
  bytes: new TextEncoder().encode(text ?? 'not found'),
});

const respond = async ({ url }: HttpRequest): Promise<HttpReply> => {
  if (!server) throw new Error('offline');
  asked.push(url);
  return replyWith(server.get(url.replace('http://content/android/local/', '')));
};

beforeEach(async () => {
  Logger.divert(() => {});
  asked = [];
  screen = await openScreen({ network: respond });
  screen.host.readPackaged = async (file) => replyWith(shipped.get(file));
});

/**
 * Starts the app until it has chosen its content. Returns the version of the tables in that
 * content.
 */
async function begin(withShipped: Files, withServer: Files | null): Promise<string | undefined> {
  // These must be set before the start, because the simulated network and package look them up at
  // each request.
  [shipped, server] = [withShipped, withServer];
  AssetBundleInfoChecker.forgetPreviousStart();
  await screen.runUntilSettled(AssetBundleInfoChecker.start());
  return AssetBundleInfoChecker.assetBundleInfoForName('gameassets_config')?.md5;
}

/** Starts the app completely, so that its content counts as working. */
async function start(...files: Parameters<typeof begin>): Promise<string | undefined> {
  const version = await begin(...files);
  AssetBundleInfoChecker.markBuildAsGood();
  // Marking a build as good deletes old bundle lists without waiting for the result, so the screen
  // runs on here to let that work finish.
  await screen.runUntilSettled(Promise.resolve());
  return version;
}

// Shipped build 5 has release 2. A build without a release number counts as release 1, so it is as
// unusable as release 3. The time 'soon' becomes NaN, and the login page lacks most fields, so
// both give invalid builds.
it.each([
  ['without a server', null, '5'],
  ['with an older build on the server', bootFiles(4), '5'],
  ['with a newer build on the server', bootFiles(6), '6'],
  ['with the next release on the server', bootFiles(6, { release: 3 }), '5'],
  ['with the release before on the server', withoutRelease(bootFiles(6)), '5'],
  ['with a build of no time on the server', bootFiles('soon'), '5'],
  ['with a login page in place of the server', new Map([['bundle_build.txt', '<html>']]), '5'],
  ['when the newer list arrives damaged', cut(bootFiles(6), 'remote_bundle'), '5'],
])('%s, uses the newest complete content', async (_, onServer, version) => {
  expect(await start(bootFiles(5), onServer)).toBe(version);
});

it("uses a bundle from the app's package if its version is right, and downloads all others", async () => {
  const addressOf = (name: string) => {
    const info = AssetBundleInfoChecker.assetBundleInfoForName(name);
    return info && AssetBundleInfoChecker.downloadUrl(info);
  };
  await start(bootFiles(5), bootFiles(5));
  expect(addressOf('gameassets_config')).toBeUndefined();
  // Builds 5 and 7 share only the version of i18n_zh, so the package can supply that bundle but
  // not the tables of build 7.
  await start(bootFiles(5), bootFiles(7));
  expect(addressOf('i18n_zh')).toBeUndefined();
  const folder = 'http://content/android/local/remote';
  expect(addressOf('gameassets_config')).toBe(`${folder}/gameassets_config_7`);
  expect(addressOf('remote_reward')).toBe(`${folder}/remote_reward_7`);
});

it("keeps downloaded content for starts without a server, until the app's own is newer", async () => {
  await start(bootFiles(5), bootFiles(6));
  expect(await start(bootFiles(5), null)).toBe('6');
  expect(await start(bootFiles(5), bootFiles(9, { release: 3 }))).toBe('6');
  // Build 7 is tried first, but its remote list fails the check. The loop then goes on to build 6,
  // the last good one.
  expect(await start(bootFiles(5), cut(bootFiles(7), 'remote_bundle'))).toBe('6');
  // The server's build 6 has the right release but is older than shipped build 8, so the stored
  // build is forgotten too.
  expect(await start(bootFiles(8), bootFiles(6))).toBe('8');
});

it("goes back to older content when the server does, and to the app's own if that is newer still", async () => {
  // Order matters, as each row starts with what the row before left. Offering 6 after 7 replaces 7
  // as the last good build, so the offline start uses 6. Offering 4 clears the last good build, so
  // the final offline start uses shipped build 5.
  for (const [offered, used] of [
    [7, '7'],
    [6, '6'],
    [null, '6'],
    [7, '7'],
    [4, '5'],
    [null, '5'],
  ] as const) {
    expect(await start(bootFiles(5), offered && bootFiles(offered)), String(offered)).toBe(used);
  }
});

it('an updated app ignores content that was downloaded for the previous release', async () => {
  const first = { release: 1 };
  expect(await start(bootFiles(5, first), withoutRelease(bootFiles(9)))).toBe('9');
  // Build 9 is newer than 8 and still stored, but it has release 1 while the app now has release
  // 2.
  expect(await start(bootFiles(8), null)).toBe('8');
  expect(await start(bootFiles(8), bootFiles(10))).toBe('10');
});

it('uses the last working content for a day after a start with newer content has failed', async () => {
  await start(bootFiles(5), bootFiles(6));
  expect(await begin(bootFiles(5), bootFiles(7))).toBe('7');
  // The start before never marked build 7 as good, so its failure record still stands and build 6
  // takes over.
  expect(await begin(bootFiles(5), bootFiles(7))).toBe('6');
  // Marking build 6 as good again must not clear the failure that is stored for build 7.
  expect(await start(bootFiles(5), null)).toBe('6');
  expect(await begin(bootFiles(5), bootFiles(8))).toBe('8');
  const now = Date.now();
  // 25 hours exceed the pause of 24, so build 8 gets another try. Without this step, build 6 would
  // be used.
  clock.wallTime = () => now + 25 * 3_600_000;
  expect(await start(bootFiles(5), bootFiles(8))).toBe('8');
  // Later tests use the same clock, which would otherwise stand still at the shifted time.
  clock.wallTime = Date.now;
});

it('blames a build for missing files and for mistakes in its content, but never for the network', async () => {
  // The status is in the cause, not in the error itself, as when a loader wraps the failed
  // request.
  const gone = new Error('a prefab', { cause: Object.assign(new Error('none'), { status: 404 }) });
  const broken = new TypeError('its component is unknown');
  const busy = Object.assign(new Error('later'), { status: 503 });
  const blames = () =>
    [gone, broken, busy].map((error) => AssetBundleInfoChecker.rejectFaultyBuild(error));
  await start(bootFiles(5), null);
  expect(blames()).toEqual([false, false, false]);
  await begin(bootFiles(5), bootFiles(6));
  // Build 6 is on trial, so the missing file and the mistake both count against it. Status 503 may
  // pass, so it doesn't.
  expect(blames()).toEqual([true, true, false]);
  await start(bootFiles(5), bootFiles(7));
  await begin(bootFiles(5), bootFiles(7));
  // Build 7 has worked before, so only the missing file, which has a reply status, can count
  // against it. That also removes it as the last good build.
  expect(blames()).toEqual([true, false, false]);
  // The server has withdrawn build 7 and offers the older one again.
  expect(await start(bootFiles(5), bootFiles(6))).toBe('6');
});

it('downloads a bundle list again if the copy on the device is damaged', async () => {
  await start(bootFiles(5), bootFiles(6));
  const [file = ''] = await screen.host.files.list('');
  // The text doesn't match the md5 in the file's name. Without a new download, build 6 would be
  // incomplete and the result would be '5'.
  await screen.host.files.write(file, new TextEncoder().encode('remote_reward|wrong'));
  expect(await start(bootFiles(5), bootFiles(6))).toBe('6');
});

it("fails if a bundle list in the app's package is damaged", async () => {
  // The shipped lists are loaded before any update is looked for, and nothing can replace them, so
  // the whole start fails.
  await expect(start(cut(bootFiles(5), 'bundle_infos'), null)).rejects.toThrow('damaged');
});

it.each([
  ['its platform brings new content with a new app', { platform: 'wechatgame' }],
  ['it was built to stay as it is', { hotUpdate: 0 }],
])("doesn't ask the server for content if %s", async (_, options) => {
  expect(await start(bootFiles(5, options), bootFiles(6, options))).toBe('5');
  // The version alone proves too little: for 'wechatgame', the simulated server would answer 404
  // and the result would still be '5'.
  expect(asked).toEqual([]);
});
