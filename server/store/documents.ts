import { StoreError } from './store-error';
import type { Transaction } from './transaction';
import type { View } from './views';

/** Stores JSON values of one kind by id. Data of a single player has the player's id. */
export class Documents<T> {
  /** `kind` is part of the stored keys, so it must be unique and must never change. */
  constructor(private readonly kind: string) {}

  async get(transaction: Transaction, id: string): Promise<T | null> {
    const bytes = await transaction.read(this.key(id));
    return bytes && parseJson<T>(bytes);
  }

  /**
   * Like `get`, but returns null for a damaged document instead of throwing. Use it for data that a
   * player can do without, and for data that several players share, because an error would affect
   * them all.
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

  removeAll(transaction: Transaction, prefix: string): Promise<void> {
    return transaction.removeAll(this.key(prefix));
  }

  /**
   * Returns up to `limit` documents whose ids begin with `prefix`, in the order of their ids.
   * Damaged documents are left out. Other requests may change the documents in the meantime without
   * a conflict.
   */
  async list(transaction: Transaction, prefix: string, limit: number): Promise<T[]> {
    const found = await transaction.peekAll(this.key(prefix), limit);
    return [...found.values()].map(parseJson<T>);
  }

  /**
   * Returns up to `limit` ids that begin with `prefix` and follow `after`, in order. Use it to go
   * through more documents than one transaction can handle.
   */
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
   * Returns a value that is calculated from all documents with ids `{folder}!{name}`: `make`
   * creates it, and then all documents are added to it. It stays in memory, is updated with each
   * commit and is shared by all requests. It is made again if `fits` returns false for it.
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
