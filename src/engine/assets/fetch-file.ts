import { md5 } from '@noble/hashes/legacy.js';
import { bytesToHex } from '@noble/hashes/utils.js';
import { type FileRequest, type HttpReply, host, NetworkError } from '../host/host';
import { DownloadQueue } from './download-queue';

/** Converts a file's bytes. Throws if they belong to another file or are incomplete. */
export type Parser<T> = (bytes: Uint8Array) => T | Promise<T>;

type Ask = (request: FileRequest) => Promise<HttpReply>;

/**
 * Seconds without any data after which a file is requested again. On a connection of a few kB a
 * second, the first byte may take ten seconds. A longer timeout would delay files whose request was
 * lost on a dead connection.
 */
const SILENCE_TIMEOUT = 15;
const ATTEMPTS = 3;

export const downloadQueue = new DownloadQueue(10, 5);

const askNetwork =
  (url: string): Ask =>
  (request) =>
    host().network.request({ url, ...request });

/** Loads a file from the content server or from another address. */
export function fetchRemote<T>(url: string, parse: Parser<T>): Promise<T> {
  const ask = askNetwork(url);
  // Only the first attempt occupies one of the limited places for downloads. Retries, which bypass
  // the caches, don't. So a few files that hang block the others only until their first attempt has
  // timed out.
  const askInTurn: Ask = (request) =>
    request.bypassCaches ? ask(request) : downloadQueue.run(() => ask(request));
  return fetchFile(url, askInTurn, parse);
}

/** Loads a file that ships with the app. */
export const fetchPackaged = <T>(path: string, parse: Parser<T>): Promise<T> =>
  fetchFile(path, (request) => host().readPackaged(path, request), parse);

/** Loads a script of the page into the browser's cache; see `tools/page/`. */
export const preloadScript = (url: string): Promise<void> =>
  fetchFile(url, askNetwork(url), () => {});

/**
 * Loads any file. If the file arrives incomplete, requests it again past all caches, because a
 * cache may contain a damaged copy, or the first connection may be dead.
 */
async function fetchFile<T>(name: string, ask: Ask, parse: Parser<T>): Promise<T> {
  const load = async (request: FileRequest): Promise<T> => {
    const { status, bytes } = await ask(request);
    if (status !== 200) throw new FileError(`${name}: the server answered ${status}`, status);
    if (isHtml(bytes)) throw new NetworkError('offline', name);
    try {
      return await parse(bytes);
    } catch (cause) {
      throw new FileError(`${name}: the file arrived damaged`, status, { cause });
    }
  };
  for (let attempt = 1; attempt < ATTEMPTS; attempt++) {
    try {
      return await load({ silenceTimeout: SILENCE_TIMEOUT, bypassCaches: attempt > 1 });
    } catch {
      // The next attempt may succeed.
    }
  }
  return load({ silenceTimeout: SILENCE_TIMEOUT, bypassCaches: true });
}

/**
 * Whether the reply is a web page instead of the file. Public networks, such as those of trains and
 * hotels, answer all requests with a page of their own until somebody has logged in.
 */
const isHtml = (bytes: Uint8Array): boolean =>
  /^\s*<(!doctype|html)/i.test(new TextDecoder().decode(bytes.subarray(0, 64)));

/** Thrown if a reply has arrived, but without the file or with a damaged one. */
class FileError extends Error {
  constructor(
    message: string,
    readonly status: number,
    options?: ErrorOptions,
  ) {
    super(message, options);
  }
}

/**
 * Whether a load failed because the file itself is missing or damaged, so that another attempt is
 * useless. False if the connection or the server failed, because the file may still arrive later.
 */
export function isPermanentFailure(error: unknown): boolean {
  for (let cause = error; cause instanceof Error; cause = cause.cause) {
    // Compares the name instead of the class, because the errors of failed messages to the game
    // server have the same name but another class.
    if (cause.name === 'NetworkError') return false;
    if ('status' in cause) return Number(cause.status) < 500;
  }
  return true;
}

/**
 * Returns the HTTP status of the reply that made a load fail (200 if the file was damaged), or null
 * if it failed for another reason.
 */
export function replyStatus(error: unknown): number | null {
  if (!(error instanceof Error)) return null;
  return 'status' in error ? Number(error.status) : replyStatus(error.cause);
}

/**
 * Returns a parser that only accepts bytes whose md5 begins with `md5`. If `size` is given, the
 * number of bytes must match, too.
 */
export const integrityCheck =
  ({ md5: tag, size }: { readonly md5: string; readonly size?: number }): Parser<Uint8Array> =>
  (bytes) => {
    if (size !== undefined && bytes.byteLength !== size) {
      throw new Error(`it has ${bytes.byteLength} bytes instead of ${size}`);
    }
    if (!bytesToHex(md5(bytes)).startsWith(tag))
      throw new Error(`its md5 doesn't begin with ${tag}`);
    return bytes;
  };
