import { PrefUtils } from '../../src/core/pref-utils';
import { checkerGuides, checkerNames, GuidePrefKey } from '../../src/guide/guide-defines';
import { PlayerManager } from '../../src/player/player-manager';
import { areaNumbersIn, type DataKey } from '../../src/player/record-areas';
import { LOGIN_KEY } from '../../src/player/stored-login';
import { pbMsg } from '../../src/protocol/messages';
import { NetworkConfiguration } from '../../src/protocol/network-configuration';
import { DefaultBaseURL } from '../../src/protocol/network-defines';
import { NetworkSession } from '../../src/protocol/network-session';

const { EnMid } = pbMsg;

/** Areas of a player's record, as plain objects. */
export type SavedAreas = Partial<Record<DataKey, object>>;

/** Preferences of a device that has shown every guide. */
const guidedPreferences: Readonly<Record<string, string>> = Object.fromEntries(
  Object.values(checkerGuides).map((id) => [GuidePrefKey.StartCount + id, '1']),
);

/**
 * Marks all guides as seen except `untaught`, both in the record and on the device. For tests
 * without a server.
 */
export function markGuidesSeen(untaught: readonly string[] = []): void {
  const { playerData } = PlayerManager.instance.userData;
  playerData.noviceGuideOver = true;
  PlayerManager.instance.userData.cardData.hadGuide = true;
  for (const name of checkerNames) {
    if (untaught.includes(name)) continue;
    playerData.finishGuides.add(name);
    PrefUtils.setString(GuidePrefKey.StartCount + checkerGuides[name], '1');
  }
}

/**
 * Creates a player on the server at `address`. The record says that every guide has been seen, and
 * otherwise contains only `areas`, so story, board and rooms are still untouched. Returns the
 * preferences for this player's device.
 */
export async function createPlayerPastGuides(
  address: string,
  level = 1,
  areas: SavedAreas = {},
): Promise<Record<string, string>> {
  const configuration = new NetworkConfiguration(address + DefaultBaseURL);
  const session = new NetworkSession(configuration);
  const { response } = await session.POST(EnMid.MID_NC_VISITOR_LOGIN).sendAsync();
  const login = response?.takeResponsePart(pbMsg.NsUserLogin)?.content;
  if (!login) throw new Error(`No guest could log in at ${address}.`);
  const { uid, token } = login;
  configuration.addParamerter('uid', uid);
  configuration.addParamerter('token', token);
  const playerData = { userId: uid, level, noviceGuideOver: true, finishGuide: checkerNames };
  const data = { playerData, cardData: { hadGuide: true }, ...areas };
  const validData = areaNumbersIn(data);
  const save = pbMsg.NcUserSaveData.fromObject({ data, version: 1, validData });
  await session.POST(EnMid.MID_NC_USER_SAVE_DATA, save).sendAsync();
  return { ...guidedPreferences, [LOGIN_KEY]: JSON.stringify({ uid, token }) };
}
