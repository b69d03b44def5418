import { LoginSDKAgent, type PlatformLogin, SIGN_IN_PATIENCE } from '../../login/login-agent';
import { callHost, HostError, within } from '../host-call';
import type { TokenLogin } from './host';

/** Oppo and Vivo prove the phone's account by a token. */
export abstract class TokenLoginAgent extends LoginSDKAgent {
  /** Of the last login. */
  protected token = '';

  protected abstract host(): { readonly login: TokenLogin };

  async login(): Promise<PlatformLogin> {
    const { data } = await within(SIGN_IN_PATIENCE, callHost(this.host().login, {}));
    if (!data?.token) throw new HostError('The host gave no token.');
    this.token = data.token;
    return { code: data.token };
  }
}
