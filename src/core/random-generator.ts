import { random } from '../engine';

const MODULUS = 2 ** 31;

/**
 * A sequence that goes on across launches: its seed is saved with producers and card boxes.
 * Linear congruential, multiplier 1103515245, increment 12345, modulus 2^31.
 */
export class RandomGenerator {
  seed: number;

  constructor(seed = 0) {
    this.seed = seed || RandomGenerator.generateSeed();
  }

  /** In [0, 1), from the seed before it moves on. */
  random(): number {
    const value = this.seed / MODULUS;
    this.seed = RandomGenerator.updateSeed(this.seed);
    return value;
  }

  static generateSeed(): number {
    return Math.floor(random.next() * MODULUS);
  }

  /** 0 means that there is no seed and starts a fresh one. */
  static updateSeed(seed: number): number {
    const present = seed || RandomGenerator.generateSeed();
    // The product needs 62 bits; its lower 31 are all that counts.
    return (Math.imul(1103515245, present) + 12345) & (MODULUS - 1);
  }
}
