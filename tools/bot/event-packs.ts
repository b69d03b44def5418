/*
 * Offers the bot a purchase of an event's pack whenever the tactic is asked for a move. The tactic
 * first checks the player, the pause and any running purchase, then the pack, and otherwise
 * returns undefined. The move it builds carries both ways of buying, by the rules and by touch.
 */
import { ActivityType } from '../../src/activities/activity-type';
import { SDKManager } from '../../src/platform/sdk-manager';
import { rewardsOfProps } from '../../src/player/reward-tables';
import { pbMsg } from '../../src/protocol/messages';
import { GiftPackController } from '../../src/store/gift-packs/gift-pack-controller';
import { eventPacks, purchasesLeft } from '../../src/store/gift-packs/pack-rules';
import { type Bot, byTouchThroughEntrance, type Move } from './feature';
import { declareMoves } from './move-names';
import { amountsInBooks, paidMove } from './paying';
import { Pause } from './retry-pause';

/** Seconds between two purchases. */
const PAUSE = 300;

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
/**
 * The names are built from the keys above, so a new event there also gets its declared move.
 */
const named = declareMoves('event packs', {
  paying: events.map((event) => `buy the ${event} pack` as const),
});

/**
 * Returns a tactic for `collect`: a player who pays buys the event's cheapest pack again and again,
 * as long as it is on sale.
 */
export function packTactic(
  { temperament, world }: Bot,
  event: keyof typeof packTypes,
  entrance: number,
  isOpen: () => boolean,
): () => Move | undefined {
  // Created once per tactic, because a pause made inside the returned function would be forgotten
  // between two calls.
  const pause = new Pause(world, PAUSE);
  return () => {
    if (!temperament.pays || !pause.isOver || SDKManager.Pay.isBuying) return undefined;
    // A closed event gives an empty list, so `pack` is undefined and the next line stops.
    const [pack] = isOpen() ? eventPacks(packTypes[event]) : [];
    if (!pack || purchasesLeft(pack) < 1) return undefined;
    const purchase = paidMove({
      name: named(`buy the ${event} pack`),
      pointType: pbMsg.EnPayPointType.POINT_GIFT,
      id: pack.id,
      price: pack.price,
      goods: amountsInBooks(rewardsOfProps(pack.props)),
      // Buys the same pack whose id, price and goods are listed above, so these must stay in step.
      byRules: () => GiftPackController.instance.buy(pack),
      ...byTouchThroughEntrance(entrance, 'pack_0/buy_btn'),
    });
    return pause.beginWhenMade(purchase);
  };
}
