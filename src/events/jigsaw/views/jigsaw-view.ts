import { AudioPath } from '../../../core/audio-path';
import { Entry } from '../../../core/entry';
import { EventName } from '../../../core/event-name';
import { i18nLabel } from '../../../core/i18n-label';
import { tip } from '../../../core/tips-manager';
import {
  fade,
  Label,
  Node,
  type Point,
  rectContains,
  registered,
  Sprite,
  type TouchEvent,
  timers,
  tween,
  tweens,
  uiSound,
} from '../../../engine';
import { GiftBoxGoods } from '../../../store/gift-packs/gift-box-goods';
import { PLButton, pulseOnce } from '../../../ui';
import { throwConfetti } from '../../../ui/reward/celebration';
import { setRewardPicture } from '../../../ui/reward/reward-manager';
import { Winnings } from '../../../ui/reward/winnings';
import { JigsawController } from '../jigsaw-controller';
import { type ActivityTriggerType, GiveViewType, OMNIPOTENT_JIGSAW_IDX } from '../jigsaw-define';
import { canGive, isExchangeSupported } from '../jigsaw-gifts';
import {
  GiveJigsawViewController,
  JigsawRecordViewController,
  JigsawRuleViewController,
  pieceAsReward,
} from '../jigsaw-windows';
import { JigsawPictureView } from './jigsaw-picture-view';

/**
 * Seconds that a piece flies to its place (FLIGHT), and that a finished picture stays on the screen
 * (ADMIRE).
 */
const FLIGHT = 0.36;
const ADMIRE = 2;

const jigsaw = () => JigsawController.instance;

/**
 * The event's window: the picture above, and the player's pieces below. The child nodes of both are
 * named by the number of their piece.
 */
@registered('JigsawView')
export class JigsawView extends JigsawPictureView<ActivityTriggerType> {
  private readonly parts = this.needs({
    places: Node,
    pieces: Node,
    tray: Node,
    ghost: Node,
    finished: Node,
    confetti: Node,
    goods_layer: Node,
    hint: i18nLabel,
    rule_btn: PLButton,
    record_btn: PLButton,
  });
  private readonly goods = this.addChildView(new GiftBoxGoods());
  /** Whether the player has picked up the wild piece, and must choose a place for it. */
  private isWildInHand = false;
  /** Whether the finished picture is still shown. The record has already begun the next one. */
  private isCelebrating = false;

  protected override onInit(): void {
    super.onInit();
    const { places, tray, goods_layer, rule_btn, record_btn } = this.parts;
    this.goods.bindNode(goods_layer);
    this.setTapHandler(places, (placeNumber) => this.onPlaceTap(placeNumber));
    this.setTapHandler(tray, (pieceNumber) => this.onPieceTap(pieceNumber));
    tray.on('capture-end', (finger) => this.onPieceDrop(finger), this);
    rule_btn.onTouchEnd = () => Entry.require(JigsawRuleViewController).showView();
    record_btn.onTouchEnd = () => Entry.require(JigsawRecordViewController).showView();
    record_btn.node.active = isExchangeSupported();
    this.addEventListener(EventName.UPDATE_JIGSAW, () => this.updateTrayAndHint());
    this.loopCall(1, 1.6, () => this.hopUsablePieces());
  }

  protected override onOpen(trigger: ActivityTriggerType): void {
    super.onOpen(trigger);
    this.goods.showGoods(jigsaw().pictureRewards);
    this.drawPuzzle();
  }

  private setTapHandler(group: Node, tap: (pieceNumber: number) => void): void {
    for (const child of group.children) {
      child.component(PLButton).onTouchEnd = () => {
        if (!this.isCelebrating) tap(Number(child.name));
      };
    }
  }

  private onPlaceTap(placeNumber: number): void {
    if (jigsaw().isPlaced(placeNumber)) this.hopPlacedPiece(placeNumber);
    // If the player has the piece for this place, use that one and save the rare wild piece.
    else if (jigsaw().canPlace(placeNumber)) this.tryPlacePiece(placeNumber, placeNumber);
    else if (this.isWildInHand) this.tryPlacePiece(placeNumber, OMNIPOTENT_JIGSAW_IDX);
    else tip('jigsaw_missing');
  }

