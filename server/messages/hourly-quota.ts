/** Lets each key do something so many times in an hour of the clock. */
export class HourlyQuota {
  private readonly used = new Map<string, number>();
  private hour = 0;

  constructor(private readonly limit: number) {}

  /** Returns false when the key has used up its share. `now` is in seconds. */
  take(key: string, now: number): boolean {
    const hour = Math.floor(now / 3600);
    if (hour !== this.hour) this.used.clear();
    this.hour = hour;
    const used = this.used.get(key) ?? 0;
    if (used >= this.limit) return false;
    this.used.set(key, used + 1);
    return true;
  }
}
