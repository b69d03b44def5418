import { GameUtils } from '../core/game-utils';
import { PrefUtils } from '../core/pref-utils';

const KEY = 'device_id';

/** Tells the saves of this device from those of others; made at its first start. */
export function deviceId(): string {
  const known = PrefUtils.getString(KEY, '');
  if (known) return known;
  const id = GameUtils.UUID();
  PrefUtils.setString(KEY, id);
  return id;
}