  private onPieceTap(pieceNumber: number): void {
    if (jigsaw().countUnplacedPieces(pieceNumber) === 0) {
      if (jigsaw().isPlaced(pieceNumber)) this.hopPlacedPiece(pieceNumber);
      else tip('jigsaw_missing');
    } else if (pieceNumber === OMNIPOTENT_JIGSAW_IDX) {
      this.isWildInHand = !this.isWildInHand;
      this.updateTrayAndHint();
      this.hopUsablePieces();
    } else if (jigsaw().canPlace(pieceNumber)) this.tryPlacePiece(pieceNumber, pieceNumber);
    else if (!canGive(pieceNumber)) tip('jigsaw_kept');
    // While the piece is still flying to its place, this tap is the second half of a double tap,
    // and doesn't mean that the player wants to give a piece away.
    else if (this.parts.pieces.child(String(pieceNumber)).scaleX === 1) {
      Entry.require(GiveJigsawViewController).showViewByType(pieceNumber, GiveViewType.GiveView);
    }
  }

  /**
   * Called when the player has dragged a piece onto the picture. A normal piece goes to its own
   * place, wherever it was dropped. The wild piece goes to the place where it was dropped.
   */
  private onPieceDrop({ startPoint, point: end }: TouchEvent): void {
    const { places, tray } = this.parts;
    const piece = childAt(tray, startPoint);
    const place = childAt(places, end);
    if (!piece || !place || this.isCelebrating) return;
    const pieceNumber = Number(piece.name);
    if (pieceNumber !== OMNIPOTENT_JIGSAW_IDX || jigsaw().countUnplacedPieces(pieceNumber) === 0) {
      if (jigsaw().isPlaced(pieceNumber)) this.hopPlacedPiece(pieceNumber);
      else this.onPieceTap(pieceNumber);
      return;
    }
    if (!this.isWildInHand) this.onPieceTap(pieceNumber);
    this.onPlaceTap(Number(place.name));
  }

  /** Lets a placed piece pulse, unless it is still flying to its place. */
  private hopPlacedPiece(pieceNumber: number): void {
    const piece = this.parts.pieces.child(String(pieceNumber));
    if (piece.scaleX === 1) pulseOnce(piece);
  }

  private tryPlacePiece(placeNumber: number, pieceNumber: number): void {
    this.isWildInHand = false;
    const outcome = jigsaw().placePiece(placeNumber, pieceNumber);
    if (outcome === 'refused') return;
    this.flyPieceToPlace(placeNumber, this.parts.tray.child(String(pieceNumber)));
    if (outcome === 'rewarded') this.celebrateAndShowNextPicture();
  }

  private flyPieceToPlace(placeNumber: number, fromTile: Node): void {
    const { pieces, places, tray } = this.parts;
    const piece = pieces.child(String(placeNumber));
    const { x, y } = places.child(String(placeNumber));
    // The last child is drawn above its siblings, so the piece flies above them.
    piece.removeFromParent();
    pieces.addChild(piece);
    piece.active = true;
    piece.angle = -14;
    piece.setPosition(tray.x + fromTile.x - pieces.x, tray.y + fromTile.y - pieces.y).setScale(0.4);
    tween(piece)
      .to(FLIGHT, { x, y, scale: 1.16, angle: 0 }, { easing: 'sineOut' })
      .call(() => this.playSoundIfVisible(AudioPath.JIGSAW_USE))
      .to(0.16, { scale: 1 }, { easing: 'backOut' })
      .start();
  }

  /** Plays a sound, unless the window was closed while a piece was still flying. */
  private playSoundIfVisible(path: string): void {
    if (this.viewController.isViewVisible) uiSound.play(path);
  }

