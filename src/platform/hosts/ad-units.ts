import { RewardAdSpot } from '../ads/ad-define';
import { parseListSetting } from '../build-settings';

/** Returns the id of the ad network's unit for this spot. Empty if the build has none. */
export function getAdUnitId(spot: RewardAdSpot): string {
  const units = parseListSetting(import.meta.env?.BUILD_SDK_AD_UNITS);
  return units.get(RewardAdSpot[spot]) ?? units.get('*') ?? '';
}
