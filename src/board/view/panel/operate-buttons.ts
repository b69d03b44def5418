import { i18nLabel } from '../../../core/i18n-label';
import { fadeInNewContent, Layout, type Node, type Rect, strayTaps, tween } from '../../../engine';
import { ResourceType } from '../../../player/resource-type';
import { PLButton } from '../../../ui';
import type { ItemAction } from '../../model/accept-offer';
import type { BaseItem } from '../../model/base-item';
import { type ItemOffer, OprType } from '../../model/item-offers';

interface OperateButton {
  readonly node: Node;
  readonly label: i18nLabel | null;
}

/** The row of buttons at the right end of the panel. Each kind of button is a node of the row. */
export class OperateButtons {
  private readonly buttons = new Map<string, OperateButton>();
  private item: BaseItem | null = null;
  private offers: readonly ItemOffer[] = [];
  private names: readonly string[] = [];

  constructor(
    private readonly row: Node,
    onClick: (action: ItemAction) => void,
  ) {
    for (const node of row.children) {
      this.buttons.set(node.name, { node, label: node.getComponentInChildren(i18nLabel) });
      node.component(PLButton).chooseActionOnPress(() => {
        const { item } = this;
        const offer = this.offers[this.names.indexOf(node.name)];
        return item && offer ? () => onClick({ item, offer }) : undefined;
      });
    }
  }

  /** The resource that the board pays for sold items. Its picture is shown on the buttons. */
  set saleResource(type: ResourceType) {
    for (const node of this.row.walk()) {
      if (node.name === 'star') node.active = type === ResourceType.Star;
      if (node.name === 'cup_star') node.active = type === ResourceType.CupStar;
    }
  }

  show(item: BaseItem, offers: readonly ItemOffer[]): void {
    this.offers = offers;
    const names = offers.map((_, index) => this.buttonNameAt(index));
    const isChanged = names.join() !== this.names.join();
    const isReplaced = this.names.length > 0 && isChanged;
    // The same item may get other buttons as time passes, without a touch. They appear with an
    // animation then.
    if (isChanged && item === this.item) fadeInNewContent(this.row);
    this.item = item;
    // A new button may appear just where the player is about to tap. It ignores taps for a moment,
    // unless the player is touching the board right now.
    const isSurprise = isReplaced && !(strayTaps.isHandlingTouch && !strayTaps.isHandlingClick);
    this.names = names;
    for (const [name, { node, label }] of this.buttons) {
      const offer = offers[names.indexOf(name)];
      node.active = offer !== undefined;
      if (label && offer) this.updatePrice(node, label, offer);
      if (isSurprise && offer && offer.by !== 'free') strayTaps.noteSurprise(node);
    }
  }

  /** Makes the buttons do nothing until they are shown again, because their panel disappears. */
  ignoreTaps(): void {
    this.item = null;
  }

  get width(): number {
    const widths = this.shownButtons.map(({ width }) => width + GAP);
    return widths.reduce((sum, width) => sum + width, 0);
  }

  /** Returns where the first button of this type is on the screen, for guides. */
  buttonRect(wanted: OprType): Rect | null {
    const name = this.names[this.offers.findIndex(({ type }) => type === wanted)];
    return this.buttons.get(name ?? '')?.node.worldBounds ?? null;
  }

  /** Lets the buttons pulse twice, while a light flashes over them. */
  pulseButtons(): void {
    for (const [index, node] of this.shownButtons.entries()) {
      const pulse = tween(node).delay(index * 0.05);
      const light = tween(node.child('flash')).delay(index * 0.05);
      for (let time = 0; time < 2; time++) {
        pulse.to(0.12, { scale: 1.12 }, { easing: 'sineOut' }).to(0.15, { scale: 1 });
        light.to(0.12, { opacity: 200 }, { easing: 'sineOut' }).to(0.15, { opacity: 0 });
      }
      pulse.start();
      light.start();
    }
  }

  /** Writes the price on a button and fits the button's width to it. */
  private updatePrice(node: Node, label: i18nLabel, { by, price, minutes = 0 }: ItemOffer): void {
    const number = by === 'video' ? minutes : price;
    if (label.params[0] === number) return;
    label.params = [number];
    label.node.active = by !== 'video' || minutes > 0;
    const face = node.find('face');
    if (!face) return;
    face.component(Layout).updateLayout();
    node.width = face.width + BUTTON_PADDING;
  }

  private get shownButtons(): Node[] {
    return this.row.children.filter(({ active }) => active);
  }

  /**
   * Returns the name of the button for an offer. Selling gets a small button if there is a better
   * offer.
   */
  private buttonNameAt(index: number): string {
    const { type, by } = this.offers[index] as ItemOffer;
    if (type === OprType.SALE && index > 0) return 'sale_small';
    return looks[type][by] ?? '';
  }
}

/** Names of the button nodes, by action and kind of payment. */
const looks: Readonly<Record<OprType, Partial<Record<ItemOffer['by'], string>>>> = {
  [OprType.NONE]: {},
  [OprType.SALE]: { free: 'sale' },
  [OprType.DROP]: { free: 'drop' },
  [OprType.UNLOCK]: {
    free: 'unlock_free',
    diamonds: 'unlock_diamonds',
    video: 'unlock_video',
  },
  [OprType.SPEED_UP]: {
    free: 'speed_up_free',
    diamonds: 'speed_up_diamonds',
    video: 'speed_up_video',
  },
};

const GAP = 10;
/** Width of a button without its text. */
const BUTTON_PADDING = 32;
