import type { ShareType } from '../../../core/game-enum';
import { type Node, stage } from '../../../engine';
import { type ServiceCard, VibrateType } from '../../platform-base';
import { callHost, HostError, tryHost } from '../host-call';
import type { ButtonBox, MessengerHost, UserInfo } from './host';
import { MiniGamePlatform } from './mini-game-platform';

const CLEAR = '#ffffff00';

/** The player taps what the game has drawn below. */
const invisible = {
  textAlign: 'center',
  fontSize: 16,
  lineHeight: 40,
  borderRadius: 0,
  borderWidth: 0,
  borderColor: '#ff0000',
  backgroundColor: CLEAR,
  color: CLEAR,
};

/** WeChat and QQ. */
export abstract class MessengerPlatform extends MiniGamePlatform {
  protected abstract override readonly host: MessengerHost;
  protected abstract readonly shareMenus: readonly string[];
  /** What a share from the host's own menu is reported as. */
  protected readonly menuShareType?: ShareType;
  /** Ends the login that waits for a tap. */
  private cancelLogin: (() => void) | null = null;

  override init(): void {
    this.host.showShareMenu({ menus: this.shareMenus });
    this.host.onShareAppMessage(() =>
      this.sign(this.drawMessage(this.shareAppMessages, ''), this.menuShareType),
    );
  }

  protected override onVibrate(type: VibrateType): void {
    this.host.vibrateShort({ type: type === VibrateType.Light ? 'light' : 'medium' });
  }

  override restartGame(): void {
    void tryHost(this.host.restartMiniProgram, {});
  }

  override openCustomerServiceConversation(showsCard: boolean, card: ServiceCard = {}): void {
    this.host.openCustomerServiceConversation({
      showMessageCard: showsCard,
      sessionFrom: card.sessionFrom ?? '',
      sendMessageTitle: card.sendMessageTitle ?? '',
      sendMessagePath: card.sendMessagePath ?? '',
      sendMessageImg: card.sendMessageImg ?? '',
      success: () => card.success?.(),
    });
  }

  /** A file in the folder that the host gives the game. */
  userFile(name: string): string {
    return `${this.host.env.USER_DATA_PATH}/${name}`;
  }

  /** The code comes after the tap: it lasts minutes, and the button may wait for longer. */
  override async login(node: Node): Promise<object> {
    const info = await this.waitForTap(node);
    if (!(info.rawData && info.signature && info.encryptedData && info.iv)) {
      throw new HostError('The player shows no profile.');
    }
    this.cleanLogin();
    const { code } = await callHost(this.host.login, {});
    return { ...info, code };
  }

  override cleanLogin(): void {
    this.cancelLogin?.();
    this.cancelLogin = null;
  }

  private waitForTap(node: Node): Promise<UserInfo> {
    this.cleanLogin();
    return new Promise((resolve, reject) => {
      const style = { ...invisible, ...this.boxOf(node) };
      const options = { type: 'text', text: '', withCredentials: true, style } as const;
      const button = this.host.createUserInfoButton(options);
      button.onTap(resolve);
      this.cancelLogin = () => {
        button.destroy();
        reject(new HostError('The profile button was taken away.'));
      };
    });
  }

  protected boxOf(node: Node): ButtonBox {
    const { x, y, width, height } = node.worldBounds;
    const { windowWidth = 0, windowHeight = 0 } = this.getSystemInfoSync() ?? {};
    const across = windowWidth / stage.size.width;
    const down = windowHeight / stage.size.height;
    return {
      left: x * across,
      top: (stage.size.height - y - height) * down,
      width: width * across,
      height: height * down,
    };
  }
}
