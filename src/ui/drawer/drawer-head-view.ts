import { Entry } from '../../core/entry';
import { i18nManager } from '../../core/i18n-manager';
import { Label, Node, Sprite } from '../../engine';
import { PlayerManager } from '../../player/player-manager';
import { ChildView } from '../child-view';
import { DecorateViewController } from '../decorate/decorate-view-controller';
import { showOwnLook } from '../decorate/player-look';
import { PlayerIdButton } from '../player-id-button';
import { drawerPorts } from './ports';

/** The top of the drawer, with the player's avatar, business card, name, level and id. */
export class DrawerHeadView extends ChildView {
  private readonly parts = this.needs({
    avatar: Sprite,
    frame: Sprite,
    card: Sprite,
    look_btn: Node,
    edit_btn: Node,
    player: Label,
    level: Label,
    copy_btn: Node,
  });
  private readonly playerId = this.addChildView(
    new PlayerIdButton((text) => drawerPorts.copyText(text)),
  );

  constructor(private readonly closeDrawer: () => void) {
    super();
  }

  get avatar(): Node {
    return this.parts.avatar.node;
  }

  protected override onInit(): void {
    const { look_btn, edit_btn } = this.parts;
    for (const button of [look_btn, edit_btn]) {
      this.addClickEventListener(button, () => {
        this.closeDrawer();
        Entry.require(DecorateViewController).showView();
      });
    }
    this.playerId.bindNode(this.parts.copy_btn);
  }

  updateView(): void {
    const { playerData } = PlayerManager.instance.userData;
    showOwnLook(this.parts);
    this.parts.level.string = i18nManager.getLabel('tab_level', [playerData.level]);
    this.playerId.showId(playerData.userId);
  }
}
