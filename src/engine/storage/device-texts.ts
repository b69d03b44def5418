import type { TextStore } from '../host/host';

/**
 * The part of a browser's `Storage` that is used here. Every call may throw, because the storage is
 * full, forbidden or switched off.
 */
export type Shelf = Pick<Storage, 'getItem' | 'setItem' | 'removeItem' | 'key' | 'length'>;

/**
 * Texts in a browser's storage, which may refuse them. Refused texts are remembered until the app
 * ends, so every text that was written can be read again. The result of `write` says whether the
 * text survives a restart.
 */
export class DeviceTexts implements TextStore {
  /** Texts that the storage failed to write. Null marks a text that it failed to remove. */
  private readonly refused = new Map<string, string | null>();

  /**
   * Keys in the storage begin with `prefix`, so that the texts of other programs are left alone.
   */
  constructor(
    private readonly shelf: () => Shelf,
    private readonly prefix: string,
  ) {}

  get isForbidden(): boolean {
    return this.tryShelf((shelf) => shelf.length) === null;
  }

  read(key: string): string | null {
    const remembered = this.refused.get(key);
    if (remembered !== undefined) return remembered;
    return this.tryShelf((shelf) => shelf.getItem(this.prefix + key)) ?? null;
  }

  write(key: string, text: string): boolean {
    const isStored = this.tryShelf((shelf) => {
      shelf.setItem(this.prefix + key, text);
      return true;
    });
    if (isStored) this.refused.delete(key);
    else this.refused.set(key, text);
    return isStored ?? false;
  }

  remove(key: string): void {
    const gone = this.tryShelf((shelf) => {
      shelf.removeItem(this.prefix + key);
      return true;
    });
    if (gone) this.refused.delete(key);
    else this.refused.set(key, null);
  }

  keys(): string[] {
    const keys = new Set(this.tryShelf((shelf) => this.listKeys(shelf)) ?? []);
    for (const [key, text] of this.refused) {
      if (text === null) keys.delete(key);
      else keys.add(key);
    }
    return [...keys];
  }

  private listKeys(shelf: Shelf): string[] {
    const keys: string[] = [];
    for (let i = 0; i < shelf.length; i++) {
      const key = shelf.key(i);
      if (key?.startsWith(this.prefix)) keys.push(key.slice(this.prefix.length));
    }
    return keys;
  }

  private tryShelf<T>(use: (shelf: Shelf) => T): T | null {
    try {
      return use(this.shelf());
    } catch {
      return null;
    }
  }
}
