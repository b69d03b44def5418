import type { NetworkRequest } from './network-request';

/**
 * Base class of response hooks. A hook does what the whole game needs after a reply, no matter
 * which feature sent the request.
 */
export abstract class Interpolator {
  /**
   * Whether the hook runs only after successful requests. Hooks that also react to failures set
   * this to false.
   */
  protected skipWhenFailure = true;

  constructor(protected readonly request: NetworkRequest) {}

  static canInitWithRequest(_request: NetworkRequest): boolean {
    return true;
  }

  execute(): void {
    if (this.request.isSuccess || !this.skipWhenFailure) this.onExecute();
  }

  protected abstract onExecute(): void;
}
