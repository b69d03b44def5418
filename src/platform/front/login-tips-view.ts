import { i18nManager } from '../../core/i18n-manager';
import { Label, Node, registered } from '../../engine';
import { BaseView, PLButton } from '../../ui';
import { PlatformManager } from '../platform-manager';
import type { LoginTipsViewController } from './login-tips-view-controller';
import { PlayerIdPart } from './player-id-part';

export enum TipsType {
  None = 0,
  /** Players can't log in on this kind of device, such as a computer. */
  Platform = 1,
  AccountDiabled = 2,
  InternetError = 3,
  pbVersionLow = 4,
  /** The player hasn't ticked the checkbox for the terms below the login buttons. */
  Privacy = 5,
}

/** Kind of the message, optionally with a text that is shown in place of the player's id. */
export type LoginTip = TipsType | readonly [kind: TipsType, text?: string];

/**
 * Text keys of the messages. Only the last message can simply be closed. The others have a button
 * to try again instead.
 */
const texts: Readonly<Record<TipsType, string>> = {
  [TipsType.None]: 'UI_login_internet_error',
  [TipsType.Platform]: 'UI_platform_error',
  [TipsType.AccountDiabled]: 'UI_account_disabled',
  [TipsType.InternetError]: 'UI_login_internet_error',
  [TipsType.pbVersionLow]: 'UI_pb_version_low',
  [TipsType.Privacy]: 'login_need_consent',
};

@registered('LoginTipsView')
export class LoginTipsView extends BaseView<LoginTip> {
  declare viewController: LoginTipsViewController;

  private readonly parts = this.needs({
    hint: Label,
    copy_btn: Node,
    again_btn: PLButton,
    again_label: Label,
    ok_btn: PLButton,
    close_btn: Node,
  });
  private readonly playerId = this.addChildView(new PlayerIdPart());

  override viewPrefabDirectory(): string {
    return 'gameassets/-views/logintipsview';
  }

  protected override onInit(): void {
    this.playerId.bindNode(this.parts.copy_btn);
    this.parts.again_btn.onTouchEnd = () => {
      if (kindOf(this.param) === TipsType.pbVersionLow) leaveForUpdate();
      this.viewController.closeAndRetry();
    };
    this.parts.ok_btn.onTouchEnd = () => this.close();
  }

  protected override onOpen(tip: LoginTip): void {
    const [kind, text] = typeof tip === 'number' ? [tip] : tip;
    const { hint, again_btn, again_label, ok_btn, close_btn } = this.parts;
    const canClose = kind === TipsType.Privacy;
    const isFromStore = PlatformManager.instance.platform.isUpdatedByStore();
    const update = isFromStore ? 'login_to_store' : 'login_update';
    hint.string = i18nManager.getLabel(texts[kind]);
    again_label.string = i18nManager.getLabel(
      kind === TipsType.pbVersionLow ? update : 'login_again',
    );
    again_btn.node.active = !canClose;
    ok_btn.node.active = close_btn.active = canClose;
    this.playerId.showId(text);
  }
}

export const kindOf = (tip: LoginTip | undefined): TipsType | undefined =>
  typeof tip === 'object' ? tip[0] : tip;

/** Quits or restarts an outdated version of the game, so that the player gets the new one. */
function leaveForUpdate(): void {
  const { platform } = PlatformManager.instance;
  if (platform.isUpdatedByStore()) platform.exitGame();
  else platform.restartGame();
}
