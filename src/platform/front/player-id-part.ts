import { i18nManager } from '../../core/i18n-manager';
import { Label } from '../../engine';
import { storedLogin } from '../../player/stored-login';
import { ChildView } from '../../ui';
import { PlatformManager } from '../platform-manager';

/** A button that shows the player's id, and copies it for whoever helps them. */
export class PlayerIdPart extends ChildView {
  private readonly parts = this.needs({ uid: Label, copied: Label });

  /** Shows what the server says of the player, or else who was logged in here last. */
  showId(told = ''): void {
    const text = told || (storedLogin.read()?.uid ?? '');
    this.parts.uid.string = text;
    this.node.active = text !== '';
    this.tellCopied(null);
  }

  protected override onInit(): void {
    this.addClickEventListener(this.node, () => void this.copy());
  }

  private async copy(): Promise<void> {
    const { platform } = PlatformManager.instance;
    const copied = await platform.copyToClipboard(this.parts.uid.string);
    if (!this.isValid()) return;
    this.tellCopied(copied ? 'login_copied' : 'login_not_copied');
    this.delayCall(1.6, () => this.tellCopied(null));
  }

  /** `text` is the key of what stands in the place of the id; null brings the id back. */
  private tellCopied(text: string | null): void {
    const { copied, uid } = this.parts;
    if (text) copied.string = i18nManager.getLabel(text);
    copied.node.active = text !== null;
    uid.node.active = text === null;
  }
}
