import type { ResourceType } from '../../player/resource-type';

/** Called with the share of a gain, from 0 to 1, that has arrived at its counter so far. */
export type ReportArrival = (share: number) => void;

/**
 * Amounts that the player already owns, but that the counters don't show yet. They are added to the
 * counters when the player sees them arrive there.
 */
export class GainsOnTheirWay {
  private readonly amounts = new Map<ResourceType, number>();

  amountOnItsWay(type: ResourceType): number {
    return this.amounts.get(type) ?? 0;
  }

  add(type: ResourceType, whole: number): ReportArrival {
    let left = 0;
    const keep = (rest: number) => {
      this.amounts.set(type, this.amountOnItsWay(type) + rest - left);
      left = rest;
    };
    keep(whole);
    return (share) => keep(Math.min(Math.round(whole * (1 - share)), left));
  }
}
