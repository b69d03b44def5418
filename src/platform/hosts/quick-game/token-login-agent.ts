import {
  LoginSDKAgent,
  type PlatformLogin,
  RETRY_LOGIN,
  SIGN_IN_TIMEOUT,
} from '../../login/login-agent';
import { callHost } from '../host-call';
import type { TokenLogin } from './host';

/** Logs players in on Oppo and Vivo, which identify the phone's account by a token. */
export abstract class TokenLoginAgent extends LoginSDKAgent {
  /** Token from the latest login. */
  protected token = '';

  protected abstract host(): { readonly login: TokenLogin };

  /**
   * Gets the token from the host, which asks players who haven't signed in. The host doesn't say
   * whether the player has refused, so every failure counts as that: they get a button to try
   * again.
   */
  async login(): Promise<PlatformLogin> {
    const login = callHost(this.host().login, {}, SIGN_IN_TIMEOUT);
    const code = await login.then(({ data }) => data?.token).catch(() => {});
    if (!code) throw RETRY_LOGIN;
    this.token = code;
    return { code };
  }
}
