/** The server can't start as it is set up. The message says what to change; no stack is needed. */
export class SetupError extends Error {}
