import { GameUtils } from '../core/game-utils';
import { PrefUtils } from '../core/pref-utils';

export const DEVICE_ID_KEY = 'device_id';

/**
 * Returns the id that distinguishes this device's saves from those of other devices. It is created
 * at the first start.
 */
export function deviceId(): string {
  const known = PrefUtils.getString(DEVICE_ID_KEY, '');
  if (known) return known;
  const id = GameUtils.UUID();
  PrefUtils.setString(DEVICE_ID_KEY, id);
  return id;
}
