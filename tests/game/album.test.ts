import { expect, onTestFinished, test } from 'vitest';
import { CardViewController } from '../../src/cards/album/card-view-controller';
import { CARD_ART } from '../../src/cards/face/card-resource-loader';
import { CardController } from '../../src/cards/model/card-controller';
import { bundles, Label } from '../../src/engine';
import { PlayerManager } from '../../src/player/player-manager';
import { TabStage } from '../../src/ui/tabs/tab-stage';
import { TabViewController } from '../../src/ui/tabs/tab-view-controller';
import { GameRun } from './start-game';

const LIVING_ROOM = '1330001';

/** Covers and atlases in memory. */
function heldArt(): number {
  const art = bundles.of(`${CARD_ART}/`);
  return (['frame', 'atlas'] as const).flatMap((type) =>
    (art?.paths(type) ?? []).filter((path) => art?.loaded(path, type)),
  ).length;
}

async function openAlbum(prepare: (cards: CardController) => void): Promise<GameRun> {
  const run = await GameRun.start();
  onTestFinished(() => run.close());
  const { playerData } = PlayerManager.instance.userData;
  playerData.level = 20;
  prepare(CardController.instance);
  run.controller(TabViewController).unlockBarItemAtIndex(TabStage.Card);
  run.controller(TabViewController).showViewController(TabStage.Card);
  await run.until(() => run.controller(CardViewController).view?.tileOf(LIVING_ROOM));
  return run;
}

test('a complete group pays once, and the album gives back all art when it is left', async () => {
  const run = await openAlbum((cards) => {
    for (const { id } of cards.getGroupCardDatas(LIVING_ROOM)) cards.addCard(id);
  });
  await run.until(() => heldArt() > 0);
  await run.untilShown('group_0/reward_btn');
  run.finger.tap('group_0/reward_btn');
  await run.untilShown('card_collect_reward_view/scene/reward_btn');
  await run.until(() => (run.find('card_collect_reward_view/scene/reward_btn')?.scale ?? 0) >= 1);
  run.tapTwice('card_collect_reward_view/scene/reward_btn');
  await run.takeRewards();
  expect(CardController.instance.getGroupData(LIVING_ROOM)?.isRewarded()).toBe(true);
  await run.until(() => run.find('group_0/click_btn/done')?.active);

  await run.untilShown('entrance_2017');
  run.finger.tap('entrance_2017');
  await run.until(() => run.find('empty_note')?.getComponent(Label)?.string === 'album_no_gifts');
  run.screen.wait(1);
  run.finger.tap('change_list_view/panel/close_btn');

  run.controller(TabViewController).showViewController(TabStage.Room);
  await run.until(() => heldArt() === 0);
});

test('a past season is settled when the player comes, however its result is closed', async () => {
  const run = await openAlbum((cards) => {
    cards.getMatchData('s0002')?.setJoin();
    cards.getCardData('134001118')?.addCount(3);
  });
  await run.untilShown('card_introduce_view/panel/close_btn');
  run.tapTwice('card_introduce_view/panel/close_btn');
  await run.until(() => CardController.instance.getMatchData('s0002')?.isSettled);
  expect(CardController.instance.getCardData('134001118')?.count).toBeLessThan(2);
});
