import type { RandomGenerator } from '../../src/core/random-generator';
import type { Move } from './feature';
import type { Fate } from './phone';
import type { Session } from './session';

/** The chance that a move meets a fault. */
const CHANCE = { common: 1 / 12, rare: 1 / 2 };
/** A kill comes within so many seconds, so that it finds the move half done or just saved. */
const KILL_WITHIN = 2.5;

/** All that can go wrong round a game, by chance and at the worst moment. */
export class FaultInjector {
  /** What becomes of the next requests. */
  private readonly fates: Fate[] = [];
  /** Until then nothing reaches the server, in the world's milliseconds. */
  private offlineUntil = 0;
  private lastCut = Number.NEGATIVE_INFINITY;

  private readonly faults = Object.entries<() => unknown>({
    'requests are lost': () => this.doom('lost'),
    'replies are lost': () => this.doom('unanswered'),
    'replies are slow': () => this.doom('slow'),
    'replies are cut off': () => this.doom('cut'),
    'the network is gone': () => this.goOffline(),
    'the server restarts': () => this.session.restartServer(),
    'the app is killed': () => {
      const { phone, driver } = this.session;
      phone.killAtFrame = this.below(KILL_WITHIN / Math.min(driver.frame, 1));
    },
    'the app is killed while it saves': () => {
      this.session.phone.killAtWrite = this.below(6);
    },
    "the phone's clock jumps": () => this.turnClock(),
    "the phone's clock jumps in its sleep": () => {
      this.session.world.onWake = () => {
        this.turnClock();
        this.goOffline();
      };
    },
  });

  constructor(
    private readonly session: Session,
    private readonly random: RandomGenerator,
  ) {
    const { phone, world } = session;
    phone.fateOf = () => {
      const fate = world.now < this.offlineUntil ? 'lost' : (this.fates.shift() ?? 'fine');
      if (fate === 'cut') this.lastCut = world.now;
      return fate;
    };
  }

  /** Perhaps lets something go wrong for this move, and returns what. */
  async strike({ name }: Move): Promise<string | undefined> {
    const chance = this.session.tally.isRare(name) ? CHANCE.rare : CHANCE.common;
    if (this.random.random() >= chance) return undefined;
    const [fault, inject] = this.faults[this.below(this.faults.length)] ?? [];
    await inject?.();
    return fault;
  }

  /** The game may well complain of a bad network. */
  explains(error: string): boolean {
    // A reply that is cut between two fields can be read, but lacks its id or its signature.
    const wasCut = this.session.world.now - this.lastCut < 2000;
    if (wasCut && /(msgId|sign) invalid/.test(error)) return true;
    return /NetworkError|Game network prepare failed|can't be (read|loaded)|is cut off/.test(error);
  }

  /** Calls off all that is still to come. */
  clear(): void {
    this.fates.length = 0;
    this.offlineUntil = 0;
    const { phone, world } = this.session;
    world.onWake = null;
    phone.killAtWrite = phone.killAtFrame = Number.POSITIVE_INFINITY;
  }

  private doom(fate: Fate): void {
    for (let left = 1 + this.below(4); left > 0; left--) this.fates.push(fate);
  }

  private goOffline(): void {
    this.offlineUntil = this.session.world.now + this.below(600) * 1000;
  }

  /** It is up to two days wrong from now on, either way. */
  private turnClock(): void {
    this.session.world.phoneClockError = (this.below(97) - 48) * 3_600_000;
  }

  private below(limit: number): number {
    return Math.floor(this.random.random() * limit);
  }
}
