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
    this.showTextOrId(null);
  }

  protected override onInit(): void {
    this.addClickEventListener(this.node, () => void this.copy());
  }

  private async copy(): Promise<void> {
    const isCopied = await this.copyText(this.parts.uid.string);
    if (!this.isValid()) return;
    this.showTextOrId(isCopied ? 'login_copied' : 'login_not_copied');
    this.delayCall(1.6, () => this.showTextOrId(null));
  }

  private showTextOrId(textKey: string | null): void {
    const { copied, uid } = this.parts;
    if (textKey) copied.string = i18nManager.getLabel(textKey);
    if (copied.node.active === (textKey !== null)) return;
    copied.node.active = textKey !== null;
    uid.node.active = textKey === null;
    fadeInNewContent(textKey ? copied.node : uid.node);
  }
}
