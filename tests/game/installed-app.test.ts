/*
 * Plays an installed Android app against a content server that is a local folder, and checks which
 * build of the content the app ends up using. Before each test, the content is packaged for a
 * temporary phone folder, and a restart of the device is replaced by a new launch of the same run.
 * The tests call `publish` to put changed bundles on the server, open the app, and compare
 * `usedBuild()` with the timestamps that `publish` returned. `fileFaults` simulates a lost
 * connection or a wrong reply.
 */
import { cpSync, mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { basename } from 'node:path';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { AssetBundleInfoChecker } from '../../src/core/assets/asset-bundle-info-checker';
import type { BundleIndex } from '../../src/engine/assets/format';
import { release } from '../../src/protocol/release';
import {
  bundleFolderName,
  md5,
  readBootFiles,
  writeBootFiles,
} from '../../tools/content/boot-files';
import { platformContentFolder } from '../../tools/content/paths';
import { readBuildSettings } from '../../tools/content/settings';
import { packageAndPublishContent } from '../../tools/platforms/package-content';
import { fileFaults } from '../support/file-faults';
import { GameRun } from './start-game';

// These tests play an installed Android app, and a content server that publishes newer builds of
// the content.

let run: GameRun;
let phone: string;
let server: string;

beforeEach(async () => {
  phone = mkdtempSync('build/phone-');
  // The random folder name gives each test its own channel. It has to be set before the settings
  // are read and the content is packaged, so that both use the same channel.
  vi.stubEnv('BUILD_CHANNEL', basename(phone));
  server = platformContentFolder(readBuildSettings('android'));
  packageAndPublishContent('android', phone);
  run = await GameRun.prepare();
  const { host } = run.screen;
  host.packageFolder = `${phone}/app`;
  vi.spyOn(host.device, 'restart').mockImplementation(() => void run.launch());
});
afterEach(async () => {
  vi.restoreAllMocks();
  vi.unstubAllEnvs();
  fileFaults.clear();
  await run.close();
  for (const folder of [phone, server]) rmSync(folder, { recursive: true });
});

/**
 * Publishes a newer build in which the bundles with these names have changed. Returns the build's
 * timestamp.
 */
function publish(names: RegExp, change: (index: BundleIndex) => object = (index) => index): number {
  const bundles = readBootFiles(server).bundles.map((bundle) => {
    if (!names.test(bundle.name)) return bundle;
    const old = `${server}/remote/${bundleFolderName(bundle)}`;
    const index = JSON.parse(readFileSync(`${old}/index.json`, 'utf8'));
    // `after` makes the text differ from the old index even if `change` alters nothing, so the
    // hash gives a new version, also when the same bundle is published twice.
    const text = JSON.stringify({ ...change(index), after: bundle.version });
    const newer = { ...bundle, version: md5(text).slice(0, 5) };
    const folder = `${server}/remote/${bundleFolderName(newer)}`;
    // The old folder stays, so that builds published earlier can still be loaded.
    cpSync(old, folder, { recursive: true });
    writeFileSync(`${folder}/index.json`, text);
    return newer;
  });
  writeBootFiles([server], readBuildSettings('android'), bundles);
  return Number(readFileSync(`${server}/bundle_build.txt`, 'utf8').split('|')[9]);
}

const usedBuild = () => AssetBundleInfoChecker.currentBundleBuildInfo?.timestamp;

test('the app starts even if all its content has changed twice, and the next time also without the server', async () => {
  publish(/./);
  const newest = publish(/./);
  await run.openAndSkipStory();
  expect(usedBuild()).toBe(newest);

  fileFaults.set('/content/', 'lost');
  await run.open();
  expect(run.find('room_view')).not.toBeNull();
  expect(usedBuild()).toBe(newest);
});

test("the app returns by itself to earlier content if it can't read the latest one", async () => {
  const good = publish(/i18n_zh/);
  await run.openAndSkipStory();
  publish(/gameassets_views_main/, (index) => ({
    ...index,
    assets: index.assets.map((asset) =>
      asset.type === 'prefab' ? { ...asset, data: { components: [['FromTheFuture', {}]] } } : asset,
    ),
  }));
  // From the second start on, the app already knows that it can't use this content.
  for (let start = 0; start < 3; start++) {
    await run.open();
    expect(run.find('login_tips_view')).toBeNull();
    expect(usedBuild()).toBe(good);
  }
  // Only the first of the three starts may cost a restart. An app that forgot the failure would
  // restart again.
  expect(run.screen.host.device.restart).toHaveBeenCalledTimes(1);
});

test('the app returns to an earlier build if its server does, and ignores content for another release', async () => {
  const file = `${server}/bundle_build.txt`;
  const first = publish(/gameassets_views/);
  const build = readFileSync(file, 'utf8');
  const second = publish(/gameassets_views/);
  await run.openAndSkipStory();
  expect(usedBuild()).toBe(second);
  // Putting back this one file is enough to withdraw the second build.
  writeFileSync(file, build);
  await run.open();
  expect(usedBuild()).toBe(first);

  publish(/gameassets_views/);
  // `publish` has just written a newer timestamp, so only the changed number at the end of the
  // file can make the app keep `first`.
  writeFileSync(file, readFileSync(file, 'utf8').replace(/\d+$/, String(release + 1)));
  await run.open();
  expect(usedBuild()).toBe(first);
});

test('if a network replies with its own page instead of the new content, the app waits for that content, and continues as soon as it can load it', async () => {
  await run.openAndSkipStory();
  const newest = publish(/gameassets_views/);
  fileFaults.set(/views_main_.*index/, 'page');
  await run.launch();
  await run.runUntil(() => run.find('again_btn'));
  fileFaults.clear();
  // Nobody taps the button to try again, so the app has to notice by itself that the content can
  // be loaded.
  await run.runUntil(() => run.game);
  expect(usedBuild()).toBe(newest);
  expect(run.screen.host.device.restart).not.toHaveBeenCalled();
});
