import { PromiseError } from '../../core/promise-error';
import { PlayerManager } from '../../player/player-manager';
import { pbMsg } from '../../protocol/messages';
import { NetworkManager } from '../../protocol/network-manager';
import type { LoginSDKAgent, PlatformLogin } from './login-agent';

/**
 * A login has failed, and another attempt would fail in the same way: the player has declined, or
 * has logged in elsewhere.
 */
export class FinalLoginError extends PromiseError {}

/**
 * Sends the host's new proof of the login to the server while the game is running. Rejects if the
 * server refuses the proof, or if the player or the session is no longer the same.
 */
export async function renewLogin(agent: LoginSDKAgent, proof: PlatformLogin): Promise<void> {
  const { response } = await agent.serverLoginRequest(proof).sendAsync();
  const login = response?.takeResponsePart(pbMsg.NsUserLogin);
  if (!login?.isSuccess) throw new PromiseError('The server has refused the login.');
  // The host's account now belongs to another player, who must not get this player's record.
  if (login.content.uid !== PlayerManager.instance.userData.userId) {
    throw new PromiseError('Another player is logged in at the host.');
  }
  if (login.content.token !== NetworkManager.session.configuration.signingToken) {
    // Another device has ended this session, and may have saved a newer record. The server refuses
    // the save below, and the dialog about that refusal tells the player how to continue.
    PlayerManager.forceSync();
    throw new FinalLoginError('The player has logged in elsewhere.');
  }
  PlayerManager.instance.updateUserInfo(login.content);
}
