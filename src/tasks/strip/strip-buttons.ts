import { Node } from '../../engine';
import { ChildView } from '../../ui';
import { boardOf } from '../player-items';
import { UnclaimedItemButton } from '../unclaimed/unclaimed-item-button';
import { BoardChangeView } from './board-change-view';
import { MagicView } from './magic-view';
import type { StripHost, StripView } from './strip-view';

/** The buttons of the strip itself. In the strip, they come before all entrances. */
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
    return this.canBuild || this.canClaimItem;
  }

  /**
   * Suggests the next step to the player: the button for building hops, or else the one for
   * unclaimed items if the board has room, or else the one that leads to another board. With `isOn`
   * false, no button hops.
   */
  highlightNextStep(isOn: boolean): void {
    this.magicView.isBestNextStep = isOn && this.canBuild;
    this.unclaimedBtn.isBestNextStep = isOn && this.canClaimItem && !this.canBuild;
    this.boardChangeView.isBestNextStep = isOn && !this.canBuildOrClaim;
  }

  private get canBuild(): boolean {
    return this.magicView.isPlaced;
  }
  private get canClaimItem(): boolean {
    return this.unclaimedBtn.isPlaced && !boardOf(this.strip.boardType)?.gameBoard.isFull;
  }
}
