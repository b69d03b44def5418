import { RewardAdSpot } from '../ads/ad-define';

/** The network's id of a place for videos; empty where the build has none. */
export function adUnitOf(spot: RewardAdSpot): string {
  const units = new URLSearchParams(
    (import.meta.env?.BUILD_SDK_AD_UNITS ?? '').replaceAll(',', '&'),
  );
  return units.get(RewardAdSpot[spot]) ?? units.get('*') ?? '';
}
