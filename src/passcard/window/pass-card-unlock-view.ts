import { i18nManager } from '../../core/i18n-manager';
import { Label, registered } from '../../engine';
import { BaseView, PLButton } from '../../ui';
import { PASS_WINDOWS } from '../model/pass-define';
import type { PassCardUnlockViewController } from './dialog-controllers';

interface LevelOffer {
  readonly unlockLevel: number;
  /** Diamonds. */
  readonly unlockPrice: number;
}

@registered('PassCardUnlockView')
export class PassCardUnlockView extends BaseView<LevelOffer> {
  declare viewController: PassCardUnlockViewController;
  private readonly parts = this.needs({ message: Label, price: Label, buy_btn: PLButton });

  override viewPrefabDirectory(): string {
    return PASS_WINDOWS;
  }

  protected override onOpen({ unlockLevel, unlockPrice }: LevelOffer): void {
    const { message, price, buy_btn } = this.parts;
    message.string = i18nManager.getLabel('pass_unlock_ask', [unlockLevel]);
    price.string = String(unlockPrice);
    buy_btn.onTouchEnd = () => this.viewController.answer(true);
  }
}
