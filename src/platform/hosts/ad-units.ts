import { RewardAdSpot } from '../ads/ad-define';
import { listedIn } from '../build-settings';

/** The network's id of a place for videos; empty where the build has none. */
export function adUnitOf(spot: RewardAdSpot): string {
  const units = listedIn(import.meta.env?.BUILD_SDK_AD_UNITS);
  return units.get(RewardAdSpot[spot]) ?? units.get('*') ?? '';
}
