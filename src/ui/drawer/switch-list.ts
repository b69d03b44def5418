import { Toggle } from '../../engine';
import { ChildView } from '../child-view';
import { type Setting, settings } from '../settings/settings';
import { vibration } from '../settings/vibration';

/** Connects each toggle in the drawer to the player's setting with the same name. */
export class SwitchList extends ChildView {
  protected override onInit(): void {
    for (const [toggle, setting] of this.pairs()) {
      toggle.onToggle = (checked) => {
        setting.isOn = checked;
        // A player who switches vibration on notices at once that it works.
        if (setting === vibration) vibration.play();
      };
    }
  }

  showCurrentSettings(): void {
    for (const [toggle, setting] of this.pairs()) {
      toggle.checked = setting.isOn;
      const row = toggle.node.parent;
      if (row) row.active = setting.isOffered;
    }
  }

  private *pairs(): Generator<[Toggle, Setting]> {
    for (const [name, setting] of Object.entries(settings)) {
      const toggle = this.getComponentWithName(name, Toggle);
      if (toggle) yield [toggle, setting];
    }
  }
}
