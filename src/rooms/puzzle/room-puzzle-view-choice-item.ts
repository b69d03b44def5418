import { type Frame, fade, Label, Node, Sprite, setGrey, tween } from '../../engine';
import { ChildView, PLButton } from '../../ui';

/** The button of one of a puzzle's two choices. */
export class RoomPuzzleViewChoiceItem extends ChildView {
  private readonly parts = this.needs({
    target: PLButton,
    iconSprite: Sprite,
    rightNode: Node,
    wrongNode: Node,
    price: Node,
    price_label: Label,
  });
  /** Whether this is the right choice. */
  isFine = false;

  constructor(private readonly iconClickCallback: (item: RoomPuzzleViewChoiceItem) => void) {
    super();
  }

  protected override onInit(): void {
    this.parts.target.onTouchEnd = () => this.iconClickCallback(this);
  }

  /** Shows the picture of the choice. If it was chosen last, also shows whether it was right. */
  updateIcon(icon: Frame | null, isRight: boolean, wasChosenLast: boolean): void {
    const { iconSprite, rightNode, wrongNode } = this.parts;
    this.isFine = isRight;
    iconSprite.frame = icon;
    rightNode.active = wasChosenLast && isRight;
    wrongNode.active = wasChosenLast && !isRight;
    this.setGreyExceptMarks(wasChosenLast);
  }

  /** Answers the tap at once, before the player sees whether the choice was right. */
  showAsChosen(): void {
    this.setGreyExceptMarks(true);
    this.setPrice(0);
  }

  setPrice(price: number): void {
    fade(this.parts.price, price > 0);
    if (price > 0) this.parts.price_label.string = String(price);
  }

  showWhetherRight(): void {
    const mark = this.isFine ? this.parts.rightNode : this.parts.wrongNode;
    fade(mark, true);
    mark.scale = 2;
    tween(mark).to(0.2, { scale: 1.4 }, { easing: 'backOut' }).start();
  }

  /** Makes the button grey, but never the mark that says whether the choice was right. */
  private setGreyExceptMarks(isGrey: boolean): void {
    const { target, rightNode, wrongNode } = this.parts;
    setGrey(target.node, isGrey);
    for (const mark of [rightNode, wrongNode]) setGrey(mark, false);
  }
}
