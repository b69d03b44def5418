import type { ShareType } from '../../../core/game-enum';
import { host, type Node, stage } from '../../../engine';
import { RESTART_TIMEOUT } from '../../../protocol/ports';
import type { PlatformLogin } from '../../login/login-agent';
import { type ServiceCard, VibrateType } from '../../platform-base';
import { hasHostWindowOpened, hostCallSucceeds, tryOrNull } from '../host-call';
import type { ButtonBox, HostButton, MessengerHost } from './host';
import { MiniGamePlatform } from './mini-game-platform';
import { OverlayButton } from './overlay-button';
import { type ProfileRequest, requestProfile } from './profile-request';

const CLEAR = '#ffffff00';

/** Style of the host's buttons. The player sees only what the game has drawn below them. */
const invisibleStyle = {
  textAlign: 'center',
  fontSize: 16,
  lineHeight: 40,
  borderRadius: 0,
  borderWidth: 0,
  borderColor: '#ff0000',
  backgroundColor: CLEAR,
  color: CLEAR,
};

/** What the platforms WeChat and QQ have in common. */
export abstract class MessengerPlatform extends MiniGamePlatform {
  protected abstract override readonly host: MessengerHost;
  protected abstract readonly shareMenus: readonly string[];
  /** Share type that is reported when the player shares through the host's own menu. */
  protected readonly menuShareType?: ShareType;
  private request: ProfileRequest | null = null;

  override init(): void {
    void hostCallSucceeds(this.host.showShareMenu, { menus: this.shareMenus });
    const card = () =>
      this.reportShareAndAddInviter(
        this.createShareMessage(this.shareAppMessages, ''),
        this.menuShareType,
      );
    tryOrNull(() => this.host.onShareAppMessage?.(card));
  }

  protected override onVibrate(type: VibrateType): void {
    void hostCallSucceeds(this.host.vibrateShort, {
      type: type === VibrateType.Light ? 'light' : 'medium',
    });
  }

  protected tryRestart(): Promise<boolean> {
    return hostCallSucceeds(this.host.restartMiniProgram, {}, RESTART_TIMEOUT);
  }

  override openCustomerServiceConversation(
    showsCard: boolean,
    card: ServiceCard = {},
  ): Promise<boolean> {
    const options = {
      showMessageCard: showsCard,
      sessionFrom: card.sessionFrom ?? '',
      sendMessageTitle: card.sendMessageTitle ?? '',
      sendMessagePath: card.sendMessagePath ?? '',
      sendMessageImg: card.sendMessageImg ?? '',
    };
    return hasHostWindowOpened(
      hostCallSucceeds(this.host.openCustomerServiceConversation, options),
    );
  }

  /** Returns the path of a file in the folder that the host gives the game. */
  getUserFilePath(name: string): string {
    return `${this.host.env.USER_DATA_PATH}/${name}`;
  }

  override login(node: Node): Promise<PlatformLogin> {
    this.cleanLogin();
    this.request = requestProfile(this.host, (onTap) => {
      const style = { ...invisibleStyle, ...this.toHostBox(node) };
      const options = { type: 'text', text: '', withCredentials: true, style } as const;
      const button = this.host.createUserInfoButton(options);
      button.onTap(onTap);
      const laid = this.toOverlayButton(button);
      laid.keepOver(node);
      return laid;
    });
    return this.request.profile;
  }

  override cleanLogin(): void {
    this.request?.cancel();
    this.request = null;
  }

  protected toOverlayButton(button: HostButton): OverlayButton {
    return new OverlayButton(button, (node) => this.toHostBox(node));
  }

  protected toHostBox(node: Node): ButtonBox {
    const { x, y, width, height } = node.worldBounds;
    const { surface } = host();
    const { windowWidth = surface.width, windowHeight = surface.height } =
      this.getSystemInfoSync() ?? {};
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
