/*
 * Turns the id of a pack into a filled window: the row is looked up on opening and decides the
 * scene, the title and the goods. The item box and the floating props are set up once in `onInit`,
 * so each opening only swaps the data in them.
 */
import { GiftModel } from '../../config/models';
import { i18nManager } from '../../core/i18n-manager';
import { Label, Node, registered } from '../../engine';
import { BaseView } from '../../ui';
import { GiftBoxItem } from './gift-box-item';
import type { GiftPackOptions } from './gift-pack-view-controller';
import { floatPropsForever } from './offer-motion';

/**
 * Shows a gift pack in front of the scene that its `pagetitle` names, or in front of the first
 * scene if none has that name.
 */
@registered('GiftPackView')
export class GiftPackView extends BaseView<GiftPackOptions> {
  private readonly parts = this.needs({ title: Label, scenes: Node, gift_box_item: Node });
  private readonly item = this.addChildView(new GiftBoxItem());

  override viewPrefabDirectory(): string {
    return 'remote/-views/giftpack';
  }

  protected override onInit(): void {
    this.item.bindNode(this.parts.gift_box_item);
    this.item.onPaid = () => this.close();
    // Hidden scenes are started too, because `onOpen` only switches `active`; starting the endless
    // tweens there would add another set with each opening.
    for (const scene of this.parts.scenes.children) floatPropsForever(scene);
  }

  protected override onOpen({ id }: GiftPackOptions): void {
    const pack = GiftModel.getModelById(id);
    if (!pack) {
      this.close();
      return;
    }
    const scenes = this.parts.scenes.children;
    const chosen = scenes.find(({ name }) => name === pack.pagetitle) ?? scenes[0];
    for (const scene of scenes) scene.active = scene === chosen;
    this.parts.title.string = i18nManager.getLabel(pack.giftname);
    this.item.setModel(pack);
    this.item.goods.popIn();
  }
}
