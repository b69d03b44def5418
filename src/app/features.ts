import { platformFeatures } from '#platform-features';
import { deepLinksFeature } from '../activities/deep-links/feature';
import { exchangeCodeFeature } from '../activities/exchange-code/feature';
import { activitiesFeature } from '../activities/feature';
import { groupFeature } from '../activities/group/feature';
import { inviteFeature } from '../activities/invite/feature';
import { mailFeature } from '../activities/mail/feature';
import { noticeFeature } from '../activities/notice/feature';
import { returningFeature } from '../activities/returning/feature';
import { boardRulesFeature } from '../board/model/feature';
import { boardScreensFeature } from '../board/view/feature';
import { albumFeature } from '../cards/album/feature';
import { cardBoxFeature } from '../cards/boxes/feature';
import { cardGivingFeature } from '../cards/giving/feature';
import { cardMarketFeature } from '../cards/market/feature';
import { cardsFeature } from '../cards/model/feature';
import { cardOrderFeature } from '../cards/orders/feature';
import { videoChestFeature } from '../cards/video-chest/feature';
import { wishMergeFeature } from '../cards/wish/feature';
import type { Feature } from '../core/define-feature';
import { coreFeature } from '../core/feature';
import { balloonFeature } from '../events/balloon/feature';
import { butterFlyFeature } from '../events/butterfly/feature';
import { candyFeature } from '../events/candy/feature';
import { chefFeature } from '../events/chef/feature';
import { eventViewsFeature } from '../events/common/feature';
import { cupFeature } from '../events/cup/feature';
import { dreamFeature } from '../events/dream/feature';
import { fireflyFeature } from '../events/firefly/feature';
import { halloweenFeature } from '../events/halloween/feature';
import { jigsawFeature } from '../events/jigsaw/feature';
import { midAutumnFeature } from '../events/mid-autumn/feature';
import { petFeature } from '../events/pet/feature';
import { scratchFeature } from '../events/scratch/feature';
import { spaceTravelFeature } from '../events/space/feature';
import { workshopFeature } from '../events/workshop/feature';
import { guideFeature } from '../guide/feature';
import { leagueFeature } from '../passcard/league/feature';
import { passFeature } from '../passcard/model/feature';
import { eventRankFeature } from '../passcard/rank/feature';
import { passPurchaseReminderFeature } from '../passcard/reminder/feature';
import { rosePassFeature } from '../passcard/rose/feature';
import { roseOrderFeature } from '../passcard/rose-order/feature';
import { taskPassFeature } from '../passcard/task-pass/feature';
import { passWindowFeature } from '../passcard/window/feature';
import { adsFeature } from '../platform/ads/feature';
import { platformFeature } from '../platform/feature';
import { payFeature } from '../platform/pay/feature';
import { dailyResetFeature, playerFeature } from '../player/feature';
import { roomsFeature } from '../rooms/feature';
import { adGiftBoxFeature } from '../store/ad-gift-box/feature';
import { bankFeature } from '../store/bank/feature';
import { campaignGiftFeature } from '../store/campaign-gift/feature';
import { energyGuideFeature } from '../store/energy/energy-guide';
import { energyFeature } from '../store/energy/feature';
import { fulfilmentFeature } from '../store/fulfilment/feature';
import { fundsFeature } from '../store/funds/feature';
import { giftPacksFeature } from '../store/gift-packs/feature';
import { limitGiftFeature } from '../store/limit-gift/feature';
import { littleShopFeature } from '../store/little-shop/feature';
import { scratchPacksFeature } from '../store/scratch-packs/feature';
import { shopFeature } from '../store/shop/feature';
import { signInFeature } from '../store/sign-in/feature';
import { storeCardsFeature } from '../store/store-cards/feature';
import { ordersFeature } from '../tasks/feature';
import { viewsFeature } from '../ui/feature';
import { mainScreenFeature } from '../ui/main-screen-feature';
import { loadingAndStoryFeature } from './start-feature';

/**
 * Returns all features of the game. Services are created in this order, and the listeners of each
 * hook are called in this order.
 */
export const featuresWith = (ofPlatform: readonly Feature[]): readonly Feature[] => [
  coreFeature,
  viewsFeature,
  playerFeature,
  loadingAndStoryFeature,
  mainScreenFeature,
  boardRulesFeature,
  boardScreensFeature,
  // The guide must come before the orders and the energy. Its hints take precedence over the hints
  // of the order cards, and its lessons take precedence over the energy window.
  guideFeature,
  ordersFeature,
  activitiesFeature,
  roomsFeature,
  platformFeature,
  payFeature,
  adsFeature,
  mailFeature,
  noticeFeature,
  exchangeCodeFeature,
  inviteFeature,
  returningFeature,
  groupFeature,
  deepLinksFeature,
  fulfilmentFeature,
  storeCardsFeature,
  shopFeature,
  energyFeature,
  giftPacksFeature,
  fundsFeature,
  bankFeature,
  limitGiftFeature,
  energyGuideFeature,
  signInFeature,
  adGiftBoxFeature,
  littleShopFeature,
  campaignGiftFeature,
  scratchPacksFeature,
  passFeature,
  passWindowFeature,
  passPurchaseReminderFeature,
  eventRankFeature,
  rosePassFeature,
  roseOrderFeature,
  taskPassFeature,
  leagueFeature,
  cardsFeature,
  albumFeature,
  cardBoxFeature,
  cardOrderFeature,
  cardGivingFeature,
  cardMarketFeature,
  videoChestFeature,
  wishMergeFeature,
  eventViewsFeature,
  // When items merge, the butterfly event has the first chance to react. So it comes before the
  // other events.
  butterFlyFeature,
  balloonFeature,
  petFeature,
  jigsawFeature,
  scratchFeature,
  workshopFeature,
  dreamFeature,
  cupFeature,
  chefFeature,
  midAutumnFeature,
  spaceTravelFeature,
  halloweenFeature,
  fireflyFeature,
  candyFeature,
  ...ofPlatform,
  dailyResetFeature,
];

export const features = featuresWith(platformFeatures);
