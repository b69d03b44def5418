export enum HTTPResult {
  /** Not sent, or still under way. */
  Undefined = 0,
  Success = 1,
  Failure = 2,
  Cancel = 3,
}

/**
 * Where messages go. The game's own server also hands out the page, so its address needs no host;
 * builds that come from elsewhere are told theirs by the build's info.
 */
export const DefaultBaseURL = '/kesto/api/msg';

/** Seconds without a sign of the server. A long reply may take its time. */
export const DEFAULT_TIMEOUT = 15;

/** Bytes a second. Nothing comes back while a request is on its way, so a long one gets more time. */
export const SLOWEST_LINE = 4_000;

export const NETWORK_ERROR_NAME = 'NetworkError';

/** How a request can fail. Players are never shown these. */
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
