/*
 * Checks card merges, in which a player pays three cards to receive one, on the model and through
 * the game's windows. Some tests call `mergeCards` directly, the first with mocked random numbers,
 * while others let a bot play a session or tap through a running game. The helpers read the card
 * data from the controller's current instance at each call. Card counts, and in places the luck
 * meter, are written straight into that data before the merges begin.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { CardController } from '../../src/cards/model/card-controller';
import type { CardData } from '../../src/cards/model/card-data';
import { CardGroupSelectType } from '../../src/cards/model/card-define';
import { testActions } from '../../src/cards/test-actions';
import { getInventoryCards, MatSortType } from '../../src/cards/wish/materials';
import { mergeCards, obtainableCards, testFlags } from '../../src/cards/wish/wish-merge';
import {
  CardDivinationRewardViewController,
  CardDivinationViewController,
  CardSelectViewController,
} from '../../src/cards/wish/wish-windows';
import { stubSlot } from '../../src/core/stub-port';
import { TipsManager } from '../../src/core/tips-manager';
import { clock, Label, random } from '../../src/engine';
import { PlayerManager } from '../../src/player/player-manager';
import { playerPorts } from '../../src/player/ports';
import { TestFun } from '../../src/ui/developer/test-fun';
import { TabStage } from '../../src/ui/tabs/tab-stage';
import { TabViewController } from '../../src/ui/tabs/tab-view-controller';
import { TouchDriver } from '../../tools/bot/touch-driver';
import { startSessionWithEvents } from '../support/event-runs';
import { fileFaults } from '../support/file-faults';
import { onlyPopups } from '../support/quiet-player';
import { GameRun } from './start-game';

const { MATCH, MAIN } = CardGroupSelectType;
const cards = () => CardController.instance;
const record = () => cards().userCardData;
const copies = () => [...record().cardDataMap.values()].reduce((sum, { count }) => sum + count, 0);
const threeOf = (card: CardData) => [card, card, card];

/** Opens the first main group, and gives the player `count` copies of its first card. */
function collect(count: number): { spare: CardData; wish: CardData } {
  cards().getMainGroupDatas()[0]?.setUnlock();
  // The group has to be open first, because both cards come from the list of obtainable ones. The
  // cast relies on at least two of them: one to pay with and one to wish for.
  const [spare, wish] = obtainableCards(MAIN) as [CardData, CardData];
  spare.addCount(count);
  return { spare, wish };
}

