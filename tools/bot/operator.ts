import type { ScheduleName } from '../../content/calendar';
import { Calendar } from '../../server/calendar';
import { RandomGenerator } from '../../src/core/random-generator';
import type { Account } from './account';
import type { Copy } from './copies';
import type { SessionServer } from './servers';
import type { World } from './world';

/** What the server had stored at one moment, and what the bot knows of that. */
export interface Backup {
  /** In the world's milliseconds. */
  readonly time: number;
  readonly stored: unknown;
  readonly copies: ReadonlyMap<Account, Copy | undefined>;
}

/** Runs the session's server, as its host does. */
export class Operator {
  /** The server's chance goes on after a restart. */
  private readonly luck: RandomGenerator;
  private uidsDrawn = 0;

  constructor(
    readonly server: SessionServer,
    private readonly world: World,
    private readonly seed: number,
    /** The setting `EVENTS`; without it the regular calendar counts. */
    public events: readonly ScheduleName[] | undefined,
  ) {
    this.luck = new RandomGenerator(seed + 2_000_000);
  }

  /** What the server has stored outlives it, and nothing else does. */
  restart(): Promise<void> {
    return this.server.start({
      standIns: true,
      clock: () => this.world.now,
      // As with the setting, which knows nothing of the last start.
      calendar: this.events && Calendar.running(this.events, this.world.now / 1000),
      random: () => this.luck.random(),
      drawUid: () => 1e8 + this.seed + this.uidsDrawn++,
    });
  }

  async backUp(accounts: readonly Account[]): Promise<Backup> {
    const stored = await this.server.backUp();
    const copies = new Map(accounts.map((account) => [account, account.copies.onServer]));
    return { time: this.world.now, stored, copies };
  }

  /** All that came after the backup is gone from the server. */
  async restore({ stored, copies }: Backup, accounts: readonly Account[]): Promise<void> {
    await this.server.restore(stored);
    for (const account of accounts) account.copies.onServer = copies.get(account);
    await this.restart();
  }
}
