/*
 * Fills the window that explains payment outside the game, shows the steps for one of two ways,
 * and closes with `true` when either button is tapped.
 */
import { i18nManager } from '../../../core/i18n-manager';
import { Label, Node, registered, tween } from '../../../engine';
import { BaseView, PLButton } from '../../../ui';
import { formatPrice } from '../../pay/price';
import type { IosGuide, IosPurchaseViewController } from './ios-purchase-view-controller';

const STEPS = 3;

/** Explains step by step how the player can pay outside the game. */
@registered('IosPurchaseView')
export class IosPurchaseView extends BaseView<IosGuide> {
  /**
   * `declare` narrows the type without creating a field that could overwrite the inherited value.
   */
  declare viewController: IosPurchaseViewController;
  private readonly parts = this.needs({
    price: Label,
    link: Node,
    service: Node,
    copy_btn: PLButton,
    go_btn: PLButton,
  });

  override viewPrefabDirectory(): string {
    return 'remote/-views/iospurchase';
  }

  protected override onInit(): void {
    for (const button of [this.parts.copy_btn, this.parts.go_btn]) {
      button.onTouchEnd = () => this.viewController.closeWithAnswer(true);
    }
  }

  protected override onOpen({ fen, way }: IosGuide): void {
    const { parts } = this;
    parts.price.string = i18nManager.getLabel('ios_pay_total', [formatPrice(fen / 100)]);
    parts.link.active = way === 'link';
    parts.service.active = way === 'service';
    // `way` doubles as the name of a part, so its values must match the keys in `parts`. Children
    // after the third are not animated.
    for (const [index, step] of parts[way].children.slice(0, STEPS).entries()) {
      step.setScale(0.8);
      // The delays are 0, 0.08 and 0.16, so the third step reaches full size at 0.46.
      tween(step)
        .delay(0.08 * index)
        .to(0.3, { scale: 1 }, { easing: 'backOut' })
        .start();
    }
  }
}
