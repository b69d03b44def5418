/*
 * Shows a window for one piece in one of two forms, giving or receiving, chosen by `type` each
 * time it opens. The form decides the texts and which of the two buttons is visible. Both buttons
 * pass through the same busy check before a request goes out, and the outcome of that request
 * decides whether the window closes or stays for another try.
 */
import { AudioPath } from '../../../core/audio-path';
import { i18nLabel } from '../../../core/i18n-label';
import { i18nManager } from '../../../core/i18n-manager';
import { Label, Node, registered, tween, uiSound } from '../../../engine';
import { PLButton } from '../../../ui';
import { JigsawController } from '../jigsaw-controller';
import { GiveViewType } from '../jigsaw-define';
import { giveAwayByLink, type PieceGift, receiveJigsaw } from '../jigsaw-gifts';
import { showPieceAsReward } from '../jigsaw-windows';
import { JigsawPictureView } from './jigsaw-picture-view';

interface GiveParam extends PieceGift {
  readonly type: GiveViewType;
}

/**
 * Shows one puzzle piece in large size. The player can give it to a friend, or accept it from one.
 */
@registered('GiveJigsawView')
export class GiveJigsawView extends JigsawPictureView<GiveParam> {
  private readonly parts = this.needs({
    title: i18nLabel,
    piece: Node,
    message: Label,
    note: i18nLabel,
    give_btn: PLButton,
    claim_btn: PLButton,
  });
  /**
   * Shared by both buttons, so that one request at a time can run from this window.
   */
  private isAsking = false;

  protected override onInit(): void {
    super.onInit();
    this.parts.give_btn.onTouchEnd = () => void this.runUnlessBusy(() => this.give());
    this.parts.claim_btn.onTouchEnd = () => void this.runUnlessBusy(() => this.receive());
  }

  protected override onOpen(param: GiveParam): void {
    super.onOpen(param);
    const { title, piece, message, note, give_btn, claim_btn } = this.parts;
    const { pieceNumber, type } = param;
    const isGiving = type === GiveViewType.GiveView;
    const texts = isGiving ? 'jigsaw_give' : 'jigsaw_receive';
    const held = JigsawController.instance.countUnplacedPieces(pieceNumber);
    title.string = `${texts}_title`;
    message.string = i18nManager.getLabel(`${texts}_message`, [pieceNumber, held]);
    note.string = `${texts}_note`;
    give_btn.node.active = isGiving;
    claim_btn.node.active = !isGiving;
    // The children are named by piece number. For piece 7, only the child named "7" stays visible,
    // though all of them get their picture below.
    for (const one of piece.children) one.active = one.name === String(pieceNumber);
    void this.loadPictureInto(piece.children);
    piece.angle = 30;
    tween(piece.setScale(0)).to(0.45, { scale: 1, angle: -6 }, { easing: 'backOut' }).start();
    uiSound.play(AudioPath.BOX_OPEN);
  }

  /**
   * Drops a tap while a request is running or the window is hidden. The flag is also cleared when
   * the request fails; otherwise both buttons would stay dead.
   */
  private async runUnlessBusy(request: () => Promise<void>): Promise<void> {
    if (this.isAsking || !this.viewController.isViewVisible) return;
    this.isAsking = true;
    await request().finally(() => {
      this.isAsking = false;
    });
  }

  /**
   * Gives the piece away. The window also closes if the server doesn't reply, because the piece may
   * have been given anyway, and a second tap must not give another one.
   */
  private async give(): Promise<void> {
    const isGiven = await giveAwayByLink(this.param.pieceNumber);
    const isUnsure = JigsawController.instance.pieceBeingGiven !== null;
    if ((isGiven || isUnsure) && this.isValid()) this.close();
  }

  private async receive(): Promise<void> {
    const { recordId } = this.param;
    // A late piece can arrive after this window has closed or has opened again for another gift.
    // The reward is shown in either case, but the window closes only if it still shows the gift
    // with the `recordId` remembered above.
    const outcome = await receiveJigsaw(recordId, (late) => {
      showPieceAsReward(late);
      if (this.isValid() && this.param.recordId === recordId) this.close();
    });
    if (typeof outcome === 'number') showPieceAsReward(outcome);
    // After 'unreached' the window stays open, so the player can tap again. Every other outcome
    // closes it, with or without a piece.
    if (outcome !== 'unreached' && this.isValid()) this.close();
  }
}
