/*
 * Asks whether to buy a pass level, and reports a yes through the controller. The offer passed at
 * opening fills the texts, and only the buy button answers with `true` here.
 */
import { i18nManager } from '../../core/i18n-manager';
import { Label, Node, registered } from '../../engine';
import { BaseView, PLButton } from '../../ui';
import { PASS_WINDOW_FOLDER } from '../model/pass-define';
import type { PassCardUnlockViewController } from './dialog-controllers';

interface LevelOffer {
  readonly unlockLevel: number;
  /** In diamonds. */
  readonly unlockPrice: number;
  /** Whether the player can't earn any more points after buying this level. */
  readonly endsProgress?: boolean;
}

@registered('PassCardUnlockView')
export class PassCardUnlockView extends BaseView<LevelOffer> {
  /**
   * `declare` only narrows the type. It emits no field that could overwrite the inherited
   * controller.
   */
  declare viewController: PassCardUnlockViewController;
  private readonly parts = this.needs({
    message: Label,
    note: Node,
    price: Label,
    buy_btn: PLButton,
  });

  override viewPrefabDirectory(): string {
    return PASS_WINDOW_FOLDER;
  }

  protected override onOpen({ unlockLevel, unlockPrice, endsProgress }: LevelOffer): void {
    const { message, note, price, buy_btn } = this.parts;
    message.string = i18nManager.getLabel('pass_unlock_ask', [unlockLevel]);
    // `endsProgress` is optional, so the note also shows when it is left out.
    note.active = !endsProgress;
    price.string = String(unlockPrice);
    buy_btn.onTouchEnd = () => this.viewController.closeWithAnswer(true);
  }
}
