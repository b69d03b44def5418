import { UserType } from '../core/game-enum';
import { type MessageClass, pbMsg } from '../protocol/messages';
import type { NetworkResponse } from '../protocol/network-response';

/** What a login brought, for all that begins after it. Any part may be missing from the reply. */
export interface LoginResult {
  readonly user?: pbMsg.NsUserLogin;
  /** Left out where the login goes on from an earlier one. */
  readonly userType?: UserType;
  /** The server's copy of the record. */
  readonly userData?: pbMsg.NsUserData;
  readonly activities: readonly pbMsg.Activity[];
  /** Of rankings that ended while the player was away. */
  readonly rankSettlements: readonly pbMsg.ActivityRankSettleRecord[];
  readonly versionConfig?: pbMsg.NsGameVersionConfig;
}

export function readLoginReply(response: NetworkResponse, userType?: UserType): LoginResult {
  const take = <T extends object>(type: MessageClass<T>): T | undefined => {
    const part = response.takeResponsePart(type);
    return part?.isSuccess ? part.content : undefined;
  };
  const user = take(pbMsg.NsUserLogin);
  // A restored server may have forgotten a guest's account: who can't add it again begins anew on the next phone.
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
