import { i18nManager } from '../../core/i18n-manager';
import { Label, Node, type Prefab, ScrollView, tween } from '../../engine';
import { ChildView, PLButton } from '../../ui';
import { citiesOf, provinces, type Region } from './regions';

/** First the province, then one of its cities if it has any; then the choice can be confirmed. */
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
    private readonly onConfirm: (province: number, city: number) => void,
  ) {
    super();
  }

  /** Begins anew, with the provinces. */
  open(): void {
    this.show();
    this.choose(null, null);
    this.offer(provinces(), (province) => {
      this.choose(province, null);
      const cities = citiesOf(province.id);
      if (cities.length > 0) this.offer(cities, (city) => this.choose(province, city));
    });
  }

  protected override onInit(): void {
    const { region_back_btn, confirm } = this.parts;
    region_back_btn.onTouchEnd = () => this.open();
    confirm.onTouchEnd = () => this.onConfirm(this.province?.id ?? 0, this.city?.id ?? 0);
  }

  private offer(regions: readonly Region[], pick: (region: Region) => void): void {
    const list = this.parts.regions;
    list.content?.destroyAllChildren();
    const marks = regions.map((region) => {
      const node = this.chip.instantiate();
      const mark = node.child('chosen');
      node.name = `region_${region.id}`;
      for (const label of node.getComponentsInChildren(Label)) label.string = region.name;
      node.component(PLButton).onTouchEnd = () => {
        for (const other of marks) other.active = other === mark;
        pick(region);
      };
      list.content?.addChild(node);
      return mark;
    });
    list.scrollToTop();
  }

  private choose(province: Region | null, city: Region | null): void {
    const { choice, region_back_btn, confirm, region_note } = this.parts;
    this.province = province;
    this.city = city;
    const needsCity = !!province && citiesOf(province.id).length > 0;
    const please = i18nManager.getLabel('league_region_choose');
    const words = needsCity ? [province.name, city?.name ?? please] : [province?.name ?? please];
    choice.string = words.join(' · ');
    region_back_btn.node.active = needsCity;

    const isWhole = !!province && (!needsCity || !!city);
    if (isWhole && !confirm.node.active) {
      tween(confirm.node.setScale(0)).to(0.24, { scale: 1 }, { easing: 'backOut' }).start();
    }
    confirm.node.active = isWhole;
    region_note.active = !isWhole;
  }
}
