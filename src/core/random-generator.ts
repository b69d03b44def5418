import { random } from '../engine';

const MODULUS = 2 ** 31;

/**
 * A sequence of random numbers that continues after a restart, because its seed is saved with
 * producers and card boxes.
 *
 * It is a linear congruential generator with multiplier 1103515245, increment 12345 and modulus
 * 2^31.
 */
export class RandomGenerator {
  seed: number;

  constructor(seed = 0) {
    this.seed = seed || RandomGenerator.generateSeed();
  }

  /** Returns a number in [0, 1) for the current seed, then moves on to the next seed. */
  random(): number {
    const value = this.seed / MODULUS;
    this.seed = RandomGenerator.updateSeed(this.seed);
    return value;
  }

  static generateSeed(): number {
    return Math.floor(random.next() * MODULUS);
  }

  /** Returns the next seed. A seed of 0 means that there is none yet, and begins a new sequence. */
  static updateSeed(previousSeed: number): number {
    const present = previousSeed || RandomGenerator.generateSeed();
    // The product can have 62 bits, but only the lowest 31 matter.
    return (Math.imul(1103515245, present) + 12345) & (MODULUS - 1);
  }
}
