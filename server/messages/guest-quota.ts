import { siteOf } from '../sender-address';

/** So many networks of a site can use up their shares. Mobile networks have thousands of phones in one. */
const NETWORKS_PER_SITE = 10;

/** Lets each address bring so many new players in an hour of the clock. */
export class GuestQuota {
  private readonly used = new Map<string, number>();
  private hour = 0;
  /** The operator knows of this hour. */
  private hasWarned = false;

  constructor(private readonly limit: number) {}

  /** Returns false when the address has used up its share. `now` is in seconds. */
  tryAdmit(address: string, now: number): boolean {
    const hour = Math.floor(now / 3600);
    if (hour !== this.hour) {
      this.used.clear();
      this.hasWarned = false;
    }
    this.hour = hour;
    const shares: [network: string, share: number][] = [[address, this.limit]];
    const site = siteOf(address);
    if (site) shares.push([site, this.limit * NETWORKS_PER_SITE]);
    if (shares.some(([network, share]) => this.usedBy(network) >= share)) {
      this.warnOncePerHour();
      return false;
    }
    for (const [network] of shares) this.used.set(network, this.usedBy(network) + 1);
    return true;
  }

  private usedBy(network: string): number {
    return this.used.get(network) ?? 0;
  }

  private warnOncePerHour(): void {
    if (this.hasWarned) return;
    this.hasWarned = true;
    console.warn(
      `${this.limit} new players came from one address, and more can't join within this hour. ` +
        'Set BEHIND_PROXY=1 if it is your proxy, or else raise GUESTS_PER_HOUR.',
    );
  }
}
