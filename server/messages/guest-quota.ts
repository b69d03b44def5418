import { ipv6SitePrefix } from '../sender-address';

/**
 * Limit for a site (the networks of one company or operator, see `ipv6SitePrefix`), as a multiple
 * of the limit for one address. It is high, because a mobile operator can have thousands of phones
 * in one site.
 */
const NETWORKS_PER_SITE = 10;

/** Limits how many new players can join from one address in each hour of the clock. */
export class GuestQuota {
  private readonly used = new Map<string, number>();
  private hour = 0;
  /** Whether the operator was warned in this hour. */
  private hasWarned = false;

  constructor(private readonly limit: number) {}

  /**
   * Counts a new player from this address. Returns false if the address has reached its limit.
   * `now` is in seconds.
   */
  tryAdmitNewPlayer(address: string, now: number): boolean {
    const hour = Math.floor(now / 3600);
    if (hour !== this.hour) {
      this.used.clear();
      this.hasWarned = false;
    }
    this.hour = hour;
    const shares: [network: string, share: number][] = [[address, this.limit]];
    const site = ipv6SitePrefix(address);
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
      `${this.limit} new players came from one address, so no more can join from there within this hour. ` +
        'If that is your proxy, set BEHIND_PROXY=1. Otherwise raise GUESTS_PER_HOUR if they are real players.',
    );
  }
}
