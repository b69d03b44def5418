import { i18nManager } from '../../core/i18n-manager';
import { host, Label, Node } from '../../engine';
import { PlayerManager } from '../../player/player-manager';
import { ChildView } from '../child-view';

/** The player's name, level and number, which a tap copies for whoever helps him. */
export class DrawerHeadView extends ChildView {
  private readonly parts = this.needs({
    player: Label,
    level: Label,
    copy_btn: Node,
    uid: Label,
    copied: Node,
  });

  protected override onInit(): void {
    this.addClickEventListener(this.parts.copy_btn, () => void this.copy());
  }

  updateView(): void {
    const { player, level, uid } = this.parts;
    const { playerData } = PlayerManager.instance.userData;
    player.string = playerData.nickName || i18nManager.getLabel('drawer_neighbour');
    level.string = i18nManager.getLabel('tab_level', [playerData.level]);
    uid.string = playerData.userId;
    this.tellCopied(false);
  }

  private async copy(): Promise<void> {
    const copied = await host().device.copyText(this.parts.uid.string);
    if (!copied || !this.isValid()) return;
    this.tellCopied(true);
    this.delayCall(1.6, () => this.tellCopied(false));
  }

  private tellCopied(copied: boolean): void {
    this.parts.copied.active = copied;
    this.parts.uid.node.active = !copied;
  }
}
