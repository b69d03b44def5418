import type { FileStore } from '../host/host';
import { MemoryFiles } from './memory';

/** Files in a browser's IndexedDB; in memory where the browser forbids it. */
export class DeviceFiles implements FileStore {
  private opening: Promise<IDBDatabase | null> | null = null;
  private readonly memory = new MemoryFiles();

  constructor(private readonly name: string) {}

  async read(path: string): Promise<Uint8Array | null> {
    const database = await this.open();
    if (!database) return this.memory.read(path);
    const bytes = await this.use(database, 'readonly', (store) => store.get(path));
    return bytes instanceof Uint8Array ? bytes : null;
  }

  async write(path: string, bytes: Uint8Array): Promise<void> {
    const database = await this.open();
    if (!database) return this.memory.write(path, bytes);
    await this.use(database, 'readwrite', (store) => store.put(bytes, path));
  }

  async remove(path: string): Promise<void> {
    const database = await this.open();
    if (!database) return this.memory.remove(path);
    await this.use(database, 'readwrite', (store) => store.delete(path));
  }

  async list(prefix: string): Promise<string[]> {
    const database = await this.open();
    if (!database) return this.memory.list(prefix);
    const range = IDBKeyRange.bound(prefix, `${prefix}\uffff`);
    return (await this.use(database, 'readonly', (store) => store.getAllKeys(range))) as string[];
  }

  private open(): Promise<IDBDatabase | null> {
    this.opening ??= new Promise((resolve) => {
      const forbidden = () => resolve(null);
      try {
        const request = indexedDB.open(this.name, 1);
        request.onupgradeneeded = () => request.result.createObjectStore(STORE);
        request.onerror = forbidden;
        request.onblocked = forbidden;
        request.onsuccess = () => {
          // Phones close it in the background: the next use opens it again.
          request.result.onclose = () => {
            this.opening = null;
          };
          resolve(request.result);
        };
      } catch {
        forbidden();
      }
    });
    return this.opening;
  }

  /** Settles when the change is really stored, not only accepted. */
  private use<T>(
    database: IDBDatabase,
    mode: IDBTransactionMode,
    ask: (store: IDBObjectStore) => IDBRequest<T>,
  ): Promise<T> {
    return new Promise((resolve, reject) => {
      const fail = (error: unknown) => {
        this.opening = null;
        reject(error);
      };
      try {
        const transaction = database.transaction(STORE, mode);
        const request = ask(transaction.objectStore(STORE));
        transaction.oncomplete = () => resolve(request.result);
        transaction.onabort = () => fail(transaction.error);
      } catch (error) {
        fail(error);
      }
    });
  }
}

const STORE = 'files';