  /**
   * Shows the finished picture without its seams, and then the reward. The reward also appears if
   * the window is closed meanwhile.
   */
  private celebrateAndShowNextPicture(): void {
    const { finished, confetti, hint } = this.parts;
    this.isCelebrating = true;
    hint.string = 'jigsaw_hint_finished';
    finished.active = true;
    finished.opacity = 0;
    tween(finished)
      .delay(FLIGHT + 0.2)
      .call(() => {
        this.playSoundIfVisible(AudioPath.JIGSAW_FINISH);
        throwConfetti(confetti);
      })
      .to(0.6, { opacity: 255 })
      .start();
    const won = new Winnings();
    won.hideUntilShown(jigsaw().pictureRewards);
    timers.delay(ADMIRE, async () => {
      await won.show();
      // If the window was closed and opened again meanwhile, it already shows the next picture.
      const isNext = this.isValid() && this.isCelebrating;
      if (isNext) await this.clearFinishedPicture();
      if (!this.isValid()) return;
      this.drawPuzzle();
      if (isNext) this.popInPieces();
    });
  }

  private clearFinishedPicture(): Promise<unknown> {
    const { pieces, ghost, finished, tray } = this.parts;
    void this.loadPictureInto([], [ghost]);
    for (const piece of pieces.children) piece.active = false;
    for (const tile of tray.children) tween(tile.child('icon')).to(0.2, { scale: 0 }).start();
    return tween(finished).to(0.35, { opacity: 0 }).start().done;
  }

  private drawPuzzle(): void {
    const { pieces, ghost, finished, tray } = this.parts;
    void this.loadPictureInto(pieces.children, [ghost, finished]);
    for (const tile of tray.children) {
      void setRewardPicture(tile.child('icon').component(Sprite), pieceAsReward(Number(tile.name)));
    }
    this.isCelebrating = false;
    finished.active = false;
    for (const piece of pieces.children) piece.active = jigsaw().isPlaced(Number(piece.name));
    this.updateTrayAndHint();
  }

  /** Lets the pieces of the next picture appear one after the other. */
  private popInPieces(): void {
    for (const [index, tile] of this.parts.tray.children.entries()) {
      tween(tile.child('icon').setScale(0))
        .delay(0.03 * index)
        .to(0.25, { scale: 1 }, { easing: 'backOut' })
        .start();
    }
  }

  private updateTrayAndHint(): void {
    // After the end of a run, the record is empty and the window is about to close.
    if (!jigsaw().isActivityOpen) return;
    for (const tile of this.parts.tray.children) {
      const pieceNumber = Number(tile.name);
      const count = jigsaw().countUnplacedPieces(pieceNumber);
      const fits = jigsaw().canPlace(pieceNumber);
      tile.child('icon').opacity = count > 0 ? 255 : 70;
      tile.child('count').component(Label).string = count > 0 ? `×${count}` : '';
      fade(tile.child('lit'), pieceNumber === OMNIPOTENT_JIGSAW_IDX ? this.isWildInHand : fits);
      fade(tile.child('spare'), !fits && canGive(pieceNumber));
    }
    if (!this.isCelebrating) this.parts.hint.string = this.currentHintKey();
  }

  private currentHintKey(): string {
    if (this.isWildInHand) return 'jigsaw_hint_choose';
    if (jigsaw().hasUnUse()) return 'jigsaw_hint_place';
    if (jigsaw().completablePictures > 0) return 'jigsaw_hint_wild';
    return jigsaw().allPieceNumbers.some(canGive) ? 'jigsaw_hint_give' : 'jigsaw_hint_collect';
  }

  /**
   * Makes all pieces pulse that can be placed now. If the wild piece is picked up, the empty places
   * pulse instead.
   */
  private hopUsablePieces(): void {
    if (this.isCelebrating) return;
    const { places, tray } = this.parts;
    for (const pieceNumber of jigsaw().allPieceNumbers) {
      const isAsking = this.isWildInHand
        ? !jigsaw().isPlaced(pieceNumber)
        : jigsaw().canPlace(pieceNumber);
      if (!isAsking) continue;
      const sign = (this.isWildInHand ? places : tray).child(`${pieceNumber}/icon`);
      tweens.stopAllOf(sign);
      tween(sign).to(0.16, { scale: 1.2 }).to(0.3, { scale: 1 }, { easing: 'backOut' }).start();
    }
  }
}

const childAt = (group: Node, { x, y }: Point): Node | undefined =>
  group.children.find((child) => rectContains(child.worldBounds, x, y));
