/**
 * Thrown when the server or a command can't run with its current settings or files. The message
 * says what to change, so it is printed without a stack trace.
 */
export class SetupError extends Error {}
