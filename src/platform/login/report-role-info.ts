import { TickManager } from '../../core/tick-manager';
import type { UserPlayerDataModel } from '../../player/user-player-data-model';
import { LoginKey } from '../sdk-info';
import { SDKManager } from '../sdk-manager';

/**
 * Reports the player to all channels at each login. At a new level, only the channels that want to
 * know it are told.
 */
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
      // At a new level, channels expect the level that was completed.
      level: isLevelUp ? Math.max(level - 1, 1) : level,
      isCreateRole: isNew,
      time,
      key,
    });
  }
}
