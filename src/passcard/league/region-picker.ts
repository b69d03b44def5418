/*
 * Lets the player choose a region in one list that is filled up to twice: with provinces, and then
 * with the cities of the tapped province. Taps on the chips go through `setChosenRegion`, which
 * stores the choice and updates the path text, the buttons and the note from it. Nothing is sent
 * to the server here. The owner receives the ids or the cancellation through the `PickerActions`
 * that it passes in.
 */
import { i18nManager } from '../../core/i18n-manager';
import { fade, fadeInNewContent, Label, Node, type Prefab, ScrollView, tween } from '../../engine';
import { ChildView, PLButton } from '../../ui';
import { League } from './league';
import { citiesOf, provinces, type Region } from './regions';

interface PickerActions {
  /**
   * `city` is 0 if the province has no cities, as in `confirm(110000, 0)`.
   */
  confirm(province: number, city: number): void;
  /** Closes the picker. The player's region stays as it is. */
  cancel(): void;
}

/** Lets the player choose a province, and then one of its cities if it has any. */
export class RegionPicker extends ChildView {
  private readonly parts = this.needs({
    choice: Label,
    regions: ScrollView,
    region_back_btn: PLButton,
    confirm: PLButton,
    region_note: Node,
  });
  private province: Region | null = null;
  private city: Region | null = null;

  constructor(
    private readonly chip: Prefab,
    private readonly actions: PickerActions,
  ) {
    super();
  }

  open(): void {
    fade(this.node, true);
    // Drops the choice of an earlier opening, and also the province when the back button returns
    // from the cities.
    this.setChosenRegion(null, null);
    this.showRegions(provinces(), (province) => {
      this.setChosenRegion(province, null);
      const cities = citiesOf(province.id);
      // A province without cities keeps the list of provinces in place, so the player can still
      // tap another one.
      if (cities.length > 0)
        this.showRegions(cities, (city) => this.setChosenRegion(province, city));
    });
  }

  protected override onInit(): void {
    const { region_back_btn, confirm } = this.parts;
    // From the cities, or from a tapped province that has some, the button goes back to an empty
    // choice of provinces. Otherwise it leaves the picker.
    region_back_btn.onTouchEnd = () => (this.hasCityChoice ? this.open() : this.actions.cancel());
    confirm.onTouchEnd = () => this.actions.confirm(this.province?.id ?? 0, this.city?.id ?? 0);
  }

  private get hasCityChoice(): boolean {
    return !!this.province && citiesOf(this.province.id).length > 0;
  }

  private showRegions(regions: readonly Region[], pick: (region: Region) => void): void {
    const list = this.parts.regions;
    list.content?.destroyAllChildren();
    const marks = regions.map((region) => {
      const node = this.chip.instantiate();
      const mark = node.child('chosen');
      node.name = `region_${region.id}`;
      for (const label of node.getComponentsInChildren(Label)) label.string = region.name;
      node.component(PLButton).onTouchEnd = () => {
        // `marks` is complete by the time of a tap, so the handler can clear the marks of chips
        // that were created after its own.
        for (const other of marks) other.active = other === mark;
        pick(region);
      };
      list.content?.addChild(node);
      return mark;
    });
    list.scrollToTop();
    fadeInNewContent(this.node);
  }

  private setChosenRegion(province: Region | null, city: Region | null): void {
    const { choice, region_back_btn, confirm, region_note } = this.parts;
    // Both fields must be set before the lines below, because `hasCityChoice` reads the stored
    // province.
    this.province = province;
    this.city = city;
    const please = i18nManager.getLabel('league_region_choose');
    const words = [province?.name ?? please, ...(this.hasCityChoice ? [city?.name ?? please] : [])];
    choice.string = words.join(' · ');
    // While the player has no region yet, the first step offers no way back, because there is no
    // earlier region to keep.
    region_back_btn.node.active = this.hasCityChoice || League.instance.ProvinceId > 0;

    const isWhole = !!province && (!this.hasCityChoice || !!city);
    // Must be checked before `active` is set below. The button then pops up only when it appears,
    // and not again when the player taps another city.
    if (isWhole && !confirm.node.active) {
      tween(confirm.node.setScale(0)).to(0.24, { scale: 1 }, { easing: 'backOut' }).start();
    }
    confirm.node.active = isWhole;
    fade(region_note, !isWhole);
  }
}
