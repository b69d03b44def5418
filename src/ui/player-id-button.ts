import { i18nManager } from '../core/i18n-manager';
import { fadeInNewContent, Label } from '../engine';
import { ChildView } from './child-view';

/** Shows the player's id. A tap copies it, so that the player can send it to customer support. */
export class PlayerIdButton extends ChildView {
  private readonly parts = this.needs({ uid: Label, copied: Label });

  constructor(private readonly copyText: (text: string) => Promise<boolean>) {
    super();
  }

  showId(id: string): void {
    this.parts.uid.string = id;
    this.showCopyResult(null);
  }

  protected override onInit(): void {
    this.addClickEventListener(this.node, () => void this.copy());
  }

  private async copy(): Promise<void> {
    const isCopied = await this.copyText(this.parts.uid.string);
    if (!this.isValid()) return;
    this.showCopyResult(isCopied ? 'login_copied' : 'login_not_copied');
    this.delayCall(1.6, () => this.showCopyResult(null));
  }

  /**
   * Shows the text with the key `text` in place of the id. If `text` is null, the id appears again.
   */
  private showCopyResult(text: string | null): void {
    const { copied, uid } = this.parts;
    if (text) copied.string = i18nManager.getLabel(text);
    if (copied.node.active === (text !== null)) return;
    copied.node.active = text !== null;
    uid.node.active = text === null;
    fadeInNewContent(text ? copied.node : uid.node);
  }
}
