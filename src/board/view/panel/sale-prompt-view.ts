import { i18nLabel } from '../../../core/i18n-label';
import { i18nManager } from '../../../core/i18n-manager';
import { registered, Sprite } from '../../../engine';
import { BaseView, PLButton } from '../../../ui';
import { showItem } from '../../model/item-sprites';
import type { ItemQuestion, SalePromptViewController } from './sale-prompt-view-controller';

@registered('SalePromptView')
export class SalePromptView extends BaseView<ItemQuestion> {
  declare viewController: SalePromptViewController;

  private readonly parts = this.needs({
    title: i18nLabel,
    message: i18nLabel,
    item_icon: Sprite,
    pay_btn: PLButton,
    pay_price: i18nLabel,
    sell_btn: PLButton,
    cancel_btn: PLButton,
  });

  override viewPrefabDirectory(): string {
    return 'gameassets/-views/boardpage';
  }

  protected override onInit(): void {
    const { pay_btn, sell_btn, cancel_btn } = this.parts;
    pay_btn.onTouchEnd = () => this.viewController.closeWithYes();
    sell_btn.onTouchEnd = () => this.viewController.closeWithYes();
    cancel_btn.onTouchEnd = () => this.close();
  }

  protected override onOpen({ item, price = 0, ...question }: ItemQuestion): void {
    const { title, message, item_icon, pay_btn, pay_price, sell_btn } = this.parts;
    title.string = question.title;
    message.string = question.message;
    message.params = [i18nManager.getLabel(item.itemConfig.name)];
    pay_price.params = [price];
    pay_btn.node.active = price > 0;
    sell_btn.node.active = price === 0;
    showItem(item_icon, item.itemId);
  }
}
