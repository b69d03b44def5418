import type { NetworkRequest } from './network-request';

/** What the whole game does about a reply, whichever feature had asked. */
export abstract class Interpolator {
  /** Hooks that act on failures clear it. */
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
