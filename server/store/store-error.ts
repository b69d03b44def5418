/** The store couldn't do it this time, and has done none of it: the same request may come again. */
export class StoreError extends Error {}
