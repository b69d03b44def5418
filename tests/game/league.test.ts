import { expect, onTestFinished, test } from 'vitest';
import { Label } from '../../src/engine';
import { GuideManager } from '../../src/guide/guide-manager';
import { League } from '../../src/passcard/league/league';
import { citiesOf, provinces } from '../../src/passcard/league/regions';
import { PlayerManager } from '../../src/player/player-manager';
import { ResourceType } from '../../src/player/resource-type';
import { RedDotManager, RedDotType } from '../../src/ui';
import { Session } from '../../tools/bot/session';
import { TouchDriver } from '../../tools/bot/touch-driver';
import { seen } from '../../tools/bot/visible-nodes';
import { GameRun } from './start-game';

const WEEK = 7 * 86_400;

/** Gives the player the league's level and stars for the first place, outside the books. */
function excel(session: Session): void {
  const { userData, userResData } = PlayerManager.instance;
  userData.playerData.level = Math.max(userData.level, 10);
  userData.playerData.totalBornStar += 50_000;
  userResData.addResource(ResourceType.Coin, 1, { isNotShowAnimation: true });
  session.books.open();
}

test('the bot lives through two league weeks with faults, and its books balance', async () => {
  const session = new Session({ seed: 4, faults: true });
  onTestFinished(() => session.end());
  await session.begin();
  for (const grade of [2, 3]) {
    excel(session);
    await session.comeBackAfter(WEEK);
    expect(League.instance.weekResults).toMatchObject([{ rank: 1 }]);
    await session.playUntil(
      () => League.instance.CurStage === grade && !League.instance.HasUnclaimed,
    );
  }
  await session.comeBackAfter(60);
  expect(League.instance.weekResults).toEqual([]);
});

test('by touch: the guides lead to the tab and its rules, and a week is paid once', async () => {
  const session = new Session({ seed: 3, driver: TouchDriver });
  onTestFinished(() => session.end());
  await session.begin();
  await session.playUntil(() => PlayerManager.instance.userData.level > 1);
  excel(session);
  await session.comeBackAfter(60);
  await session.playUntil(() => Boolean(seen('tab_rank_rule_view')));
  expect(GuideManager.instance.isGuideCheckerExecuted('ClickRankTabChecker')).toBe(true);

  await session.comeBackAfter(WEEK);
  expect(RedDotManager.showFactor(RedDotType.TabRankReward)).toBe(true);
  await session.playUntil(() => !League.instance.HasUnclaimed);
  expect(RedDotManager.showFactor(RedDotType.TabRankReward)).toBe(false);
}, 120_000);

test('without a network the lists offer a retry, and a choice of region stays open', async () => {
  const run = await GameRun.start();
  onTestFinished(() => run.close());
  PlayerManager.instance.userData.playerData.level = 10;
  PlayerManager.forceSync();
  await run.runEvents('league');
  const tap = async (path: string, next: string) => {
    await run.until(() => run.find(path) && !run.find('waiting'));
    run.screen.wait(0.5);
    run.finger.tap(path);
    await run.until(() => run.find(next));
  };
  await tap('items/rank', 'tab_rank_tip_view');
  await tap('ok_btn', 'content/rank_item');
  await tap('tab_region', 'selectRegionPanel');
  const province = provinces().find(({ id }) => citiesOf(id).length > 0)?.id ?? 0;
  const [city] = citiesOf(province);
  await tap(`region_${province}`, `region_${city?.id}`);
  await tap(`region_${city?.id}`, 'confirm');

  await run.stopServer();
  await tap('confirm', 'waiting');
  await run.until(() => !run.find('waiting'));
  expect(League.instance.ProvinceId).toBe(0);
  await run.startServer();
  await tap('confirm', 'content/rank_item');
  expect(run.find('region_switch/city/off/face/label')?.component(Label).string).toBe(city?.name);

  await run.stopServer();
  await tap('tab_peak', 'rank_offline');
  await run.startServer();
  await tap('rank_retry_btn', 'content/rank_item');
});
