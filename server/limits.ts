import { totalmem } from 'node:os';

const MB = 1024 * 1024;

/** Bytes of memory that the machine has, or the container if its limit is lower. */
const memory = Math.min(totalmem(), process.constrainedMemory() || Number.POSITIVE_INFINITY);
const connectionBytes = Math.max(256 * MB, memory / 8);

/**
 * Maximum number of open connections. Each connection counts as an open file of the process, so a
 * quarter of the allowed files is left for the files that the server reads.
 */
const connections = Math.floor(openFiles() * 0.75);

/** Limits on what players and addresses can make the server do and store. */
export const limits = {
  /**
   * Maximum size of a player's record: seven times that of a player who has played every day for a
   * year.
   */
  recordBytes: 512 * 1024,
  /** Maximum size of a new player's record. Even the record of a year's daily play is smaller. */
  newRecordBytes: 96 * 1024,
  /** Added to `newRecordBytes` for each day on which a new player saves. */
  recordBytesPerDay: 16 * 1024,
  /**
   * Maximum size of a request. The largest record must fit in as base64 text in a web form, which
   * escapes some of the characters.
   */
  requestBytes: 1024 * 1024,
  /**
   * Maximum number of messages nested in one request. The record of a year's daily play has about
   * 3,000.
   */
  requestMessages: 32_000,
  /**
   * Time in which a request must arrive completely. On a slow connection, the record of a year's
   * daily play takes half of it.
   */
  requestSeconds: 60,
  /** Maximum size of a notice that a payment channel posts. */
  paymentNoticeBytes: 64 * 1024,
  /** Time after which a connection is closed if the peer has read nothing more of its reply. */
  unreadSeconds: 45,
  /**
   * Maximum memory for all connections while the server waits for their peers. With 8 GB, it is
   * enough for 64,000 idle connections, or for 16,000 with TLS.
   */
  connectionBytes,
  /**
   * Maximum memory for the connections of one address. It is high, because many phones may share an
   * address.
   */
  addressBytes: connectionBytes / 8,
  /**
   * Maximum number of open connections. It depends on how many files the system lets the process
   * open (`ulimit -n`).
   */
  connections,
  addressConnections: Math.ceil(connections / 8),
  /**
   * Maximum total size of the requests from one address that are being handled. Beyond it, only
   * small requests are accepted.
   */
  pendingBytes: 16 * 1024 * 1024,
  /**
   * Maximum size of the cache of recently sent files. Each folder that the server serves has its
   * own cache.
   */
  cachedFileBytes: 128 * 1024 * 1024,
  /** Maximum number of one player's requests that are waiting or being handled. */
  queuedRequests: 32,
  /**
   * Number of replies that are stored for a player's latest requests that changed something. A
   * repeated request gets its stored reply again.
   */
  storedReplies: 32,
  /** Maximum size of the cache of recently read or written records. */
  cachedRecordBytes: 64 * 1024 * 1024,
  /**
   * Maximum memory for the lists of the rankings, which need 50 bytes per row. Lists that don't fit
   * are read again for each reader. With 8 GB, there is room for the lists of 800,000 daily
   * players.
   */
  viewBytes: Math.max(256 * MB, memory / 8),
  /**
   * Maximum memory for copies of ranking lists, which stay as they were when a player opened the
   * first page.
   */
  frozenRankBytes: 64 * 1024 * 1024,
  rankPageRows: 120,
  /**
   * Maximum number of gifts of each kind that a player can send by link in a day. The game itself
   * allows five cards.
   */
  giftsPerDay: 50,
  /**
   * Maximum number of gifts on a player's list, including those that nobody has taken yet. Enough
   * for 100 days with five cards each.
   */
  listedGifts: 500,
  /** Maximum number of new players from one address in an hour, unless GUESTS_PER_HOUR is set. */
  guestsPerHour: 300,
} as const;

/** Returns how many files this process may have open at the same time. Windows sets no limit. */
function openFiles(): number {
  const { userLimits } = process.report.getReport() as {
    readonly userLimits?: { readonly open_files: { readonly soft: number | 'unlimited' } };
  };
  return Number(userLimits?.open_files.soft) || Number.POSITIVE_INFINITY;
}

export type Limits = Readonly<Record<keyof typeof limits, number>>;
