/*
 * Tests the scratch cards: two runs by the bot, the prizes and the price of a card, the price of a
 * replacement, and coins that arrive too late. Apart from the first, the tests call the controller
 * directly. Where a price matters, they first bring the coins or diamonds to an exact amount, so
 * that each expected number can be worked out by hand.
 */
import { expect, test } from 'vitest';
import { SCRATCH_COIN_REFUND, SCRATCH_WELCOME_COINS } from '../../content/tables/tunables';
import { isBigReward, prizesOf } from '../../src/events/scratch/scratch-card';
import { ScratchController } from '../../src/events/scratch/scratch-controller';
import { TICKET } from '../../src/events/scratch/scratch-define';
import { passOf } from '../../src/passcard/model/pass-card-controller';
import { PlayerManager } from '../../src/player/player-manager';
import { ResourceType } from '../../src/player/resource-type';
import { balanceOf, mainBoard } from '../../tools/bot/board-snapshot';
import { playTwoRuns, startSessionWithEvents } from '../support/event-runs';

const event = () => ScratchController.instance;
const won = () => event().scratchData.rewardConfigs;
const tickets = () =>
  mainBoard().gameBoard.boardGrids.filter(({ item }) => item?.itemId === TICKET);

test('the bot collects tickets and scratches cards through two runs of the event despite simulated failures', async () => {
  await playTwoRuns({
    name: 'scratch',
    // With this seed, the bot scratches as soon as it can. With other seeds, it would first save
    // enough coins for a whole card.
    seed: 7,
    event,
    // The limit is high because tickets appear by chance.
    longestRun: 5000,
    hasPlayed: () => passOf('scratch').passCardValue > 0 && won().length > 0,
    expectNothingLeft(when) {
      const coins = when === 'begun' ? SCRATCH_WELCOME_COINS : 0;
      expect([tickets(), won(), event().scratchCoinCount]).toEqual([[], [], coins]);
    },
  });
});

test('a card hides one big and one second prize at random places, and each field costs one coin', async () => {
  await startSessionWithEvents({ seed: 3, events: ['scratch'] });
  // A field can only be opened once, so the second call for the same field is refused.
  expect([event().takeGridReward(1, 2), event().takeGridReward(1, 2)]).toEqual([true, false]);
  // Brings the coins to 14. One of the 16 fields is open, so the other 15 would cost 15 coins.
  // With one coin too few, nothing is opened and nothing is spent.
  event().addCoin(15 - event().scratchCoinCount - 1);
  expect([event().takeAllReward(), event().scratchCoinCount]).toEqual([[], 14]);

  const places = new Set<number>();
  for (let card = 0; card < 150; card++) {
    // Brings the coins to exactly the price of the hidden fields, so 0 must be left afterwards.
    // The first card only needs 15 - 14 = 1 more coin, because one of its fields is already open.
    event().addCoin(event().allRewardConsume - event().scratchCoinCount);
    event().takeAllReward();
    const rows = event().scratchData.grids.map(({ configId }) => configId);
    // Counts the fields that hold each of the two prizes, so [1, 1] means that each is there
    // exactly once.
    const counts = prizesOf(event().scratchData).map(
      (prize) => rows.filter((id) => id === prize.configId).length,
    );
    expect([counts, event().scratchCoinCount, event().needRefresh]).toEqual([[1, 1], 0, true]);
    places.add(rows.findIndex(isBigReward));
    event().checkRefreshScratchData();
  }
  // With 16 equally likely places, the chance that 150 cards miss a given one is (15/16)^150, or
  // about 0.00006. For all places together it is about one in a thousand.
  expect(places.size).toBe(16);
});

test('replacing a card whose big prize is still hidden costs diamonds, and more each time on the same day', async () => {
  await startSessionWithEvents({ seed: 3, events: ['scratch'] });
  const { userResData } = PlayerManager.instance;
  userResData.setResourceByType(ResourceType.Diamond, 7);
  const buy = () => {
    const before = event().scratchData.prizeConfigId;
    event().dealCardForDiamonds();
    const hasChanged = event().scratchData.prizeConfigId !== before;
    return [hasChanged, userResData.getResourceByType(ResourceType.Diamond)];
  };
  expect(event().dealCardForFree()).toBe(false);
  // The prices are 2 and then 4 diamonds: 7 - 2 = 5, and 5 - 4 = 1. The third card costs more than
  // the one diamond left, so neither the card nor the balance changes.
  expect([buy(), buy(), buy()]).toEqual([
    [true, 5],
    [true, 1],
    [false, 1],
  ]);
  // A new day brings the price back to that of the first replacement.
  event().onDayChange();
  expect(event().refreshConsume).toBe(2);
});

test('coins that arrive after the event has closed are exchanged for energy', async () => {
  const session = await startSessionWithEvents({ seed: 3, events: ['scratch'], keepsBooks: false });
  await session.closeAndReopenAfter((event().activity?.intervalToClose() ?? 0) + 60);
  const before = balanceOf(ResourceType.Power);
  // The exchange happens within this call: the energy has already risen on the next line, with no
  // time passing in between.
  event().addCoin(16);
  const gained = balanceOf(ResourceType.Power) - before;
  expect([event().scratchCoinCount, gained]).toEqual([0, 16 * SCRATCH_COIN_REFUND]);
});
