import type { ResourceType } from '../../player/resource-type';

/** Reports the share of a gain, from 0 to 1, that has arrived at its counter. */
export type Arrival = (share: number) => void;

/**
 * Amounts that the player's record already contains, but that the player has yet to see arriving at
 * the counters.
 */
export class GainsOnTheirWay {
  private readonly amounts = new Map<ResourceType, number>();

  amountOf(type: ResourceType): number {
    return this.amounts.get(type) ?? 0;
  }

  add(type: ResourceType, whole: number): Arrival {
    let left = 0;
    const keep = (rest: number) => {
      this.amounts.set(type, this.amountOf(type) + rest - left);
      left = rest;
    };
    keep(whole);
    return (share) => keep(Math.min(Math.round(whole * (1 - share)), left));
  }
}
