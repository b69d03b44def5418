/**
 * Thrown when the store couldn't complete a request. Nothing was changed, so the same request can
 * be sent again.
 */
export class StoreError extends Error {}
