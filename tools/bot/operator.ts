import type { ScheduleName } from '../../content/calendar';
import { Calendar } from '../../server/calendar';
import { RandomGenerator } from '../../src/core/random-generator';
import type { Account } from './account';
import { Client } from './client';
import type { Copy } from './copies';
import type { SessionServer, Stored } from './servers';
import type { World } from './world';

/** What the server had stored at one moment. */
export interface Backup {
  /** In the world's milliseconds. */
  readonly time: number;
  readonly stored: Stored;
  /** What the bot knows of that. */
  readonly known: ReadonlyMap<Account, { copy: Copy | undefined; paid: ReadonlySet<string> }>;
}

/** Runs the session's server, as its host does. */
export class Operator {
  /**
   * When the host last closed all runs of activities, or forgot them together with the calendar that
   * they came from, in the world's milliseconds.
   */
  closedAt = Number.NEGATIVE_INFINITY;
  /** When the server was last given other runs for the time to come. */
  calendarSince = Number.NEGATIVE_INFINITY;
  /** From a backup until it was restored: the server knows nothing of what came in between. */
  private readonly gaps: { readonly from: number; readonly until: number }[] = [];
  /** In place of the regular calendar; the setting `EVENTS` knows nothing of the last start. */
  private calendar: ((now: number) => Calendar) | undefined;
  /** The server's chance goes on after a restart. */
  private readonly random: RandomGenerator;
  private uidsDrawn = 0;

  constructor(
    readonly server: SessionServer,
    private readonly world: World,
    private readonly seed: number,
    events: readonly ScheduleName[] | undefined,
  ) {
    if (events) this.calendar = (now) => Calendar.openingToday(events, now);
    this.random = new RandomGenerator(seed + 2_000_000);
  }

  /** What the server has stored outlives it, and nothing else does. */
  restart(): Promise<void> {
    const calendar = this.calendar?.(this.world.now / 1000);
    if (calendar === Calendar.empty) this.closedAt = this.world.now;
    return this.server.start({
      standIns: true,
      clock: () => this.world.now,
      calendar,
      random: () => this.random.random(),
      drawUid: () => 1e8 + this.seed + this.uidsDrawn++,
    });
  }

  restartWithCalendar(calendar: Operator['calendar']): Promise<void> {
    this.calendar = calendar;
    this.calendarSince = this.world.now;
    return this.restart();
  }

  /** Whether the server has forgotten what came at that time. */
  hasForgotten(time: number): boolean {
    return this.gaps.some(({ from, until }) => from <= time && time < until);
  }

  get wasRestored(): boolean {
    return this.gaps.length > 0;
  }

  backUp(accounts: readonly Account[]): Backup {
    const known = new Map(
      accounts.map((account) => {
        const { copies, settlements } = account;
        return [account, { copy: copies.onServer, paid: settlements.paid }];
      }),
    );
    return { time: this.world.now, stored: this.server.backUp(), known };
  }

  /** All that came after the backup is gone from the server. */
  async restore({ time, stored, known }: Backup, accounts: readonly Account[]): Promise<void> {
    await this.server.restore(stored);
    for (const account of accounts) {
      const { copy, paid } = known.get(account) ?? {};
      account.copies.restore(copy);
      account.settlements.restore(paid);
    }
    // With `EVENTS`, each start brings another calendar.
    if (time < this.calendarSince || this.calendar) this.closedAt = this.world.now;
    this.gaps.push({ from: time, until: this.world.now });
    await this.restart();
    // Other players come at once, whose runs the server remembers before its calendar changes again.
    await new Client(this.server).requestGameVersion();
  }
}