test('a random number decides the level of the new card, and a full luck meter grants the wish and starts again', async () => {
  await startSessionWithEvents({ seed: 1, events: ['cards'], keepsBooks: false }, 18);
  const { spare, wish } = collect(200);
  const between = vi.spyOn(random, 'integerBetween');
  onTestFinished(() => between.mockRestore());
  const draw = (roll: number) => {
    // The first queued number is the roll for the level. The reset also drops numbers that the
    // previous merge left unused, which the next merge would otherwise take for its own roll.
    between.mockReset().mockReturnValueOnce(roll).mockReturnValueOnce(0);
    const before = copies();
    const result = mergeCards(wish, threeOf(spare));
    if (typeof result === 'string') throw new Error(result);
    // Three copies are paid and one is received, so the total falls by two whichever card comes
    // out.
    expect(copies()).toBe(before - 2);
    return result;
  };

  // Pairs of rows hold both ends of a level's range: 0 to 399 gives level 1, 400 to 699 level 2,
  // 700 to 879 level 3, and 880 to 969 level 4. Level 5 starts at 970. The last two rows also test
  // the top of the meter: 90 rises to exactly 100 and stays there, while 95 ends at 0.
  const draws = [
    // Columns: luck before, random number, level of the card, luck afterwards.
    [0, 0, 1, 10],
    [0, 399, 1, 10],
    [0, 400, 2, 10],
    [0, 699, 2, 10],
    [0, 700, 3, 10],
    [0, 879, 3, 10],
    [0, 880, 4, 10],
    [0, 969, 4, 10],
    [90, 970, 5, 100],
    [95, 999, 5, 0],
  ] as const;
  // Cards received in one row stay in the collection for the next. As each row expects a new card,
  // every level needs two season cards that the player lacks at the start. Luck is set again in
  // each row.
  for (const [luck, roll, level, after] of draws) {
    record().luckNumber = luck;
    const { card, isNew } = draw(roll);
    // Missing cards of the season come before all others of the same level.
    expect([card.level, card.isMatchCard(), isNew, record().luckNumber]).toEqual([
      level,
      true,
      true,
      after,
    ]);
  }

  // With a full meter the roll no longer matters: 999 gave a season card of level 5 above, but
  // here it gives the wish.
  record().luckNumber = 100;
  expect([draw(999), record().luckNumber]).toEqual([{ card: wish, isWish: true, isNew: true }, 0]);
  expect(record().mergeRecords.at(-1)).toMatch(
    new RegExp(`^(${spare.id}-){3}1-${wish.id}-\\d{10}$`),
  );

  // While no group of the main album is open, a level can have no card to give. The merge then
  // gives a card of the nearest level that has one, or else the card that the player wishes for.
  cards().getMainGroupDatas()[0]?.deserialization({});
  spare.count = 200;
  // A roll of 999 asks for level 5, but the player has all season cards of that level. The merge
  // has to go down to level 2, where the only missing ones are.
  for (const card of obtainableCards(MATCH)) card.count = card.level === 2 ? 0 : 1;
  expect(draw(999).card.level).toBe(2);
  // Now no season card is missing, so the wish is the last resort. The meter can't be the reason,
  // because just one merge has passed since it fell to 0.
  for (const card of obtainableCards(MATCH)) card.count = 1;
  expect(draw(0).card).toBe(wish);

  // Thirty records are kept. One more merge pushes out the oldest, so the entry at index 1 moves
  // to index 0.
  const second = record().mergeRecords[1];
  while (record().mergeRecords.length < 30) draw(0);
  draw(0);
  expect([record().mergeRecords.length, record().mergeRecords[0]]).toEqual([30, second]);
});

test("a refused merge changes nothing, and season cards can't be merged between seasons", async () => {
  await startSessionWithEvents({ seed: 1, events: [], keepsBooks: false }, 18);
  const { spare, wish } = collect(4);
  // Taken from the end of the list to differ from `spare`. Its three copies can't pay for a merge,
  // because one copy has to stay.
  const scarce = obtainableCards(MAIN).at(-1) as CardData;
  const ofSeason = cards().getMatchDatas()[0]?.groupDatas[0]?.cardDatas[0] as CardData;
  scarce.addCount(3);
  ofSeason.addCount(4);
  const before = record().serialization();

  // Each call breaks one condition: no wish, two cards instead of three, a season card among main
  // cards, a season card as the wish for main cards, and a payment that would use up the last
  // copy.
  expect([
    mergeCards(undefined, threeOf(spare)),
    mergeCards(wish, [spare, spare]),
    mergeCards(wish, [spare, spare, ofSeason]),
    mergeCards(ofSeason, threeOf(spare)),
    mergeCards(wish, threeOf(scarce)),
  ]).toEqual([
    'select_luck_card',
    'select_mat_card',
    'no_match_mat',
    'no_match_wish',
    'no_leftCard',
  ]);
  expect(record().serialization()).toEqual(before);
  // By default the card with four copies comes before the one with three, and NUMDOWNUP puts the
  // smaller count first. The season card is in none of these lists, despite its four copies.
  expect(
    [MatSortType.DEFAULT, MatSortType.NUMDOWNUP, MatSortType.MATCHFIRST].map(getInventoryCards),
  ).toEqual([[spare, scarce], [scarce, spare], []]);
});

