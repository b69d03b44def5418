import { md5 } from '@noble/hashes/legacy.js';
import { bytesToHex } from '@noble/hashes/utils.js';
import { type FileRequest, type HttpReply, host, NetworkError } from '../host/host';
import { Pace } from './pace';

/** Throws when the bytes are not the file, or not the whole of it. */
export type Parser<T> = (bytes: Uint8Array) => T | Promise<T>;

type Ask = (request: FileRequest) => Promise<HttpReply>;

/**
 * Seconds in which nothing arrives until a file is asked for again. On a line of a few kB a second the
 * first byte may take ten; a request that a dead line has swallowed holds the file up no longer.
 */
const SILENCE_TIMEOUT = 15;
const ATTEMPTS = 3;

export const downloadPace = new Pace(10, 5);

const askNetwork =
  (url: string): Ask =>
  (request) =>
    host().network.request({ url, ...request });

/** A file of the content server, or from elsewhere. */
export function fetchRemote<T>(url: string, parse: Parser<T>): Promise<T> {
  const ask = askNetwork(url);
  // Later it doesn't wait for its turn: a few files that hang hold others up only for a while.
  const askInTurn: Ask = (request) =>
    request.bypassCaches ? ask(request) : downloadPace.run(() => ask(request));
  return fetchFile(url, askInTurn, parse);
}

/** A file that ships with the app. */
export const fetchPackaged = <T>(path: string, parse: Parser<T>): Promise<T> =>
  fetchFile(path, (request) => host().readPackaged(path, request), parse);

/** A script of the page, into the browser's cache; see `tools/page/`. */
export const fetchScript = (url: string): Promise<void> =>
  fetchFile(url, askNetwork(url), () => {});

/**
 * The one road of every file. What doesn't come whole is asked for again, past all caches: one of
 * them may hold a damaged copy, or the first connection may be dead.
 */
async function fetchFile<T>(name: string, ask: Ask, parse: Parser<T>): Promise<T> {
  const load = async (request: FileRequest): Promise<T> => {
    const { status, bytes } = await ask(request);
    if (status !== 200) throw new FileError(`${name}: the server answered ${status}`, status);
    if (isHtml(bytes)) throw new NetworkError('offline', name);
    try {
      return await parse(bytes);
    } catch (cause) {
      throw new FileError(`${name}: what arrives is damaged`, status, { cause });
    }
  };
  for (let attempt = 1; attempt < ATTEMPTS; attempt++) {
    try {
      return await load({ silenceTimeout: SILENCE_TIMEOUT, bypassCaches: attempt > 1 });
    } catch {
      // The next one may bring it.
    }
  }
  return load({ silenceTimeout: SILENCE_TIMEOUT, bypassCaches: true });
}

/** Networks of trains and hotels answer all requests with a page of their own until somebody has logged in. */
const isHtml = (bytes: Uint8Array): boolean =>
  /^\s*<(!doctype|html)/i.test(new TextDecoder().decode(bytes.subarray(0, 64)));

/** A reply came, and not with the file. */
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
 * Why a load failed: true when the thing itself is missing or damaged, so that asking again brings
 * nothing; false when the line or the server failed, and it may still come.
 */
export function isPermanentFailure(error: unknown): boolean {
  for (let cause = error; cause instanceof Error; cause = cause.cause) {
    // By its name: failed messages to the game server have it too.
    if (cause.name === 'NetworkError') return false;
    if ('status' in cause) return Number(cause.status) < 500;
  }
  return true;
}

/** What the server said to the request that a load failed by; null when it failed for other reasons. */
export function replyStatus(error: unknown): number | null {
  if (!(error instanceof Error)) return null;
  return 'status' in error ? Number(error.status) : replyStatus(error.cause);
}

/** Lets bytes pass by their size, where it is known, and by the beginning of their md5. */
export const integrityCheck =
  ({ md5: tag, size }: { readonly md5: string; readonly size?: number }): Parser<Uint8Array> =>
  (bytes) => {
    if (size !== undefined && bytes.byteLength !== size) {
      throw new Error(`${bytes.byteLength} bytes, not ${size}`);
    }
    if (!bytesToHex(md5(bytes)).startsWith(tag)) throw new Error(`its md5 is not ${tag}`);
    return bytes;
  };
