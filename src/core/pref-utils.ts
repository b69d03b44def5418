import { host } from '../engine';

/**
 * Short texts, numbers and flags that the device keeps. A value is there at the next read and after
 * a restart; a full or forbidden store costs the restart only.
 */
export class Preferences {
  /** `place`: where the value of a key lies in the device's storage. */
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
  /** Returns whether it will be there after a restart. */
  setString(key: string, value: string): boolean {
    return host().preferences.write(this.storageKeyOf(key), value);
  }

  clearData(key: string): void {
    host().preferences.remove(this.storageKeyOf(key));
  }

  /** Everything, whoever it belongs to, but the keys that are to stay. */
  clearAll(isKept: (key: string) => boolean = () => false): void {
    for (const key of host().preferences.keys()) if (!isKept(key)) host().preferences.remove(key);
  }

  private read(key: string): string | null {
    return host().preferences.read(this.storageKeyOf(key));
  }
}

/** What the game remembers of the device and of all who play on it: see `PlayerPrefs` for one player. */
export const PrefUtils = new Preferences((key) => key);
