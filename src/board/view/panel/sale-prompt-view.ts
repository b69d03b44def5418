import { i18nLabel } from '../../../core/i18n-label';
import { i18nManager } from '../../../core/i18n-manager';
import { registered, Sprite } from '../../../engine';
import { BaseView, PLButton } from '../../../ui';
import { OprType } from '../../model/item-offers';
import { withItemFrame } from '../../model/item-sprites';
import type { SalePromptViewController, SaleQuestion } from './sale-prompt-view-controller';

/** Title and question by what is about to be done. */
const words: Readonly<Partial<Record<OprType, readonly [title: string, question: string]>>> = {
  [OprType.SALE]: ['UI_sell_title', 'UI_sell_remind'],
  [OprType.DROP]: ['sell_drop_title', 'sell_drop_remind'],
  [OprType.UNLOCK]: ['sell_unlock_title', 'sell_unlock_remind'],
  [OprType.SPEED_UP]: ['sell_speed_title', 'sell_speed_remind'],
};

@registered('SalePromptView')
export class SalePromptView extends BaseView<SaleQuestion> {
  declare viewController: SalePromptViewController;

  private readonly parts = this.needs({
    ...{ title: i18nLabel, message: i18nLabel, item_icon: Sprite },
    ...{ pay_btn: PLButton, pay_price: i18nLabel, sell_btn: PLButton, cancel_btn: PLButton },
  });

  override viewPrefabDirectory(): string {
    return 'gameassets/-views/boardpage';
  }

  protected override onInit(): void {
    const { pay_btn, sell_btn, cancel_btn } = this.parts;
    pay_btn.onTouchEnd = () => this.viewController.confirm();
    sell_btn.onTouchEnd = () => this.viewController.confirm();
    cancel_btn.onTouchEnd = () => this.close();
  }

  protected override onOpen({ item, offer }: SaleQuestion): void {
    const { title, message, item_icon, pay_btn, pay_price, sell_btn } = this.parts;
    const [titleKey = '', messageKey = ''] = words[offer.type] ?? [];
    const isPaid = offer.by === 'diamonds';
    title.string = titleKey;
    message.string = item.taskNeed && !isPaid ? 'sell_wanted' : messageKey;
    message.params = [i18nManager.getLabel(item.itemConfig.name)];
    pay_price.params = [offer.price];
    pay_btn.node.active = isPaid;
    sell_btn.node.active = !isPaid;
    withItemFrame(item.itemId, (frame) => {
      item_icon.frame = frame;
    });
  }
}
