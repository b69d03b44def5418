import { totalmem } from 'node:os';

const MB = 1024 * 1024;

/** What the machine has, or the container. */
const memory = Math.min(totalmem(), process.constrainedMemory() || Number.POSITIVE_INFINITY);
const connectionBytes = Math.max(256 * MB, memory / 8);

/** Each open connection is a file to the system; it keeps a quarter for the others that the server reads. */
const connections = Math.floor(openFiles() * 0.75);

/** The bounds on what one player or one address can make the server do and store. */
export const limits = {
  /** Seven times the record of a player who has played every day for a year. */
  recordBytes: 512 * 1024,
  /** Of a new player. Even that year's record fits in. */
  newRecordBytes: 96 * 1024,
  /** More for each day on which the player saves. */
  recordBytesPerDay: 16 * 1024,
  /** The largest record in base64, with room for the form's escapes. */
  requestBytes: 1024 * 1024,
  /** Within one request. That record has about three thousand. */
  requestMessages: 32_000,
  /** For a request to arrive whole: on a slow line a year's record takes half of it. */
  requestSeconds: 60,
  /** What a channel posts about a payment. */
  paymentNoticeBytes: 64 * 1024,
  /** For a peer to read some more of a reply. */
  unreadSeconds: 45,
  /**
   * In memory for all connections while they send or read. With 8 GB these are 64,000 that are idle, or
   * 16,000 with TLS.
   */
  connectionBytes,
  /** The same for those of one address; many phones may share one. */
  addressBytes: connectionBytes / 8,
  /** Where the system lets a process open few files, as by `ulimit -n`, they bound the connections as well. */
  connections,
  addressConnections: Math.ceil(connections / 8),
  /** Of an address, while they are handled. Beyond that only small requests are taken. */
  handledBytes: 16 * 1024 * 1024,
  /** Files that were sent last, each of them once. */
  cachedFileBytes: 128 * 1024 * 1024,
  /** Of one player, waiting for their turn. */
  queuedRequests: 32,
  /** Replies to one player's last requests that changed something. A repeated request gets its reply again. */
  storedReplies: 32,
  /** Of the records that were read or written last, in memory. */
  cachedRecordBytes: 64 * 1024 * 1024,
  /**
   * What rankings keep in memory, 50 bytes for each row of a list; those beyond it are read anew for each
   * reader. With 8 GB it holds the lists of 800,000 who play every day.
   */
  viewBytes: Math.max(256 * MB, memory / 8),
  /** Lists as they were when players began to page through them, beside those of now. */
  frozenRankBytes: 64 * 1024 * 1024,
  /** Of one page of a ranking. */
  rankPageRows: 120,
  /** By link, from one player, of each kind. The game gives away five cards a day. */
  giftsPerDay: 50,
  /** On a player's list, with those that nobody has taken: the five cards of a hundred days. */
  listedGifts: 500,
  /** From one address, unless GUESTS_PER_HOUR says otherwise. */
  guestsPerHour: 300,
} as const;

/** That this process may open at once. Windows sets no limit. */
function openFiles(): number {
  const { userLimits } = process.report.getReport() as {
    readonly userLimits?: { readonly open_files: { readonly soft: number | 'unlimited' } };
  };
  return Number(userLimits?.open_files.soft) || Number.POSITIVE_INFINITY;
}

export type Limits = Readonly<Record<keyof typeof limits, number>>;
