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
  /** When the backup was made, in the world's milliseconds. */
  readonly time: number;
  readonly stored: Stored;
  /**
   * For each account, what the bot knew at that time about the stored data: the copy of the record,
   * and the expected changes that the server had made.
   */
  readonly known: ReadonlyMap<
    Account,
    { copy: Copy | undefined; madeChanges: ReadonlySet<string> }
  >;
}

/** Runs the session's server, as a human operator would. */
export class Operator {
  /**
   * When all runs of live events last ended early, in the world's milliseconds. That happens when
   * the operator closes them, or when the server forgets them together with their calendar.
   */
  closedAt = Number.NEGATIVE_INFINITY;
  /** When the server last got another calendar, in the world's milliseconds. */
  calendarSince = Number.NEGATIVE_INFINITY;
  /**
   * Periods that the server has forgotten. Each begins when a backup was made, and ends when that
   * backup was restored.
   */
  private readonly gaps: { readonly from: number; readonly until: number }[] = [];
  /**
   * Creates the calendar at each start of the server, without regard to earlier starts, as the
   * setting `EVENTS` does. Undefined while the server uses its regular calendar.
   */
  private calendar: ((now: number) => Calendar) | undefined;
  /** The server's random numbers. They continue after a restart. */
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

  /** Restarts the server. It only remembers what it has stored. */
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

  /** Whether a restore has made the server forget what happened at this time. */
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
        return [account, { copy: copies.onServer, madeChanges: settlements.madeChanges }];
      }),
    );
    return { time: this.world.now, stored: this.server.backUp(), known };
  }

  /** Restores a backup. The server forgets everything that came later. */
  async restore({ time, stored, known }: Backup, accounts: readonly Account[]): Promise<void> {
    await this.server.stopAndRestore(stored);
    for (const account of accounts) {
      const { copy, madeChanges } = known.get(account) ?? {};
      account.copies.noteServerRestore(copy);
      account.settlements.noteServerRestore(madeChanges);
    }
    // With any calendar but the regular one, each start of the server begins new runs of the live
    // events, which ends the old runs.
    if (time < this.calendarSince || this.calendar) this.closedAt = this.world.now;
    this.gaps.push({ from: time, until: this.world.now });
    await this.restart();
    // Sends a request, as other players would do at once. It makes the server store its current
    // runs before the calendar changes again.
    await new Client(this.server).requestGameVersion();
  }
}
