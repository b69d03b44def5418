import type { RandomGenerator } from '../../src/core/random-generator';
import type { Life } from './life';
import type { Fate } from './phone';

/** Of so many moves one meets some trouble. */
const RARITY = 12;

/** All that can go wrong round a game, by chance and at the worst moment. */
export class Troubles {
  private readonly kinds: readonly (readonly [what: string, strike: () => unknown])[];
  /** What becomes of the next requests. */
  private readonly fates: Fate[] = [];
  /** Until then nothing reaches the server, in the world's milliseconds. */
  private offlineUntil = 0;

  constructor(
    private readonly life: Life,
    private readonly chance: RandomGenerator,
  ) {
    const { phone, world } = life;
    phone.fateOf = () => (world.now < this.offlineUntil ? 'lost' : (this.fates.shift() ?? 'fine'));
    this.kinds = [
      ['requests get lost', () => this.meet('lost')],
      ['replies get lost', () => this.meet('unanswered')],
      ['the line is slow', () => this.meet('slow')],
      ['replies are cut off', () => this.meet('cut')],
      [
        'there is no network',
        () => {
          this.offlineUntil = world.now + this.choose(600) * 1000;
        },
      ],
      ['the server starts anew', () => life.restartServer()],
      [
        'the app is killed',
        () => {
          phone.killAtFrame = this.choose(60);
        },
      ],
      [
        'the app is killed while it saves',
        () => {
          phone.killAtWrite = this.choose(12);
        },
      ],
      [
        "the phone's clock jumps",
        () => {
          world.phoneError = (this.choose(2000) - 1000) * 3_600_000;
        },
      ],
    ];
  }

  async strike(): Promise<void> {
    if (this.choose(RARITY) > 0) return;
    const [what, strike] = this.kinds[this.choose(this.kinds.length)] ?? [];
    this.life.tellTrouble(what ?? '');
    await strike?.();
  }

  /** The game may well complain of a bad line. */
  explain(error: string): boolean {
    return /NetworkError|Game network prepare failed|can't be read|is cut off/.test(error);
  }

  /** The world is kind again. */
  end(): void {
    this.fates.length = 0;
    this.offlineUntil = 0;
    const never = { killAtWrite: Number.POSITIVE_INFINITY, killAtFrame: Number.POSITIVE_INFINITY };
    Object.assign(this.life.phone, never);
  }

  private meet(fate: Fate): void {
    for (let left = 1 + this.choose(4); left > 0; left--) this.fates.push(fate);
  }

  private choose(count: number): number {
    return Math.floor(this.chance.random() * count);
  }
}
