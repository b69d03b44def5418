/*
 * Shows the contents of a box by wrapping the shared `ItemDetail` in a window of its own. `onInit`
 * creates the detail part and binds it to its node, which has to happen before `onOpen` fills it.
 */
import { i18nLabel } from '../../../../core/i18n-label';
import { Node, Prefab, registered } from '../../../../engine';
import { BaseView } from '../../../../ui';
import { ItemHelper } from '../../../model/item-helper';
import { ItemDetail } from '../chain/item-detail';
import { resizePanel } from '../resize-panel';

@registered('CustomBoxDescView')
export class CustomBoxDescView extends BaseView<string> {
  private readonly parts = this.needs({
    panel: Node,
    title: i18nLabel,
    detail_page: Node,
    merge_line_item: Prefab,
  });
  private detail!: ItemDetail;

  override viewPrefabDirectory(): string {
    return 'gameassets/-views/mergeline/prefabs';
  }

  protected override onInit(): void {
    this.detail = this.addChildView(new ItemDetail(this.parts.merge_line_item));
    this.detail.bindNode(this.parts.detail_page);
  }

  protected override onOpen(itemId: string): void {
    const row = ItemHelper.itemConfigForId(itemId);
    // An unknown id leaves title, contents and height unchanged.
    if (!row) return;
    this.parts.title.string = row.name;
    // The call fills the detail part and returns the height for its products, so it can't be
    // dropped as a mere measurement.
    resizePanel(this.parts.panel, this.detail.showItemAndGetWindowHeight(row));
  }
}
