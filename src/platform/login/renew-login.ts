import { PromiseError } from '../../core/promise-error';
import { PlayerManager } from '../../player/player-manager';
import { pbMsg } from '../../protocol/messages';
import { NetworkManager } from '../../protocol/network-manager';
import type { LoginSDKAgent, PlatformLogin } from './login-agent';

/** Another try would end in the same way: the player has declined, or has played on elsewhere. */
export class FinalLoginError extends PromiseError {}

/**
 * Takes the proof of a host to the server in the middle of the game, which goes on with the same player and
 * the same session. Rejects when it can't.
 */
export async function renewLogin(agent: LoginSDKAgent, proof: PlatformLogin): Promise<void> {
  const { response } = await agent.serverLoginRequest(proof).sendAsync();
  const login = response?.takeResponsePart(pbMsg.NsUserLogin);
  if (!login?.isSuccess) throw new PromiseError('The server has refused the login.');
  // The host's account is another player's by now, and this record must not become theirs.
  if (login.content.uid !== PlayerManager.instance.userData.userId) {
    throw new PromiseError('Another player is logged in at the host.');
  }
  if (login.content.token !== NetworkManager.session.configuration.token) {
    // Another device has ended the session, and may have saved: this one's save is refused, and leads on.
    PlayerManager.forceSync();
    throw new FinalLoginError('The player has logged in elsewhere.');
  }
  PlayerManager.instance.updateUserInfo(login.content);
}
