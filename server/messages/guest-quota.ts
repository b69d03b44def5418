/** Lets each address bring so many new players in an hour of the clock. */
export class GuestQuota {
  private readonly used = new Map<string, number>();
  private hour = 0;
  /** The operator knows of this hour. */
  private hasTold = false;

  constructor(private readonly limit: number) {}

  /** Returns false when the address has used up its share. `now` is in seconds. */
  take(address: string, now: number): boolean {
    const hour = Math.floor(now / 3600);
    if (hour !== this.hour) {
      this.used.clear();
      this.hasTold = false;
    }
    this.hour = hour;
    const used = this.used.get(address) ?? 0;
    if (used >= this.limit) {
      this.tell();
      return false;
    }
    this.used.set(address, used + 1);
    return true;
  }

  private tell(): void {
    if (this.hasTold) return;
    this.hasTold = true;
    console.warn(
      `${this.limit} new players came from one address, and more can't join within this hour. ` +
        'Set BEHIND_PROXY=1 if it is your proxy, or else raise GUESTS_PER_HOUR.',
    );
  }
}
