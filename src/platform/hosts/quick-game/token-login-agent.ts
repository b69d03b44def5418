import {
  LoginSDKAgent,
  type PlatformLogin,
  RETRY_LOGIN,
  SIGN_IN_TIMEOUT,
} from '../../login/login-agent';
import { callHost } from '../host-call';
import type { TokenLogin } from './host';

/** Oppo and Vivo prove the phone's account by a token. */
export abstract class TokenLoginAgent extends LoginSDKAgent {
  /** Of the last login. */
  protected token = '';

  protected abstract host(): { readonly login: TokenLogin };

  /** The host asks a player who has not signed in, and doesn't say whether it was they who refused. */
  async login(): Promise<PlatformLogin> {
    const login = callHost(this.host().login, {}, SIGN_IN_TIMEOUT);
    const code = await login.then(({ data }) => data?.token).catch(() => {});
    if (!code) throw RETRY_LOGIN;
    this.token = code;
    return { code };
  }
}
