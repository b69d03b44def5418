/*
 * Buys what the shop offers and claims what has been paid for. Each helper returns a move if its
 * offer is available now, or undefined, and the feature takes the first one it finds. Purchases
 * need a paying temperament, a finished pause and no other purchase under way; claims need none of
 * these. Purchases go through `paidMove`, which gets the price and the expected goods, while
 * claims list their gains as plain changes.
 */
import { ClientButtonType } from '../../../src/core/button-types';
import { Entry } from '../../../src/core/entry';
import { SDKManager } from '../../../src/platform/sdk-manager';
import { ResourceType } from '../../../src/player/resource-type';
import { rewardsOfProps } from '../../../src/player/reward-tables';
import { pbMsg } from '../../../src/protocol/messages';
import { BankController } from '../../../src/store/bank/bank-controller';
import { BankTriggerType } from '../../../src/store/bank/bank-define';
import { BankViewController } from '../../../src/store/bank/bank-view-controller';
import { type Fund, rewardsOf } from '../../../src/store/funds/fund';
import { growthFund, lifelongFund } from '../../../src/store/funds/funds';
import { GiftPackController } from '../../../src/store/gift-packs/gift-pack-controller';
import { GiftBoxTriggerType } from '../../../src/store/gift-packs/pack-define';
import { limitGift } from '../../../src/store/limit-gift/limit-gift';
import { byTouchThroughEntrance, defineBotFeature, type Move } from '../feature';
import { resourceName } from '../ledger';
import { declareMoves } from '../move-names';
import { amountsInBooks, paidMove } from '../paying';
import { Pause } from '../retry-pause';
import type { Touch } from '../touch';

const named = declareMoves('offers', {
  all: ['take a piggy-bank gift'],
  paying: [
    'buy a gift pack',
    'buy the limited gift',
    'buy the piggy bank',
    'buy the growth fund',
    'buy the lifelong fund',
    'claim from the growth fund',
    'claim from the lifelong fund',
  ],
});

const { POINT_GIFT, POINT_HOT_SELL, PIGGY_BANK } = pbMsg.EnPayPointType;

/** Seconds between two purchases. */
const PAUSE = 60;

/**
 * Each row joins a fund with the button that leads to it and the name of its window. The order
 * matters: the growth fund is asked first.
 */
const funds = [
  [growthFund, ClientButtonType.GROWTH_FUND, 'growth_fund_view'],
  [lifelongFund, ClientButtonType.LIFELONG_FUND, 'lifelong_fund_view'],
] as const;

/**
 * `one[2]` is the window's name in the rows above, so a fund added there also gets its window
 * closed.
 */
const windows = ['gift_pack_view', 'bank_view', 'limit_gift_view', ...funds.map((one) => one[2])];

/**
 * Gift packs, funds, the piggy bank and the limited gift. The bot opens their windows itself to buy
 * something, and closes those that open without a tap.
 */
export const feature = defineBotFeature(({ temperament, world }) => {
  const pause = new Pause(world, PAUSE);

  // The order of the helpers is the order of preference. Just one purchase is returned at a time,
  // and the pause begins when it is made, so the next offer waits at least `PAUSE` seconds.
  function buy(): Move | undefined {
    if (!temperament.pays || !pause.isOver || SDKManager.Pay.isBuying) return undefined;
    const purchase = buyPack() ?? buyBank() ?? buyLimitGift() ?? firstOfFunds(buyFund);
    return purchase && pause.beginWhenMade(purchase);
  }

  return {
    tactics: { collect: () => firstOfFunds(claimFund) ?? buy(), leisure: takeBankGift },
    // True only while the piggy bank's window is active and was opened by a trigger outside
    // `playerTriggers`. A window that hasn't been created yet counts as no popup.
    hasPopup() {
      const view = Entry.getController(BankViewController)?.view;
      return view?.isActive() === true && !playerTriggers.has(view.param.triggerType);
    },
    windows: Object.fromEntries(
      windows.map((name) => [name, (touch: Touch) => touch.tap(`${name}/panel/close_btn`)]),
    ),
  };
});

/**
 * Triggers which mean that the player has opened the piggy bank. With any other trigger, it has
 * opened by itself.
 */
const playerTriggers: ReadonlySet<BankTriggerType> = new Set([
  BankTriggerType.MAIN,
  BankTriggerType.TASK,
]);

/**
 * Asks `find` about every fund and returns the first move. `find` therefore runs for the second
 * fund even if the first has a move, so it must only build moves and change nothing.
 */
