import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { features as serverFeatures } from '../../server/features';
import { AssetBundleInfoChecker } from '../../src/core/assets/asset-bundle-info-checker';
import type { BundleBuildInfo } from '../../src/core/assets/boot-files';
import { AudioPath } from '../../src/core/audio-path';
import { PrefUtils } from '../../src/core/pref-utils';
import { AudioSource, bundles, clock, Label, RemoteSprite } from '../../src/engine';
import { PrivacyAgreedKey } from '../../src/platform/consent';
import { PlatformManager } from '../../src/platform/platform-manager';
import { PlayerManager } from '../../src/player/player-manager';
import { pbMsg } from '../../src/protocol/messages';
import { DefaultBaseURL } from '../../src/protocol/network-defines';
import { fileFaults } from '../support/file-faults';
import { GameRun } from './start-game';

let run: GameRun;

beforeEach(async () => {
  run = await GameRun.prepare();
});
afterEach(() => run.close());

test('a new player agrees to the terms, sees the story once, and stays the same player', async () => {
  await run.launch();
  await run.runUntil(() => run.find('privacy_view/panel/agree_btn'));
  expect(run.game).toBeNull();
  run.screen.wait(0.5);
  run.finger.tap('agree_btn');
  await run.runUntil(() => run.game);

  // Loses all saves, so that the server doesn't learn that the player has seen the story.
  run.server.faults.planFault({
    id: pbMsg.EnMid.MID_NC_USER_SAVE_DATA,
    lost: 'request',
    times: 99,
  });
  // Each later page has a sound of its own. The sounds load while the player reads the first page.
  const read = clock.time + 1;
  await run.runUntil(() => clock.time > read);
  const { DOOR_OPEN, NEIGHBOURS_GREET, NEIGHBOURS_CHEER } = AudioPath;
  const sounds = [undefined, DOOR_OPEN, NEIGHBOURS_GREET, NEIGHBOURS_CHEER];
  const source = run.find('story_view/sound')?.component(AudioSource);
  for (const [page, sound] of sounds.entries()) {
    expect(run.find(`page_${page}`)).not.toBeNull();
    run.screen.wait(0.5);
    expect([source?.clip?.name, source?.isPlaying]).toEqual([sound, sound !== undefined]);
    run.finger.tap({ x: 375, y: 800 });
  }
  expect(source?.isPlaying).toBe(false);
  await run.runUntil(() => run.find('room_view') && !run.find('story_view'));
  expect(bundles.get('remote_story_audio')?.dirty).not.toBe(true);
  const { userId } = PlayerManager.instance.userData;
  run.server.faults.cancelPlanned();

  await run.open();
  expect(run.find('room_view')).not.toBeNull();
  expect(run.find('story_view')).toBeNull();
  expect(PlayerManager.instance.userData.userId).toBe(userId);
  expect(run.logged).toEqual([]);
});

test("the game says that the server can't be reached, and a player can start it when the server is back", async () => {
  await run.stopServer();
  await run.launch();
  await run.runUntil(() => run.find('agree_btn'));
  run.screen.wait(0.5);
  run.finger.tap('agree_btn');
  await run.runUntil(() => run.find('login_tips_view/panel/again_btn'));
  run.screen.wait(0.5);
  expect(run.game).toBeNull();
  await run.startServer();
  run.finger.tap('again_btn');
  await run.runUntil(() => run.game);
  expect(run.find('story_view')).not.toBeNull();
});

test('on a slow connection, the loading screen says so, and the game still starts', async () => {
  fileFaults.set(DefaultBaseURL, { after: 14 });
  onTestFinished(() => fileFaults.clear());
  await run.launch();
  await run.runUntil(() => run.find('agree_btn'));
  run.screen.wait(0.5);
  run.finger.tap('agree_btn');
  await run.runUntil(() => run.find('hint')?.component(Label).string.startsWith('网络有点慢'));
  await run.runUntil(() => run.game);
  expect(run.find('login_tips_view')).toBeNull();
});

test("the loading screen doesn't wait for a picture that the server has announced for it", async () => {
  const build = AssetBundleInfoChecker.currentBundleBuildInfo;
  const announced = {
    ...build,
    sceneBgPath: 'http://pictures.test/winter.webp',
  } as BundleBuildInfo;
  vi.spyOn(AssetBundleInfoChecker, 'currentBundleBuildInfo', 'get').mockReturnValue(announced);
  onTestFinished(() => void vi.restoreAllMocks());
  fileFaults.set('winter.webp', 'silent');
  onTestFinished(() => fileFaults.clear());
  await run.launch();
  const began = clock.time;
  await run.runUntil(() => run.find('main_scene'));
  expect(clock.time - began).toBeLessThan(3);
  expect(run.find('sceneBg')?.component(RemoteSprite).urlPath).toBe(announced.sceneBgPath);
});

test('a server that is closed for maintenance is announced as such, and with no other message', async () => {
  const { CODE_SERVER_CLOSED } = pbMsg.EnCode;
  run.server.faults.planFault({ code: CODE_SERVER_CLOSED });
  await run.launch();
  await run.runUntil(() => run.find('agree_btn'));
  run.screen.wait(0.5);
  run.finger.tap('agree_btn');
  await run.runUntil(() => run.find('common_view/panel/green_btn'));
  run.screen.wait(0.5);
  expect(run.find('login_tips_view')).toBeNull();
  run.finger.tap('green_btn');
  await run.runUntil(() => run.game);
});

test.each([
  ['news', 'NOTICE_LOADING_GAME', 'in the game'],
  ['the notice that the game is closed', 'NOTICE_LOADING_NOT_GAME', 'asked to try again'],
] as const)(
  "if the window for %s can't be loaded, it appears at the next start",
  async (_, type, end) => {
    const noticeType = pbMsg.EnNoticeType[type];
    const notice = pbMsg.Notice.create({ id: 'new', title: 'News', content: 'Words', noticeType });
    const addToLoginReply = () => [pbMsg.NsNewNotice.create({ notices: [notice] })];
    await run.stopServer();
    await run.startServer({ features: [{ addToLoginReply }, ...serverFeatures] });
    const restart = vi.spyOn(PlatformManager.instance.platform, 'restartGame');
    restart.mockImplementation(() => {});
    PrefUtils.setBool(PrivacyAgreedKey, true);

    fileFaults.set('views_loginnotice', 'silent');
    onTestFinished(() => fileFaults.clear());
    await run.launch();
    const began = clock.time;
    const isAsked = () => run.find('login_tips_view/panel/again_btn') !== null;
    await run.runUntil(() => run.game || isAsked());
    expect(isAsked() ? 'asked to try again' : 'in the game').toBe(end);
    expect(clock.time - began).toBeLessThan(15);
    expect(restart).not.toHaveBeenCalled();

    fileFaults.clear();
    await run.launch();
    await run.runUntil(() => run.find('login_notice_view/panel/ok_btn'));
    restart.mockRestore();
  },
);
