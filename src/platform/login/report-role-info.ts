import { TickManager } from '../../core/tick-manager';
import type { UserPlayerDataModel } from '../../player/user-player-data-model';
import { LoginKey } from '../sdk-info';
import { SDKManager } from '../sdk-manager';

/** All channels are told of their player at each login, some also at every new level. */
export function reportRoleInfo(player: UserPlayerDataModel, key: LoginKey): void {
  const { userId: roleID, nickName, level } = player;
  const isLevelUp = key === LoginKey.Levelup;
  const isNew = key === LoginKey.CreateRole;
  const time = TickManager.timestamp;
  for (const agent of SDKManager.Login.agents.values()) {
    if (isLevelUp && !agent.needSetRoleInfoWhenLevelUp()) continue;
    agent.setGameRoleInfo?.(isNew, {
      roleID,
      nickName,
      // They count the levels that are done.
      level: isLevelUp ? Math.max(level - 1, 1) : level,
      isCreateRole: isNew,
      time,
      key,
    });
  }
}
