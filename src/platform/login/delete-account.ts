import { PrefUtils } from '../../core/pref-utils';
import { PlayerManager } from '../../player/player-manager';
import { pbMsg } from '../../protocol/messages';
import { ask, whileWaiting } from '../pay/place-order';
import { PlatformManager } from '../platform-manager';
import { tip } from '../tip';
import { spareLogin } from './spare-login';

/** The device forgets the player only when the server has. */
export async function deleteAccount(): Promise<void> {
  const reply = await whileWaiting(ask(pbMsg.EnMid.MID_NC_ACCOUNT_UNREGISTER));
  if (!reply?.isSuccess) return tip('logout_failed');
  await spareLogin.erase();
  PlayerManager.instance.stopSaving();
  PrefUtils.clearAll();
  PlatformManager.instance.platform.restartGame();
}
