/*
 * Shows the rules shared by passes, dressed in the skin of the pass whose name is given on
 * opening; skin, text and button are set anew each time it opens.
 */
import { i18nManager } from '../../core/i18n-manager';
import { Label, Node, registered, Sprite } from '../../engine';
import { BaseView, PLButton } from '../../ui';
import { PASS_WINDOW_FOLDER } from '../model/pass-define';
import type { PassName } from '../model/pass-settings';
import { showSkin } from './skin';

@registered('PassRuleView')
export class PassRuleView extends BaseView<PassName> {
  private readonly parts = this.needs({
    skin: Node,
    icon_1: Sprite,
    note_1: Label,
    ok_btn: PLButton,
  });

  override viewPrefabDirectory(): string {
    return PASS_WINDOW_FOLDER;
  }

  protected override onOpen(name: PassName): void {
    const { skin, icon_1, note_1, ok_btn } = this.parts;
    icon_1.frame = showSkin(this, skin, name);
    // The key contains the pass's name, so each pass that opens this window needs its own text.
    note_1.string = i18nManager.getLabel(`pass_earn_${name}`);
    ok_btn.onTouchEnd = () => this.close();
  }
}
