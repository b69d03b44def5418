/*
 * Connects the gift packs to payment, the shop, the entrance buttons, the popups, the red dots and
 * the player's events. Which pack is on offer is asked of GiftPackController at each call and
 * isn't stored here, so the connected parts follow changes of time, quota and level. What belongs
 * to the window is kept under `screens`, along with the window's controller and its view, which is
 * imported on demand.
 */
import { type ButtonDefinition, featureButtons } from '../../activities/entrances/ports';
import { popups } from '../../activities/popups/ports';
import { ShowViewTask } from '../../activities/popups/show-view-task';
import { GiftModel } from '../../config/models';
import { ClientButtonType } from '../../core/button-types';
import { defineFeature } from '../../core/define-feature';
import { Entry } from '../../core/entry';
import { TickManager } from '../../core/tick-manager';
import { PlayerManager } from '../../player/player-manager';
import { playerHooks } from '../../player/ports';
import { ResourceType } from '../../player/resource-type';
import { rewardsOfProps } from '../../player/reward-tables';
import { pbMsg } from '../../protocol/messages';
import { RedDotType, redDots } from '../../ui/red-dot-manager';
import { fulfilments } from '../fulfilment/ports';
import { fundForPopup } from '../funds/funds';
import { type GiftOffer, giftShelf } from '../shop/ports';
import {
  clearEnergyShortagesOfDay,
  energyCounterKeys,
  GiftPackController,
} from './gift-pack-controller';
import { GiftPackViewController } from './gift-pack-view-controller';
import { GiftBoxTriggerType, type Pack } from './pack-define';
import { countPurchase, nextQuotaRenewal, purchasesLeft } from './pack-rules';

const packs = () => GiftPackController.instance;
const packWindow = () => Entry.require(GiftPackViewController);
/**
 * Finds a pack whose offer is already running; asking doesn't start one.
 */
const levelPack = () => packs().currentOffer([GiftBoxTriggerType.Level]);
const energyPack = () => packs().currentOffer(GiftPackController.allPowerGiftType);

/**
 * Gift packs: bundles of rewards for money. The store and entrance buttons offer them, and some
 * open when the player runs out of something.
 */
export const giftPacksFeature = defineFeature({
  controllers: [GiftPackController],
  install(scope) {
    scope.add(playerHooks.emptyEnergyCounters, () => energyCounterKeys);
    // Without this, shortages of different days would add up towards the threshold of the packs
    // that count them per day.
    scope.add(playerHooks.dayBeganOnDevice, clearEnergyShortagesOfDay);
    scope.provide(fulfilments, {
      [pbMsg.EnPayPointType.POINT_GIFT]: {
        countPurchase: countGiftPurchase,
        // Drops the pack from the saved offers if its quota is now used up, and refreshes the
        // buttons and the red dot.
        afterRewardWindow: () => packs().resetGiftBoxs(),
      },
    });
    scope.provide(giftShelf, {
      buyablePacks: () => packs().giftBoxs.map(toGiftOffer),
      energyPack() {
        const pack = energyPack();
        return pack ? toGiftOffer(pack) : null;
      },
    });
  },
  screens: {
    controllers: [GiftPackViewController],
    views: { GiftPackView: () => import('./gift-pack-view') },
    install(scope) {
      // Adds the remaining members of the shelf here, because offerEnergyPack needs the window's
      // controller, which is registered with the screens.
      scope.provide(giftShelf, {
        markPacksSeen: () => packs().markPacksSeen(),
        offerEnergyPack: () => packWindow().offerEnergyPack(),
      });
      scope.provide(redDots, { [RedDotType.GiftBoxs]: () => packs().showGiftBoxRedDot });
      scope.provide(featureButtons, {
        [ClientButtonType.LEVEL_GIFT]: packButton(levelPack),
        [ClientButtonType.POWER_GIFT]: packButton(energyPack),
      });
      scope.provide(popups, {
        // A new level opens either a fund or a gift pack, not both.
        GiftPackViewTask: new ShowViewTask(GiftPackViewController, {
          urgency: 'offer',
          // A fund blocks the pack even if it isn't on offer itself. With the growth fund unbought
          // and the lifelong fund not shown, level 9 opens no pack, but level 10 opens the one
          // that is on offer.
          isDue: () => !fundForPopup() && levelPack() !== undefined,
          open: () => openPack(levelPack()),
        }),
        OnlineTimeGiftTask: new ShowViewTask(GiftPackViewController, {
          urgency: 'offer',
          // Unlike the task above, this looks for a pack whose offer could start now. The check
          // itself starts nothing, and it fails while another pack with this trigger is on offer.
          isDue: () => packs().duePack([GiftBoxTriggerType.OnlineTime]) !== undefined,
          open: (window) => window.checkGiftPackViewTask(),
        }),
      });
      scope.add(playerHooks.resourceFellShort, (resource) => {
        if (resource === ResourceType.Diamond) packWindow().showSYLB();
      });
    },
  },
});

/**
 * Counts the purchase of a gift. If the gift has no table row, it is the limited-time gift from the
 * server. For that gift, the record counts the purchases made; for all others, it counts the
 * purchases left.
 */
function countGiftPurchase({ pid }: pbMsg.PayOrder): void {
  const pack = GiftModel.getModelById(pid);
  if (pack) countPurchase(pack);
  else PlayerManager.instance.userData.shopData.addGoodsBuyNumberById(pid, 0);
}

const toGiftOffer = (row: Pack): GiftOffer => ({
  row,
  rewards: rewardsOfProps(row.props),
  // A getter, like the ones below, so that an offer that is kept for a while still gives the
  // current value. The rewards are worked out only once.
  get secondsLeft() {
    return packs().countGiftTime(row.id);
  },
  // Counts in seconds: at 10:00, a daily quota that is renewed at midnight gives 14 × 3600 =
  // 50400.
  get secondsToRenewal() {
    const now = TickManager.timestamp;
    return nextQuotaRenewal(row.type, now) - now;
  },
  get purchasesLeft() {
    return purchasesLeft(row);
  },
  // The controller checks again that the pack can be bought, so an outdated offer resolves to
  // false without starting a purchase.
  buy: () => packs().buy(row),
});

/**
 * The offer may have ended since the button was drawn; then nothing opens.
 */
function openPack(pack: Pack | undefined): void {
  if (pack) packWindow().showGiftPack(pack.id);
}

/**
 * Calls `find` anew for each question, so that one button can pass from a pack to its successor.
 */
const packButton = (find: () => Pack | undefined): ButtonDefinition => ({
  canShow: () => find() !== undefined,
  onClickHandle: () => openPack(find()),
  getCountDownInterval: () => packs().countGiftTime(find()?.id ?? ''),
});
