import { RewardAdSpot } from '../ads/ad-define';
import { parseListSetting } from '../build-settings';

/** The network's id of a place for videos; empty where the build has none. */
export function getAdUnitId(spot: RewardAdSpot): string {
  const units = parseListSetting(import.meta.env?.BUILD_SDK_AD_UNITS);
  return units.get(RewardAdSpot[spot]) ?? units.get('*') ?? '';
}
