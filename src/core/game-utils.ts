import { clock, random } from '../engine';
import { buildKind } from './build-kind';
import { formatTimeWithoutUnit } from './durations';

export class GameUtils {
  static isTest(): boolean {
    return !buildKind.release;
  }

  /** 32 lower-case hex digits; the 13th is "4", the 17th "8" to "f". */
  static UUID(): string {
    // Before 1970 on a phone that has lost its time.
    let time = Math.abs(clock.wallTime());
    return 'xxxxxxxxxxxx4xxxyxxxxxxxxxxxxxxx'.replace(/[xy]/g, (place) => {
      const digit = Math.floor((time + 16 * random.next()) % 16);
      time = Math.floor(time / 16);
      return (place === 'x' ? digit : 8 + (digit % 8)).toString(16);
    });
  }

  /** "MainView" → "main_view"; each capital begins a word. */
  static camelCaseToUnderScore(text: string): string {
    return text.replace(/[A-Z]/g, (letter) => `_${letter.toLowerCase()}`).replace(/^_/, '');
  }

  static clamp(value: number, low: number, high: number): number {
    return Math.min(Math.max(value, low), high);
  }

  /** In [0, a), or in [a, b); 0 when b lies below a. */
  static randomInt(a: number, b?: number): number {
    if (b === undefined) return Math.floor(random.next() * a);
    return b < a ? 0 : a + Math.floor(random.next() * (b - a));
  }

  /** "05:03", or "01:05:03" from an hour on. */
  static formatSeconds(seconds: number): string {
    return formatTimeWithoutUnit(seconds);
  }
}
