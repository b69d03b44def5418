import { i18nLabel } from '../../core/i18n-label';
import { i18nManager } from '../../core/i18n-manager';
import { Label, Node, registered } from '../../engine';
import { PlayerManager } from '../../player/player-manager';
import { ResourceType } from '../../player/resource-type';
import { BaseView, PLButton } from '../../ui';
import { buyRefill, refillAmount, refillPrice } from './energy-refill';
import type { EnergyWindowOptions } from './plus-power-view-controller';

/** With so little the player can hardly go on. */
const LOW = 10;

/** Sells an energy refill for diamonds. */
@registered('PlusPowerView')
export class PlusPowerView extends BaseView<EnergyWindowOptions> {
  private readonly parts = this.needs({
    title: i18nLabel,
    message: i18nLabel,
    amount: Label,
    note: Label,
    wait_btn: PLButton,
    free_btn: PLButton,
    diamond_btn: PLButton,
    fit_diamond: Node,
    price_label: Label,
  });
  /** What the button says; nothing else is taken. */
  private price = -1;
  private hasGotEnergy = false;
  private hasPaid = false;

  override viewPrefabDirectory(): string {
    return 'remote/-views/power';
  }

  protected override onInit(): void {
    this.parts.wait_btn.onTouchEnd = () => this.close();
    const { free_btn, diamond_btn } = this.parts;
    for (const button of [free_btn, diamond_btn]) button.onTouchEnd = () => this.buy(button.node);
    // Energy comes back and a new day makes it cheaper while the player thinks.
    this.loopCall(1, 1, () => {
      if (this.isActive() && !this.hasGotEnergy) this.refresh();
    });
  }

  protected override onOpen(): void {
    this.hasGotEnergy = false;
    this.hasPaid = false;
    this.refresh();
  }

  protected override onClose(): void {
    this.param.closeCallback?.(this.hasGotEnergy);
    this.param.hasBuyPowerCall?.(this.hasPaid);
  }

  private buy({ worldPosition }: Node): void {
    // It is on its way out already.
    if (this.hasGotEnergy) return;
    const { price } = this;
    this.hasGotEnergy = buyRefill(price, worldPosition);
    this.hasPaid = this.hasGotEnergy && price > 0;
    if (this.hasGotEnergy) this.close();
    else this.refresh();
  }

  private refresh(): void {
    const { title, message, note, free_btn, diamond_btn, fit_diamond, price_label } = this.parts;
    const energy = PlayerManager.instance.userResData.getResourceByType(ResourceType.Power);
    const refill = refillAmount();
    const price = refillPrice();
    this.price = price;
    title.string = energy < LOW ? 'energy_title' : 'energy_more';
    message.string = price === 0 ? 'energy_gift' : 'energy_question';
    this.parts.amount.string = i18nManager.getLabel('energy_amount', [refill]);
    note.string = i18nManager.getLabel('energy_note', [energy, energy + refill]);
    free_btn.node.active = price === 0;
    diamond_btn.node.active = price !== 0;
    diamond_btn.interactable = price >= 0;
    fit_diamond.active = price > 0;
    price_label.string = price < 0 ? i18nManager.getLabel('energy_closed') : String(price);
  }
}
