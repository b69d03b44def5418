import { i18nManager } from '../../core/i18n-manager';
import { Label, random, registered, setGrey, ToggleGroup } from '../../engine';
import { PLButton, pulseOnce } from '../../ui';
import type { BaseSltGroupViewController } from './rank-view-controllers';
import { SkinnedView } from './skinned-view';

export interface GroupChoice {
  readonly groupMax: number;
  /** The number of the player's own group; 0 if the player is in none. */
  readonly current: number;
}

/**
 * Returns the groups to choose from. If there are more groups than entries, it divides them into
 * equal ranges and picks a random group from each.
 */
function groupsOnOffer(groupMax: number, entries: number): number[] {
  const share = Math.max(groupMax / entries, 1);
  return Array.from({ length: Math.min(groupMax, entries) }, (_, index) =>
    Math.floor(1 + (index + random.next()) * share),
  );
}

/** Lets the player choose another ranking group. This is possible once in each run. */
@registered('SltGroupView')
export class SltGroupView extends SkinnedView<GroupChoice> {
  declare viewController: BaseSltGroupViewController;
  private readonly parts = this.needs({ selectNode: ToggleGroup, go_btn: PLButton });
  private groups: readonly number[] = [];

  protected override onInit(): void {
    super.onInit();
    const { selectNode, go_btn } = this.parts;
    selectNode.onSelect = () => {
      setGrey(go_btn.node, false);
    };
    go_btn.onTouchEnd = () => {
      const group = this.groups[selectNode.selectedIndex];
      if (group) void this.viewController.handleConfirm(group);
      else
        pulseOnce(...selectNode.toggles.flatMap((entry) => (entry.interactable ? entry.node : [])));
    };
  }

  protected override onOpen({ groupMax, current }: GroupChoice): void {
    const { selectNode, go_btn } = this.parts;
    this.groups = groupsOnOffer(groupMax, selectNode.toggles.length);
    selectNode.selectedIndex = -1;
    setGrey(go_btn.node, true);
    for (const [index, entry] of selectNode.toggles.entries()) {
      const group = this.groups[index];
      entry.node.active = group !== undefined;
      entry.interactable = group !== current;
      const [name, mark] = [entry.node.find('group_name'), entry.node.find('current')];
      if (name) name.component(Label).string = i18nManager.getLabel('UI_group_num', [group ?? 0]);
      if (mark) mark.active = group === current;
    }
  }
}
