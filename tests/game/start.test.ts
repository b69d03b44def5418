import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { PlatformManager } from '../../src/platform/platform-manager';
import { PlayerManager } from '../../src/player/player-manager';
import { GameRun } from './start-game';

let run: GameRun;

beforeEach(async () => {
  run = await GameRun.prepare();
});
afterEach(() => run.close());

test('a new player agrees to the terms, hears the story once and is the same one ever after', async () => {
  run.begin();
  await run.until(() => run.find('privacy_view/panel/agree_btn'));
  expect(run.game).toBeNull();
  run.screen.wait(0.5);
  run.finger.tap('agree_btn');
  await run.until(() => run.game);

  for (let page = 0; page < 4; page++) {
    expect(run.find(`page_${page}`)).not.toBeNull();
    run.screen.wait(0.5);
    run.finger.tap({ x: 375, y: 800 });
  }
  await run.until(() => run.find('room_view') && !run.find('story_view'));
  const { userId } = PlayerManager.instance.userData;

  await run.open();
  expect(run.find('room_view')).not.toBeNull();
  expect(run.find('story_view')).toBeNull();
  expect(PlayerManager.instance.userData.userId).toBe(userId);
  expect(run.logged).toEqual([]);
});

test('a server that is away is told, and the player comes in when it is back', async () => {
  await run.stopServer();
  run.begin();
  await run.until(() => run.find('agree_btn'));
  run.screen.wait(0.5);
  run.finger.tap('agree_btn');
  await run.until(() => run.find('login_tips_view/panel/again_btn'));
  run.screen.wait(0.5);
  expect(run.game).toBeNull();
  await run.startServer();
  run.finger.tap('again_btn');
  await run.until(() => run.game);
  expect(run.find('story_view')).not.toBeNull();
});

test('where players choose how to log in, they agree to the terms below the buttons first', async () => {
  const platform = PlatformManager.instance.platform!;
  for (const ability of ['enableLoginChoice', 'enableGuestLogin', 'enablePrivacy'] as const) {
    vi.spyOn(platform, ability).mockReturnValue(true);
  }
  const tap = (path: string) => {
    run.screen.wait(0.5);
    run.finger.tap(path);
  };
  run.begin();
  await run.until(() => run.find('agree_btn'));
  tap('agree_btn');
  await run.until(() => run.find('guestButton'));
  expect([run.find('appleButton'), run.find('quickButton'), run.find('progress')]).toEqual([
    null,
    null,
    null,
  ]);
  tap('toggleButton');
  tap('guestButton');
  await run.until(() => run.find('login_tips_view'));
  tap('close_btn');
  tap('toggleButton');
  tap('guestButton');
  await run.until(() => run.game);
  vi.restoreAllMocks();
});
