export enum HTTPResult {
  /** Not sent, or still under way. */
  Undefined = 0,
  Success = 1,
  Failure = 2,
  Cancel = 3,
}

/**
 * Path to which messages are sent. It needs no host, because the game's own server also serves the
 * page. Builds that come from elsewhere contain their server's address.
 */
export const DefaultBaseURL = '/kesto/api/msg';

/**
 * Seconds without any data from the server after which a request fails. A long reply may take
 * longer than this in total.
 */
export const DEFAULT_TIMEOUT = 15;

/**
 * The slowest upload that the timeout allows for, in bytes per second. The server sends nothing
 * while it receives a request, so a long request gets more time.
 */
export const SLOWEST_UPLOAD = 4_000;

export const NETWORK_ERROR_NAME = 'NetworkError';

/** The ways in which a request can fail. Players never see these messages. */
export const NetworkError = {
  Timeout: named('Request timeout.'),
  XMLHttpRequestProblem: named('XMLHttpRequest problem happens.'),
  ResponseNotValid: named('Response not valid.'),
  RequestInvalid: named('Request invalid.'),
  ResponseServerError: (message = 'Response server error.') => named(message),
} as const;

function named(message: string): Error {
  const error = new Error(message);
  error.name = NETWORK_ERROR_NAME;
  return error;
}
