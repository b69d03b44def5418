/** The bounds on what one player or one address can make the server do and store. */
export const limits = {
  /** Seven times the record of a player who has played every day for a year. */
  recordBytes: 512 * 1024,
  /** The largest record in base64, with room for the form's escapes. */
  requestBytes: 1024 * 1024,
  /** Within one request. That record has about three thousand. */
  requestMessages: 32_000,
  /** For a request to arrive whole. The game has given up on it by then. */
  requestSeconds: 20,
  /** Being received or handled, from one address; many phones may share one. */
  openRequests: 128,
  /** Of one player, waiting for their turn. */
  queuedRequests: 32,
  /** Of one player: the newest, which are known by their ids and whose replies can be sent again. */
  loggedRequests: 32,
  /** Cached in memory, such as the scores of rankings; about 150 bytes each. */
  mirroredDocuments: 500_000,
  /** Rows of all the lists that players are paging through. */
  frozenRankRows: 500_000,
  /** Of one page of a ranking. */
  rankPageRows: 120,
  /** From one address, unless GUESTS_PER_HOUR says otherwise. */
  guestsPerHour: 300,
} as const;
