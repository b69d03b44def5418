import { Entry } from '../../core/entry';
import { i18nManager } from '../../core/i18n-manager';
import { Label, Node, Sprite } from '../../engine';
import { PlayerManager } from '../../player/player-manager';
import { ChildView } from '../child-view';
import { DecorateViewController } from '../decorate/decorate-view-controller';
import { showPlayerLook } from '../decorate/player-look';
import { drawerPorts } from './ports';

/** The player's look, name, level and id, which a tap copies for the support. */
export class DrawerHeadView extends ChildView {
  private readonly parts = this.needs({
    avatar: Sprite,
    frame: Sprite,
    card: Sprite,
    edit_btn: Node,
    player: Label,
    level: Label,
    copy_btn: Node,
    uid: Label,
    copied: Label,
  });

  constructor(private readonly closeDrawer: () => void) {
    super();
  }

  get avatar(): Node {
    return this.parts.avatar.node;
  }

  protected override onInit(): void {
    this.addClickEventListener(this.parts.edit_btn, () => {
      this.closeDrawer();
      Entry.require(DecorateViewController).showView();
    });
    this.addClickEventListener(this.parts.copy_btn, () => void this.copy());
  }

  updateView(): void {
    const { level, uid } = this.parts;
    const { playerData } = PlayerManager.instance.userData;
    showPlayerLook(this.parts);
    level.string = i18nManager.getLabel('tab_level', [playerData.level]);
    uid.string = playerData.userId;
    this.tellCopied(null);
  }

  private async copy(): Promise<void> {
    const copied = await drawerPorts.copyText(this.parts.uid.string);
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
