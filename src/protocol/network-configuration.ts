import { DEFAULT_TIMEOUT } from './network-defines';
import { pbVersion, release } from './release';

type Parameter = string | number;

/** Where a session sends its requests, and what each of them says about the player and the app. */
export class NetworkConfiguration {
  /** Seconds without a sign of the server. */
  readonly timeout = DEFAULT_TIMEOUT;
  private readonly parameters = new Map<string, Parameter>([
    ['vPb', pbVersion],
    ['vCode', release],
  ]);

  constructor(readonly baseURL: string) {}

  /** All travel in the head under their own name, but "token", which only signs. */
  addParamerter(key: string, value: Parameter | null | undefined): void {
    if (value == null) this.parameters.delete(key);
    else this.parameters.set(key, value);
  }

  getParameter(key: string): Parameter | undefined {
    return this.parameters.get(key);
  }

  /** Signs the player's requests; empty before the login. */
  get token(): string {
    return String(this.parameters.get('token') ?? '');
  }

  /** What the head of a request takes over. */
  get headParameters(): Readonly<Record<string, Parameter>> {
    const { token: _, ...others } = Object.fromEntries(this.parameters);
    return others;
  }
}
