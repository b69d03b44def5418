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
  protected token = '';

  protected abstract host(): { readonly login: TokenLogin };

  /**
   * Gets the token from the host, which asks players to sign in if they haven't. The host doesn't
   * report whether the player refused to sign in. So after every failure, the player gets a button
   * to try again.
   */
  async login(): Promise<PlatformLogin> {
    const login = callHost(this.host().login, {}, SIGN_IN_TIMEOUT);
    const code = await login.then(({ data }) => data?.token).catch(() => {});
    if (!code) throw RETRY_LOGIN;
    this.token = code;
    return { code };
  }
}
