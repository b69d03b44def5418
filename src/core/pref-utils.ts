import { host } from '../engine';

/**
 * Short texts, numbers and flags that the device stores. If its storage is full or forbidden, new
 * values last only until the game is closed.
 */
export class Preferences {
  /**
   * `storageKeyOf` can add the player's id to a key, so that each player on the device has values
   * of their own.
   */
  constructor(private readonly storageKeyOf: (key: string) => string) {}

  getInt(key: string, fallback: number): number {
    const text = this.read(key);
    const value = text === null || text === '' ? Number.NaN : Number(text);
    return Number.isNaN(value) ? fallback : value;
  }
  setInt(key: string, value: number): void {
    this.setString(key, String(value));
  }

  getBool(key: string, fallback: boolean): boolean {
    const text = this.read(key);
    return text === null ? fallback : text === 'true';
  }
  setBool(key: string, value: boolean): void {
    this.setString(key, String(value));
  }

  getString<T extends string | null>(key: string, fallback: T): string | T {
    return this.read(key) ?? fallback;
  }
  /** Returns whether the value will still be there after a restart. */
  setString(key: string, value: string): boolean {
    return host().preferences.write(this.storageKeyOf(key), value);
  }

  clearData(key: string): void {
    host().preferences.remove(this.storageKeyOf(key));
  }

  /**
   * Deletes all saved values on the device, including those of other players, except for keys that
   * `isKept` accepts.
   */
  clearAll(isKept: (key: string) => boolean = () => false): void {
    for (const key of host().preferences.keys()) if (!isKept(key)) host().preferences.remove(key);
  }

  private read(key: string): string | null {
    return host().preferences.read(this.storageKeyOf(key));
  }
}

/**
 * Settings and notes that belong to the device, whoever plays on it. Those of a single player
 * belong in `PlayerPrefs`.
 */
export const PrefUtils = new Preferences((key) => key);
