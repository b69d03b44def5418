import { DEFAULT_TIMEOUT } from './network-defines';
import { pbVersion, release } from './release';

type Parameter = string | number;

/** Where a session sends its requests, and what each request says about the player and the app. */
export class NetworkConfiguration {
  /** Seconds without any data from the server after which a request fails. */
  readonly timeout = DEFAULT_TIMEOUT;
  private readonly parameters = new Map<string, Parameter>([
    ['vPb', pbVersion],
    ['vCode', release],
  ]);

  constructor(readonly baseURL: string) {}

  /**
   * Adds a parameter to the head of each request, or removes it if `value` is null or undefined.
   * Only "token" is never sent, because it is the secret that signs the requests.
   */
  addParamerter(key: string, value: Parameter | null | undefined): void {
    if (value == null) this.parameters.delete(key);
    else this.parameters.set(key, value);
  }

  getParameter(key: string): Parameter | undefined {
    return this.parameters.get(key);
  }

  /** Empty before the login. */
  get signingToken(): string {
    return String(this.parameters.get('token') ?? '');
  }

  /** Parameters for the head of each request: all except the token, which is never sent. */
  get headParameters(): Readonly<Record<string, Parameter>> {
    const { token: _, ...others } = Object.fromEntries(this.parameters);
    return others;
  }
}
