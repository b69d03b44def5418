import { mkdtemp, readdir, readFile, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { beforeAll, describe, expect, onTestFinished, test } from 'vitest';
import { Calendar } from '../../server/calendar';
import { startServer } from '../../server/start-server';
import { createStandInPage, installLatestBuild } from '../../tools/platforms/stand-in-page';
import { pageFolder, type Target, targets } from '../../tools/platforms/targets';
import { buildTarget } from '../../tools/run/release';
import { loginButtons } from '../support/login-buttons';
import { test as browserTest, startPhone } from './set-up';

/** For each platform, a name that occurs only in its own code. */
const marks: Record<Target, string> = {
  web: 'PayWebSDKAgent',
  android: 'QUICK_REALNAME_RESULT',
  ios: 'APPLE_LOGIN_RESULT',
  wechat: 'createGameClubButton',
  qq: 'PayQQSDKAgent',
  bytedance: 'getGameRecorderManager',
  huawei: 'gameLoginWithReal',
  oppo: 'PayOppoSDKAgent',
  vivo: 'PayVivoSDKAgent',
};

describe.each(targets)('the build for %s', (target) => {
  beforeAll(async () => {
    if (target === 'web') return;
    expect(await buildTarget(target, { isForStandIn: true })).toBe(true);
    installLatestBuild(target);
  });

  test('contains the code of its own platform and of no other', async () => {
    const folder = join(pageFolder(target, true), 'assets');
    const scripts = (await readdir(folder)).filter((name) => name.endsWith('.js'));
    // Without an encoding, readFile returns buffers. join() turns each into text, so one search
    // covers all scripts.
    const code = (await Promise.all(scripts.map((name) => readFile(join(folder, name))))).join();
    // Comparing the whole list catches both mistakes: a missing mark of its own gives an empty
    // list, and foreign code adds a second name. For qq, the result must be exactly ['qq'].
    expect(targets.filter((one) => code.includes(marks[one]))).toEqual([target]);
    expect(code).not.toContain('stand-in:');
  });

  // The web build needs no further test here, because all other tests in this folder play it.
  if (target === 'web') return;
  browserTest("logs in inside its host's stand-in, and a new player makes an item", async () => {
    const dataDir = await mkdtemp(join(tmpdir(), 'players-'));
    onTestFinished(() => rm(dataDir, { recursive: true }));
    const server = await startServer({
      port: 0,
      dataDir,
      standIns: true,
      calendar: Calendar.empty,
      servePage: () => createStandInPage(target),
    });
    // Vitest runs these hooks in reverse order: the browser closes first, then the server, and the
    // data folder is deleted last, when nothing uses it any more.
    onTestFinished(() => server.close());
    const game = await startPhone({ isNew: true });
    await game.page.goto(server.address);
    await game.goTo('skip_btn', loginButtons);
    await game.tapOn('skip_btn');
    // The ids come from a set, so a step that needs several tries still counts once.
    expect(await game.followGuideTo('210005')).toHaveLength(4);
    expect(game.errors).toEqual([]);
  });
});
