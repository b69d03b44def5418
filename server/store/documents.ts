import { StoreError } from './store-error';
import type { Transaction } from './transaction';
import type { View } from './views';

/** Values of one kind, stored as JSON by id: a player's id for what each player has of his own. */
export class Documents<T> {
  /** `kind` is a part of the stored keys: it can never change, and no two kinds may share it. */
  constructor(private readonly kind: string) {}

  async get(transaction: Transaction, id: string): Promise<T | null> {
    const bytes = await transaction.read(this.key(id));
    return bytes && parseJson<T>(bytes);
  }

  /**
   * As after the restore of an older backup, a damaged one counts as missing: for all that a player
   * could go on without, and what others need as well.
   */
  async getIfIntact(transaction: Transaction, id: string): Promise<T | null> {
    try {
      return await this.get(transaction, id);
    } catch (error) {
      if (error instanceof StoreError) return null;
      throw error;
    }
  }

  put(transaction: Transaction, id: string, value: T): void {
    transaction.write(this.key(id), toJson(value));
  }

  remove(transaction: Transaction, id: string): void {
    transaction.remove(this.key(id));
  }

  /** All whose ids begin with `prefix`. */
  removeAll(transaction: Transaction, prefix: string): Promise<void> {
    return transaction.removeAll(this.key(prefix));
  }

  /** The first of those whose ids begin with `prefix`, by id. Others may change them meanwhile. */
  async list(transaction: Transaction, prefix: string, limit: number): Promise<T[]> {
    const found = await transaction.peekAll(this.key(prefix), limit);
    return [...found.values()].map(parseJson<T>);
  }

  /** The ids that begin with `prefix` and follow `after`, by id: for more than can be done at once. */
  async listIds(
    transaction: Transaction,
    prefix: string,
    limit: number,
    after?: string,
  ): Promise<string[]> {
    const last = after === undefined ? '' : this.key(after);
    const keys = await transaction.peekKeys(this.key(prefix), limit, last);
    return keys.map((key) => key.slice(this.kind.length + 1));
  }

  /**
   * What `make` begins and all documents with ids `{folder}!{name}` are then added to. It stays in memory
   * and follows the commits, for all requests together. One that doesn't fit is made anew.
   */
  view<V extends View<T>>(
    transaction: Transaction,
    folder: string,
    make: () => V,
    fits: (view: V) => boolean = () => true,
  ): Promise<V> {
    return transaction.view(this.key(`${folder}!`), make, fits);
  }

  private key(id: string): string {
    return `${this.kind}!${id}`;
  }
}

const decoder = new TextDecoder();

export const parseJson = <T>(bytes: Uint8Array): T => JSON.parse(decoder.decode(bytes));

export const toJson = (value: unknown): Uint8Array => Buffer.from(JSON.stringify(value));
