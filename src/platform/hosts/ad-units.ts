import { RewardAdSpot } from '../ads/ad-define';

/** In seconds; shorter than the ad front waits, so that no video starts after it has given up. */
export const LOAD_PATIENCE = 20;
/** Seconds from a video's first picture until a host that says nothing more is given up on. */
export const VIDEO_PATIENCE = 300;

/** The network's id of a place for videos; empty where the build has none. */
export function adUnitOf(spot: RewardAdSpot): string {
  const units = new URLSearchParams(
    (import.meta.env?.BUILD_SDK_AD_UNITS ?? '').replaceAll(',', '&'),
  );
  return units.get(RewardAdSpot[spot]) ?? units.get('*') ?? '';
}
