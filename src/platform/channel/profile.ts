import { callHost } from './channel-host';
import type { Context, GameRole } from './context';
import { createRefusal } from './errors';

/**
 * Tells the service about the player: their name and picture at the host, and their role in the
 * game.
 */
export class Profile {
  private isSavedRole = true;

  constructor(private readonly sdk: Context) {}

  /**
   * Returns the player's name and picture at the host, and saves them at the service. If `mayAsk`
   * is false, no permission is requested: the call rejects unless the player has already given it.
   */
  async fetchAndSaveUserInfo(mayAsk = true) {
    const { sdk } = this;
    const session = sdk.requireLogin();
    if (!mayAsk && !(await callHost(sdk.host, 'getSetting')).authSetting?.['scope.userInfo']) {
      throw createRefusal('用户未授权');
    }
    const { userInfo } = await callHost(sdk.host, 'getUserInfo');
    const { nickName = '', avatarUrl = '' } = userInfo ?? {};
    Object.assign(session, { nickName, avatarUrl });
    sdk
      .post('/plat/v1/account/user-info', { nick_name: nickName, avatar_url: avatarUrl })
      .catch(sdk.log.logAndIgnore('保存用户信息失败'));
    return { ...userInfo, nickName, avatarUrl };
  }

  getUserRole() {
    const { serverId, roleId, name, avatar, level = 0 } = this.sdk.role;
    return { serverId, roleId, name, avatar, level };
  }

  /**
   * Sends the player's role in the game to the service. Before the login, the role is only
   * remembered, and the login sends it.
   */
  async setUserRole(role: GameRole): Promise<void> {
    const { sdk } = this;
    sdk.role = role;
    this.isSavedRole = false;
    if (!sdk.session) return;
    await sdk
      .post('/plat/v1/account/set-role', {
        ...sdk.roleFields(role),
        game_role_name: role.name,
        game_role_avatar: role.avatar,
        game_role_level: role.level,
      })
      .catch(sdk.log.logAndRethrow('保存角色失败'));
    if (sdk.role === role) this.isSavedRole = true;
  }

  sendUnsavedRole(): void {
    // A failure is logged, and the next login tries again.
    if (!this.isSavedRole) this.setUserRole(this.sdk.role).catch(() => {});
  }
}
