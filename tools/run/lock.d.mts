/**
 * Gives TypeScript callers a typed view of the plain JavaScript lock, passing through what `work`
 * resolves to.
 */
export function withLock<T>(work: () => Promise<T>): Promise<T>;