test('the bot merges cards despite simulated failures until its luck is high enough to grant the wish', async () => {
  const session = await startSessionWithEvents({ seed: 3, faults: true, events: ['cards'] }, 18);
  // Luck rises by 10 per merge, so ten merges fill the meter and the eleventh grants the wish.
  // Eleven merges cost 33 copies and one has to stay, so 37 copies leave room for one merge more.
  collect(37);
  PlayerManager.forceSync();
  session.books.open();
  const end = session.secondsPlayed + 1800;
  await session.playUntil(() => record().mergeRecords.length >= 11 || session.secondsPlayed > end);
  await session.checkMoveToNewPhone();
  expect([cards().getMergeRecords()[10]?.isSuccess, record().luckNumber]).toEqual([1, 0]);
}, 60_000);

test('a guide leads to the wishing table, where double taps merge only once, and the player can leave it', async () => {
  const run = await GameRun.start(onlyPopups());
  onTestFinished(() => run.close());
  const report = vi.fn();
  stubSlot(playerPorts, { report });
  const { playerData } = PlayerManager.instance.userData;
  playerData.level = 18;
  playerData.finishGuides.delete('CardDivinationChecker');
  const { spare, wish } = collect(4);
  record().luckNumber = 100;
  // Waits until the curtain is gone and another 0.8 seconds have passed on the game clock, so that
  // the double tap meets a button that is ready for it.
  const tapTwice = async (name: string) => {
    await run.runUntil(() => run.find(name) && !run.find('card_animation_view'));
    const rested = clock.time + 0.8;
    await run.runUntil(() => clock.time > rested);
    run.tapTwice(name);
  };

  const tabs = run.controller(TabViewController);
  tabs.unlockBarItemAtIndex(TabStage.Card);
  await run.runUntil(() => tabs.showViewController(TabStage.Card));
  await run.runUntilShown('tutorial_view');
  run.screen.wait(3);
  await tapTwice('entrance_2033');
  for (const name of ['select_card', 'cells/cell_0', 'confirmBtn', 'btnBG02']) await tapTwice(name);
  await run.runUntilShown('mat_select_view');
  // All three slots are full, so the fourth tap does nothing.
  for (let tap = 0; tap < 4; tap++) await tapTwice('cells/cell_0');
  await tapTwice('confirm_btn');
  await tapTwice('card_divination_view/go_btn');
  expect([spare.count, wish.count, record().mergeRecords.length]).toEqual([1, 1, 1]);

  // The text about the result appears only after the card has been turned over.
  const title = () => run.find('scene/ribbon/title')?.component(Label).string;
  await run.runUntil(title);
  expect(title()).toBe('wish_result');
  await run.runUntil(() => title() === 'wish_came_true');
  await tapTwice('card_divination_reward_view/scene/claim_btn');
  await run.runUntilShown('no_wish');
  await tapTwice('return_btn');
  await tapTwice('entrance_2033');
  await run.runUntilShown('no_wish');
  expect(report.mock.calls).toEqual(
    expect.arrayContaining([
      ['select_wish_card', { wish_card_level: wish.level, wish_card_id: wish.id }],
      [
        'input_material',
        expect.objectContaining({ material_card_level_1: 3, material_card_level_2: 0 }),
      ],
      ['wish_finished', expect.objectContaining({ is_wish_card: 1, is_new_card: 1, is_season: 0 })],
    ]),
  );
  expect(run.logged).toEqual([]);
}, 90_000);

