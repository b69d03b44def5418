import { UserType } from '../core/game-enum';
import { type MessageClass, pbMsg } from '../protocol/messages';
import type { NetworkResponse } from '../protocol/network-response';

/** What a login returned, for everything that starts after it. Any part may be missing. */
export interface LoginResult {
  readonly user?: pbMsg.NsUserLogin;
  /**
   * Undefined if the login continues an earlier one, so that the type in the record is still right.
   */
  readonly userType?: UserType;
  /** The server's copy of the player's record. */
  readonly userData?: pbMsg.NsUserData;
  readonly activities: readonly pbMsg.Activity[];
  /** Results of rankings that ended while the player was away. */
  readonly rankSettlements: readonly pbMsg.ActivityRankSettleRecord[];
  readonly versionConfig?: pbMsg.NsGameVersionConfig;
}

export function readLoginReply(response: NetworkResponse, userType?: UserType): LoginResult {
  const take = <T extends object>(type: MessageClass<T>): T | undefined => {
    const part = response.takeResponsePart(type);
    return part?.isSuccess ? part.content : undefined;
  };
  const user = take(pbMsg.NsUserLogin);
  // A server that was restored from a backup may have forgotten that this guest has linked an
  // account. So the player is treated as a guest again and can link the account once more. Without
  // the link, the account wouldn't lead to this player's progress on another phone.
  const hasNoAccount = user?.openId === '';
  return {
    user,
    userType: userType ?? (hasNoAccount ? UserType.Guest : undefined),
    userData: take(pbMsg.NsUserData),
    activities: take(pbMsg.NsActivityData)?.activityList ?? [],
    rankSettlements: take(pbMsg.NsActivityRankSettleRecord)?.recordList ?? [],
    versionConfig: take(pbMsg.NsGameVersionConfig),
  };
}
