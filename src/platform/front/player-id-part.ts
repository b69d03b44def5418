import { Label, Node } from '../../engine';
import { storedLogin } from '../../player/stored-login';
import { ChildView } from '../../ui';
import { PlatformManager } from '../platform-manager';

/** A button that shows the player's id, and copies it for whoever helps them. */
export class PlayerIdPart extends ChildView {
  private readonly parts = this.needs({ uid: Label, copied: Node });

  /** Shows what the server says of the player, or else who was logged in here last. */
  showId(told = ''): void {
    const text = told || (storedLogin.read()?.uid ?? '');
    this.parts.uid.string = text;
    this.node.active = text !== '';
    this.tellCopied(false);
  }

  protected override onInit(): void {
    this.addClickEventListener(this.node, () => void this.copy());
  }

  private async copy(): Promise<void> {
    const { platform } = PlatformManager.instance;
    const copied = await platform.copyToClipboard(this.parts.uid.string);
    if (!copied || !this.isValid()) return;
    this.tellCopied(true);
    this.delayCall(1.6, () => this.tellCopied(false));
  }

  private tellCopied(copied: boolean): void {
    this.parts.copied.active = copied;
    this.parts.uid.node.active = !copied;
  }
}
