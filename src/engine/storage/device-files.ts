import type { FileStore } from '../host/host';
import { MemoryFiles } from './memory';

const STORE = 'files';

/**
 * Number of half seconds in which the browser has to answer. Storing a large file may take a weak
 * phone longer than reading one.
 */
const TIMEOUT = { readonly: 4, readwrite: 20 };

/**
 * Files in a browser's IndexedDB. They are kept in memory instead if the browser forbids IndexedDB
 * or doesn't answer. Some browsers don't answer until they are restarted.
 */
export class DeviceFiles implements FileStore {
  private opening: Promise<IDBDatabase | null> | null = null;
  private readonly memory = new MemoryFiles();

  constructor(private readonly name: string) {}

  async read(path: string): Promise<Uint8Array | null> {
    const inMemory = () => this.memory.read(path);
    const bytes: unknown = await this.transactOrUseMemory(
      'readonly',
      (store) => store.get(path),
      inMemory,
    );
    return bytes instanceof Uint8Array ? bytes : null;
  }

  write(path: string, bytes: Uint8Array): Promise<void> {
    const inMemory = () => this.memory.write(path, bytes);
    return this.transactOrUseMemory('readwrite', (store) => store.put(bytes, path), inMemory);
  }

  remove(path: string): Promise<void> {
    const inMemory = () => this.memory.remove(path);
    return this.transactOrUseMemory('readwrite', (store) => store.delete(path), inMemory);
  }

  list(prefix: string): Promise<string[]> {
    const inMemory = () => this.memory.list(prefix);
    const find = (store: IDBObjectStore) =>
      store.getAllKeys(IDBKeyRange.bound(prefix, `${prefix}\uffff`));
    return this.transactOrUseMemory('readonly', find, inMemory);
  }

  private async transactOrUseMemory<T>(
    mode: keyof typeof TIMEOUT,
    ask: (store: IDBObjectStore) => IDBRequest,
    inMemory: () => Promise<T>,
  ): Promise<T> {
    // Phones close the database while the app is in the background. The next use opens it again.
    const forget = () => {
      this.opening = null;
    };
    this.opening ??= nullIfSilent(TIMEOUT.readonly, openDatabase(this.name, forget));
    const database = await this.opening;
    if (!database) return inMemory();
    try {
      const done = await nullIfSilent(TIMEOUT[mode], transact(database, mode, ask));
      if (done) return done.result;
    } catch (error) {
      forget();
      throw error;
    }
    this.opening = Promise.resolve(null);
    return inMemory();
  }
}

/** Opens the database. Resolves to null if the browser forbids it. */
function openDatabase(name: string, onClose: () => void): Promise<IDBDatabase | null> {
  return new Promise((resolve) => {
    const forbidden = () => resolve(null);
    try {
      const request = indexedDB.open(name, 1);
      request.onupgradeneeded = () => request.result.createObjectStore(STORE);
      request.onerror = forbidden;
      request.onblocked = forbidden;
      request.onsuccess = () => {
        request.result.onclose = onClose;
        resolve(request.result);
      };
    } catch {
      forbidden();
    }
  });
}

/** Resolves when the change is really stored, not only accepted. */
function transact(
  database: IDBDatabase,
  mode: IDBTransactionMode,
  ask: (store: IDBObjectStore) => IDBRequest,
): Promise<IDBRequest> {
  return new Promise((resolve, reject) => {
    const transaction = database.transaction(STORE, mode);
    const request = ask(transaction.objectStore(STORE));
    transaction.oncomplete = () => resolve(request);
    transaction.onabort = () => reject(transaction.error);
  });
}

/**
 * Resolves to null if no answer arrives in time. While the page itself is busy, no answer can
 * arrive, so this time should hardly count. That is why the timeout consists of many short timers.
 */
async function nullIfSilent<T>(halfSeconds: number, answer: Promise<T>): Promise<T | null> {
  let isSilent = true;
  const heard = answer.finally(() => {
    isSilent = false;
  });
  const silence = async (): Promise<null> => {
    for (let step = 0; step < halfSeconds && isSilent; step++) {
      await new Promise((resolve) => setTimeout(resolve, 500));
    }
    return null;
  };
  return Promise.race([heard, silence()]);
}