test('a wish ends when a box or a friend delivers the card, even while the wish picker is open', async () => {
  const run = await GameRun.start(onlyPopups());
  onTestFinished(() => run.close());
  PlayerManager.instance.userData.playerData.level = 18;
  const { wish } = collect(0);
  run.controller(CardSelectViewController).localWishCard = wish.id;
  run.controller(CardDivinationViewController).showView();
  await run.runUntilShown('card_divination_view');
  // The result window must already be loaded, because players can merge cards without a connection.
  expect(run.controller(CardDivinationRewardViewController).view).not.toBeNull();
  expect(run.find('no_wish')).toBeNull();
  const rested = async () => {
    const end = clock.time + 0.8;
    await run.runUntil(() => clock.time > end);
  };
  await rested();
  run.finger.tap('select_card');
  await run.runUntilShown('card_select_view');
  cards().addCard(wish.id);
  await rested();
  run.finger.tap('confirmBtn');
  await rested();
  // Neither lookup may be null: the outdated choice must not be confirmed, so the picker stays
  // open, and the table must already show that there is no wish.
  expect([run.find('card_select_view'), run.find('no_wish')]).not.toContain(null);
});

test("the curtain opens soon even if the wishing table can't be loaded", async () => {
  const run = await GameRun.start(onlyPopups());
  onTestFinished(() => run.close());
  onTestFinished(() => fileFaults.clear());
  fileFaults.set(/card_divination_.*table/, 'silent');
  run.controller(CardDivinationViewController).openBehindCurtain();
  await run.runUntilShown('card_animation_view');
  const closed = clock.time;
  await run.runUntil(() => !run.find('card_animation_view'));
  expect(clock.time - closed).toBeLessThan(12);
});

test("if the window for a merged card can't be loaded, a tip names the card", async () => {
  const run = await GameRun.start(onlyPopups());
  onTestFinished(() => run.close());
  onTestFinished(() => fileFaults.clear());
  fileFaults.set('card_divination', 'lost');
  const tips = vi.spyOn(TipsManager.instance, 'show');
  onTestFinished(() => tips.mockRestore());
  const { wish } = collect(0);
  // The promise is awaited only after the tip has appeared, because the game has to run on before
  // the failed load can be noticed.
  const told = run
    .controller(CardDivinationRewardViewController)
    .popUpReward({ card: wish, isWish: true, isNew: true });
  await run.runUntil(() => tips.mock.lastCall?.[0] === 'wish_result_note');
  await told;
});

test('by touch and despite simulated failures, the bot settles a season, merges cards, and claims rewards in the album', async () => {
  const options = { seed: 3, faults: true, events: ['cards'], driver: TouchDriver } as const;
  const session = await startSessionWithEvents(options, 18);
  collect(10);
  for (const season of cards().getMatchDatas()) {
    season.setJoin();
    for (const card of season.groupDatas.at(-1)?.cardDatas ?? []) card.addCount();
  }
  PlayerManager.forceSync();
  session.books.open();
  // The bot has work left while any entry is truthy. Comparing the whole list at the end shows
  // which job was not done. Ten copies pay for three merges, so the two required here are
  // affordable.
  const left = () => [
    cards().getNeedSettleMatchData()?.matchId,
    record().mergeRecords.length < 2,
    cards().hadCardReward(),
  ];
  const end = session.secondsPlayed + 300;
  await session.playUntil(() => !left().some(Boolean) || session.secondsPlayed > end);
  expect(left()).toEqual([undefined, false, false]);
  await session.checkMoveToNewPhone();
}, 240_000);

test('a tester can get all cards of a season, and make every wish come true', async () => {
  await startSessionWithEvents({ seed: 1, events: ['cards'], keepsBooks: false }, 18);
  const press = (entry: TestFun, text = '') => testActions[entry]?.run({ x: 0, y: 0 }, text);
  press(TestFun.AddQuanYi, cards().getCurMatchBoxId());
  expect(new Set(obtainableCards(MATCH).map(({ count }) => count))).toEqual(new Set([1]));

  const { spare, wish } = collect(10);
  press(TestFun.OnlyMergeLuckCard);
  onTestFinished(() => {
    testFlags.onlyMergeLuckCard = false;
  });
  // Ten copies pay for exactly three merges and leave one. Three merges add just 30 to the luck
  // meter, so the wishes come true because of the flag.
  for (let merge = 0; merge < 3; merge++) mergeCards(wish, threeOf(spare));
  expect(wish.count).toBe(3);
});
