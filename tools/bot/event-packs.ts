import { ActivityType } from '../../src/activities/activity-type';
import { SDKManager } from '../../src/platform/sdk-manager';
import { rewardsOfProps } from '../../src/player/reward-tables';
import { pbMsg } from '../../src/protocol/messages';
import { GiftPackController } from '../../src/store/gift-packs/gift-pack-controller';
import { eventPacks, purchasesLeft } from '../../src/store/gift-packs/pack-rules';
import { type Bot, type Move, throughEntrance } from './feature';
import { declareMoves } from './move-names';
import { amountsOf, paidMove } from './paying';

/** Milliseconds between two purchases, so that one that keeps failing doesn't hold the bot up. */
const PAUSE = 300_000;

const packTypes = {
  balloon: ActivityType.Balloon,
  candy: ActivityType.Candy,
  firefly: ActivityType.Firefly,
  halloween: ActivityType.Halloween,
  jigsaw: ActivityType.ActivityPackage,
  midAutumn: ActivityType.Thanksgiving,
  scratch: ActivityType.Scratch,
  workshop: ActivityType.Workshop,
};
const events = Object.keys(packTypes) as (keyof typeof packTypes)[];
const named = declareMoves('event packs', {
  paying: events.map((event) => `buy the ${event} pack` as const),
});

/** Who pays buys the cheapest pack of an event, for as long as it is on sale. A tactic for `collect`. */
export function packTactic(
  { temperament, world }: Bot,
  event: keyof typeof packTypes,
  entrance: number,
  isOpen: () => boolean,
): () => Move | undefined {
  let nextPurchase = 0;
  return () => {
    if (!temperament.pays || world.now < nextPurchase || SDKManager.Pay.isBuying) return undefined;
    const [pack] = isOpen() ? eventPacks(packTypes[event]) : [];
    if (!pack || purchasesLeft(pack) < 1) return undefined;
    const { page, byTouch } = throughEntrance(entrance, 'pack_0/buy_btn');
    // Not before it is made: by touch a move is chosen again after the way to its page.
    const pause = () => {
      nextPurchase = world.now + PAUSE;
    };
    return paidMove({
      name: named(`buy the ${event} pack`),
      pointType: pbMsg.EnPayPointType.POINT_GIFT,
      id: pack.id,
      price: pack.price,
      goods: amountsOf(rewardsOfProps(pack.props)),
      page,
      byRules() {
        pause();
        return GiftPackController.instance.buy(pack);
      },
      byTouch(touch) {
        pause();
        return byTouch(touch);
      },
    });
  };
}
