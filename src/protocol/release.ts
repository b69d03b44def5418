/** The version of the protocol. It grows with every release, and only a break with all older ones raises it. */
export const pbVersion = 500;

/**
 * The number of this release. Each request names it, and the server offers a client nothing that has come
 * later. `content/releases.json` tells what each one has brought.
 */
export const release = 2;

/** The server tells players of older ones to update, and serves all from here on, also newer ones than its own. */
export const oldestSupportedRelease = 0;