const firstOfFunds = (find: (fund: Fund, entrance: ClientButtonType) => Move | undefined) =>
  funds.map(([fund, entrance]) => find(fund, entrance)).find(Boolean);

/**
 * A level pack goes before a power pack. Which of them was found also decides the entrance,
 * because each kind has its own button.
 */
function buyPack(): Move | undefined {
  const packs = GiftPackController.instance;
  const levelPack = packs.currentOffer([GiftBoxTriggerType.Level]);
  const pack = levelPack ?? packs.currentOffer(GiftPackController.allPowerGiftType);
  if (!pack) return undefined;
  return paidMove({
    name: named('buy a gift pack'),
    pointType: POINT_GIFT,
    id: pack.id,
    price: pack.price,
    goods: amountsInBooks(rewardsOfProps(pack.props)),
    byRules: () => packs.buy(pack),
    ...byTouchThroughEntrance(
      levelPack ? ClientButtonType.LEVEL_GIFT : ClientButtonType.POWER_GIFT,
      'buy_btn',
    ),
  });
}

/**
 * `realAmount` is in hundredths of the unit that `price` uses: 1200 becomes 12.
 */
function buyLimitGift(): Move | undefined {
  const gift = limitGift.buyableGift;
  if (!gift) return undefined;
  return paidMove({
    name: named('buy the limited gift'),
    pointType: POINT_GIFT,
    id: gift.pid,
    price: gift.realAmount / 100,
    goods: amountsInBooks(gift.rewards),
    byRules: () => limitGift.pay(),
    ...byTouchThroughEntrance(ClientButtonType.LIMIT_GIFT, 'buy_btn'),
  });
}

/**
 * Waits until the bank is full, since the goods are booked as the tier's full `limitScore` in
 * diamonds. Buying earlier would not fit that amount.
 */
function buyBank(): Move | undefined {
  const bank = BankController.instance;
  const { tier } = bank;
  if (!tier || !bank.canBuy() || !bank.isFull()) return undefined;
  return paidMove({
    name: named('buy the piggy bank'),
    pointType: PIGGY_BANK,
    id: tier.id,
    price: tier.price,
    goods: [[resourceName(ResourceType.Diamond), tier.limitScore]],
    byRules: () => bank.pay(),
    ...byTouchThroughEntrance(ClientButtonType.PIGGY_BANK, 'buy_btn'),
  });
}

/**
 * Takes only the first claimable gift, and `change` lists just that one. Further gifts follow in
 * later moves.
 */
function takeBankGift(): Move | undefined {
  const bank = BankController.instance;
  const [reward] = bank.claimableGifts;
  if (!reward || !bank.canShow()) return undefined;
  return {
    name: named('take a piggy-bank gift'),
    change: amountsInBooks([reward]),
    byRules: () => bank.takeBankReward(reward),
    ...byTouchThroughEntrance(ClientButtonType.PIGGY_BANK, 'claim_btn'),
  };
}

/**
 * Any fund other than the growth fund gets the second name. The result completes the names
 * declared at the top, so both must be changed together.
 */
const nameOf = (fund: Fund) => (fund === growthFund ? 'growth fund' : 'lifelong fund');

function buyFund(fund: Fund, entrance: ClientButtonType): Move | undefined {
  if (fund.isPaid || !fund.isCanShow()) return undefined;
  return paidMove({
    name: named(`buy the ${nameOf(fund)}`),
    pointType: POINT_HOT_SELL,
    id: fund.productId,
    price: fund.price ?? 0,
    goods: amountsInBooks(rewardsOf(fund.milestones.slice(0, 1))),
    byRules: () => fund.pay(),
    ...byTouchThroughEntrance(entrance, 'buy_btn'),
  });
}

/**
 * Requires a paid fund, whereas `buyFund` requires an unpaid one, so a fund never offers both
 * moves at once. `claimAll` takes all open milestones together, which is why `change` sums up all
 * of them.
 */
function claimFund(fund: Fund, entrance: ClientButtonType): Move | undefined {
  if (!fund.isPaid || fund.unclaimedMilestones.length === 0) return undefined;
  return {
    name: named(`claim from the ${nameOf(fund)}`),
    change: amountsInBooks(rewardsOf(fund.unclaimedMilestones)),
    byRules: () => fund.claimAll(),
    ...byTouchThroughEntrance(entrance, 'claim_btn'),
  };
}
