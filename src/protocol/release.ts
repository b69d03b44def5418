/**
 * Version of the protocol. Most releases only add to the protocol and keep this number. Raising it
 * shuts out all older releases.
 */
export const pbVersion = 500;

/**
 * Number of this release. Each request contains it, so that the server offers a client nothing that
 * was added later. `content/releases.json` lists what each release has added.
 */
export const release = 2;

/**
 * Players with an older release are told to update. The server accepts all others, even releases
 * newer than its own.
 */
export const oldestSupportedRelease = 0;
