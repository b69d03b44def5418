import { Node } from '../../engine';
import { ChildView } from '../../ui';
import { boardOf } from '../player-items';
import { UnclaimedItemButton } from '../unclaimed/unclaimed-item-button';
import { BoardChangeView } from './board-change-view';
import { MagicView } from './magic-view';
import type { StripHost, StripView } from './strip-view';

/** The strip's own buttons. They lie before all entrances. */
export class StripButtons extends ChildView {
  readonly boardChangeView = new BoardChangeView();
  readonly magicView = new MagicView();
  readonly unclaimedBtn = new UnclaimedItemButton();
  readonly views: readonly StripView[] = [this.boardChangeView, this.magicView, this.unclaimedBtn];

  private readonly parts = this.needs({ change: Node, magic_view: Node, unclaimed_item_btn: Node });

  constructor(private readonly strip: StripHost) {
    super();
  }

  protected override onInit(): void {
    const { strip, parts } = this;
    for (const view of this.views) this.addChildView(view).strip = strip;
    this.boardChangeView.bindNode(parts.change);
    this.magicView.bindNode(parts.magic_view);
    this.unclaimedBtn.bindNode(parts.unclaimed_item_btn);
  }

  get canBuildOrClaim(): boolean {
    return this.canBuild || this.canClaim;
  }

  /** Lets the button for the better next step hop. With `isOn` false, neither hops. */
  highlightNextStep(isOn: boolean): void {
    this.magicView.isBestNextStep = isOn && this.canBuild;
    this.unclaimedBtn.isBestNextStep = isOn && this.canClaim && !this.canBuild;
  }

  private get canBuild(): boolean {
    return this.magicView.isPlaced;
  }
  private get canClaim(): boolean {
    return this.unclaimedBtn.isPlaced && !boardOf(this.strip.boardType)?.gameBoard.isFull;
  }
}
