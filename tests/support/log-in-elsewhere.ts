/*
 * Sends an automatic login through a session of its own, whose configuration is filled from the
 * stored login.
 */
import { storedLogin } from '../../src/player/stored-login';
import { pbMsg } from '../../src/protocol/messages';
import { NetworkConfiguration } from '../../src/protocol/network-configuration';
import { DefaultBaseURL } from '../../src/protocol/network-defines';
import { NetworkSession } from '../../src/protocol/network-session';

/** Logs the current player in on another device. */
export async function logInElsewhere(server: string): Promise<void> {
  const elsewhere = new NetworkConfiguration(server + DefaultBaseURL);
  // Without a stored login this adds nothing, and the request still goes out.
  for (const entry of Object.entries(storedLogin.read() ?? {})) elsewhere.addParamerter(...entry);
  await new NetworkSession(elsewhere).POST(pbMsg.EnMid.MID_NC_AUTO_LOGIN).sendAsync();
}
