import { host } from '../engine';

/**
 * What the game remembers on the device besides the player's record. A value is there at the next
 * read and after a restart; a full or forbidden store costs the restart only.
 */
export class PrefUtils {
  static getInt(key: string, fallback: number): number {
    const text = host().preferences.read(key);
    const value = text === null || text === '' ? Number.NaN : Number(text);
    return Number.isNaN(value) ? fallback : value;
  }
  static setInt(key: string, value: number): void {
    host().preferences.write(key, String(value));
  }

  static getBool(key: string, fallback: boolean): boolean {
    const text = host().preferences.read(key);
    return text === null ? fallback : text === 'true';
  }
  static setBool(key: string, value: boolean): void {
    host().preferences.write(key, String(value));
  }

  static getString<T extends string | null>(key: string, fallback: T): string | T {
    return host().preferences.read(key) ?? fallback;
  }
  /** Returns whether it will be there after a restart. */
  static setString(key: string, value: string): boolean {
    return host().preferences.write(key, value);
  }

  static clearData(key: string): void {
    host().preferences.remove(key);
  }

  static clearAll(): void {
    for (const key of host().preferences.keys()) host().preferences.remove(key);
  }
}
