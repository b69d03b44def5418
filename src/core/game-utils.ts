import { clock, random } from '../engine';
import { buildKind } from './build-kind';
import { formatTimeWithoutUnit } from './durations';

export class GameUtils {
  /** Whether this build is for developers and testers, not for players. */
  static isTest(): boolean {
    return !buildKind.release;
  }

  /** Returns 32 lower-case hex digits. The 13th is "4", and the 17th is between "8" and "f". */
  static UUID(): string {
    // The time is negative if a phone has lost its date and shows one before 1970.
    let time = Math.abs(clock.wallTime());
    return 'xxxxxxxxxxxx4xxxyxxxxxxxxxxxxxxx'.replace(/[xy]/g, (place) => {
      const digit = Math.floor((time + 16 * random.next()) % 16);
      time = Math.floor(time / 16);
      return (place === 'x' ? digit : 8 + (digit % 8)).toString(16);
    });
  }

  /** Turns "MainView" into "main_view". Each capital letter begins a new word. */
  static camelCaseToUnderScore(text: string): string {
    return text.replace(/[A-Z]/g, (letter) => `_${letter.toLowerCase()}`).replace(/^_/, '');
  }

  static clamp(value: number, low: number, high: number): number {
    return Math.min(Math.max(value, low), high);
  }

  /**
   * Returns a whole number in [0, a), or in [a, exclusiveEnd) if `exclusiveEnd` is given. Returns 0
   * if `exclusiveEnd` is below `a`.
   */
  static randomInt(a: number, exclusiveEnd?: number): number {
    if (exclusiveEnd === undefined) return Math.floor(random.next() * a);
    return exclusiveEnd < a ? 0 : a + Math.floor(random.next() * (exclusiveEnd - a));
  }

  /** Returns "05:03", or "01:05:03" from one hour on. */
  static formatSeconds(seconds: number): string {
    return formatTimeWithoutUnit(seconds);
  }
}
