/*
 * Puts the player's data into the condition that an offer needs and then shows the offer for a
 * picture. The scene splits the state into a key and an optional number, opens the game with
 * purchases allowed and passes the number to the function of that key. Those functions write to
 * the player data, the bank or the clock before they open a window.
 */
import { currentOrNextWeekendGift } from '../../../server/features/limit-gift';
import { GiftModel, PropsModel } from '../../../src/config/models';
import { Entry } from '../../../src/core/entry';
import { TickManager } from '../../../src/core/tick-manager';
import { PlayerManager } from '../../../src/player/player-manager';
import { pbMsg } from '../../../src/protocol/messages';
import { BankController } from '../../../src/store/bank/bank-controller';
import { BankTriggerType } from '../../../src/store/bank/bank-define';
import { BankViewController } from '../../../src/store/bank/bank-view-controller';
import {
  GrowthFundViewController,
  LifelongFundViewController,
} from '../../../src/store/funds/fund-view-controllers';
import { GiftPackViewController } from '../../../src/store/gift-packs/gift-pack-view-controller';
import { limitGift } from '../../../src/store/limit-gift/limit-gift';
import { LimitGiftViewController } from '../../../src/store/limit-gift/limit-gift-view-controller';
import {
  allowPurchases,
  goToBoard,
  openGameWithStatusBar,
  openMainScreenWithRoom,
  playSeconds,
  waitForWindow,
} from '../open-game';
import type { Scene } from '../scene';
import { openSampleOrdersWithItems } from './orders';

const player = () => PlayerManager.instance.userData;
const save = (stars: number) => BankController.instance.tryAddScore(stars, { x: 300, y: 1300 });

const states: Readonly<Record<string, (value?: number) => unknown>> = {
  pack(index = 0) {
    // pack-5 takes the model at index 5, and plain pack takes the one at index 0.
    const id = GiftModel.getModelByIndex(index)?.id ?? '';
    player().shopData.setGiftBoxById(id, TickManager.timestamp - 300);
    Entry.require(GiftPackViewController).showGiftPack(id);
  },
  growth(claimed = 0) {
    // growth-2 claims 200001 and 200002. A count above zero also marks the fund as paid, so plain
    // growth shows it unpaid with nothing claimed.
    const gainRewards = Array.from({ length: claimed }, (_, index) => String(200001 + index));
    player().shopData.growthFund = pbMsg.GrowthFund.create({ isPaied: claimed > 0, gainRewards });
    Entry.require(GrowthFundViewController).showView();
  },
  lifelong() {
    player().playerData.level = 33;
    Entry.require(LifelongFundViewController).showView();
  },
  bank(stars = 200) {
    // The stars go in first, because the claimable gifts are read from the bank after them.
    save(stars);
    const bank = BankController.instance;
    // Claims all gifts except the last one.
    for (const gift of bank.claimableGifts.slice(0, -1)) bank.takeBankReward(gift);
    Entry.require(BankViewController).displayView(BankTriggerType.MAIN);
  },
  strip: (stars = 100) => save(stars),
  limitedGift(weeksLater = 0) {
    const tables = pbMsg.ClientConfig.create({ propss: [...PropsModel.modelsArray] });
    // limitedGift-1 looks from 604,800 seconds later, so it finds the weekend gift that is current
    // or next at that time.
    const gift = currentOrNextWeekendGift(tables, TickManager.timestamp + weeksLater * 7 * 86_400);
    // Moves the clock past the start of the gift, which may still lie ahead of the present time.
    TickManager.syncLocalTime(gift.startTime + 5000);
    limitGift.giftModel = gift;
    return Entry.require(LimitGiftViewController).showLimintGiftView();
  },
};

/**
 * Gift packs, funds, the piggy bank and the limited gift. `--state` is a key of `states`. A number
 * may follow, as in pack-5.
 */
export const scene: Scene = async (context) => {
  const [state = '', value] = (context.state || 'pack').split('-');
  await openGameWithStatusBar(context);
  allowPurchases();
  await openMainScreenWithRoom(context);
  save(0);
  await playSeconds(context, 1);
  // The strip belongs to the board and not to a window, so the board is opened before the stars
  // are added.
  if (state === 'strip') {
    openSampleOrdersWithItems();
    await goToBoard(context);
    await waitForWindow(context);
  }
  // Without a number the function gets undefined, so its default applies. Number(undefined) would
  // give NaN, which doesn't trigger a default.
  void states[state]?.(value === undefined ? undefined : Number(value));
  // The second round also waits for what begins to open during the first 0.3 seconds.
  for (let step = 0; step < 2; step++) {
    await waitForWindow(context);
    await playSeconds(context, 0.3);
  }
};

scene.shots = Object.keys(states);
