import { mkdtemp, readdir, readFile, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, onTestFinished, test } from 'vitest';
import { startServer } from '../../server/start-server';
import { standInPage } from '../../tools/platforms/stand-in-page';
import { pageFolder, type Target, targets } from '../../tools/platforms/targets';
import { buildTarget } from '../../tools/run/release';
import { findChromium } from './chromium';
import { GamePage } from './game-page';

/** A name that only the code of that platform has. */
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

test.each(targets)('the build for %s has its own platform, and no other', async (target) => {
  if (target !== 'web') expect(await buildTarget(target, { isForStandIn: true })).toBe(true);
  const folder = join(pageFolder(target, true), 'assets');
  const scripts = (await readdir(folder)).filter((name) => name.endsWith('.js'));
  const code = (await Promise.all(scripts.map((name) => readFile(join(folder, name))))).join();
  expect(targets.filter((one) => code.includes(marks[one]))).toEqual([target]);
  expect(code).not.toContain('stand-in:');
});

test.skipIf(!findChromium())('a mini-game starts in the page, inside its stand-in', async () => {
  await buildTarget('bytedance', { isForStandIn: true });
  const dataDir = await mkdtemp(join(tmpdir(), 'players-'));
  const openPage = () => standInPage('bytedance');
  const server = await startServer({ port: 0, dataDir, standIns: true, testing: true, openPage });
  const game = await GamePage.launch({ isNew: true, isSmall: true });
  onTestFinished(async () => {
    await game.close();
    await server.close();
    await rm(dataDir, { recursive: true });
  });
  await game.open(server.address);
  expect(await game.page.evaluate(() => window.standIn?.callsOf('login').length)).toBe(1);
  expect(game.errors).toEqual([]);
});
