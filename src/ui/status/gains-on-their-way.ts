import type { ResourceType } from '../../player/resource-type';

/** Says which share, 0 to 1, has arrived. */
export type Arrival = (share: number) => void;

/** What the record has already, and the player is still to see arriving. */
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
