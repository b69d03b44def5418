import { activitiesFeature } from '../activities/feature';
import { boardRulesFeature } from '../board/model/feature';
import { boardScreensFeature } from '../board/view/feature';
import type { Feature } from '../core/define-feature';
import { coreFeature } from '../core/feature';
import { adsFeature } from '../platform/ads/feature';
import { platformFeature } from '../platform/feature';
import { payFeature } from '../platform/pay/feature';
import { dailyResetFeature, playerFeature } from '../player/feature';
import { roomsFeature } from '../rooms/feature';
import { energyFeature } from '../store/energy/feature';
import { fulfilmentFeature } from '../store/fulfilment/feature';
import { ordersFeature } from '../tasks/feature';
import { viewsFeature } from '../ui/feature';
import { mainScreenFeature } from '../ui/main-screen-feature';
import { startFeature } from './start-feature';

/** The game. Services are created, and the listeners of a hook are called, in this order. */
export const features: readonly Feature[] = [
  coreFeature,
  viewsFeature,
  playerFeature,
  startFeature,
  mainScreenFeature,
  boardRulesFeature,
  boardScreensFeature,
  ordersFeature,
  activitiesFeature,
  roomsFeature,
  platformFeature,
  payFeature,
  adsFeature,
  fulfilmentFeature,
  energyFeature,
  dailyResetFeature,
];
