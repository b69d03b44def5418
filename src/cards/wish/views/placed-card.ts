import { AudioPath } from '../../../core/audio-path';
import { Atlas, Node, type Point, Sprite, type Tween, tween, uiSound } from '../../../engine';
import { ChildView } from '../../../ui';
import { SingleCardView } from '../../face/single-card-view';
import type { CardData } from '../../model/card-data';
import { showCardBack } from './card-back';
import { shakeTween } from './shake';

const SHOWN_SCALE = 0.8;
const LAID_SCALE = 0.67;

/**
 * The animated picture of a card that the player has picked for a wish. It flies from the picker to
 * its slot, and from there into the crystal ball.
 */
export class PlacedCard extends ChildView {
  private readonly parts = this.needs({ positive: Node, back: Sprite, card_back: Atlas });
  private readonly face = this.addChildView(new SingleCardView());
  private start!: Point;
  private motion: Tween | null = null;

  /**
   * `index` counts the slots from the left. `slot` and `sphere` must have the same parent node as
   * the card.
   */
  constructor(
    private readonly index: number,
    private readonly slot: Node,
    private readonly sphere: Node,
  ) {
    super();
  }

  protected override onInit(): void {
    this.start = { x: this.node.x, y: this.node.y };
    this.face.bindNode(this.parts.positive);
    this.face.doNotShowTags();
    this.hideCard();
  }

  hideCard(): void {
    this.motion?.stop();
    this.face.clear();
    this.node.active = false;
  }

  /** Shows the card, turns it over and lays it on the slot. */
  flyOneCard(card: CardData): void {
    const { node, slot, start } = this;
    const { positive, back, card_back } = this.parts;
    this.motion?.stop();
    // If a card already lies on the slot, it fades out first.
    const isLaid = node.active;
    if (!isLaid) Object.assign(node, { active: true, opacity: 0 });
    this.motion = tween(node)
      .to(isLaid ? 0.12 : 0, { opacity: 0 })
      .call(() => {
        node.setPosition(start.x, start.y).setScale(SHOWN_SCALE).angle = 0;
        positive.scaleX = 1;
        back.node.scaleX = 0;
        this.face.setData(card);
        showCardBack(back, card_back, card);
      })
      .to(0.12, { opacity: 255 })
      .sequence(tween(positive).to(0.3, { scaleX: 0 }, { easing: 'quartIn' }))
      .call(() => this.playSoundIfFirstCard(AudioPath.FLY_DOWN))
      .sequence(tween(back.node).to(0.3, { scaleX: 1 }, { easing: 'sineOut' }))
      .delay(0.1 * this.index)
      .to(0.4, { x: slot.x, y: slot.y + 20, angle: slot.angle }, { easing: 'quartInOut' })
      .delay(0.2 - 0.1 * this.index)
      .call(() => this.playSoundIfFirstCard(AudioPath.FLIP))
      .to(0.2, { scale: LAID_SCALE })
      .delay(0.1)
      .to(0.2, { y: slot.y }, { easing: 'circOut' })
      .start();
  }

  /**
   * Shakes the card and moves it into the crystal ball. This works from any position, so the player
   * needn't wait until the card has reached its slot.
   */
  async playCardShakeAndFlyAnim(): Promise<void> {
    const { node, slot, sphere } = this;
    const side = this.index - 1;
    const { angle } = slot;
    this.motion?.stop();
    node.opacity = 255;
    this.parts.positive.scaleX = 0;
    this.parts.back.node.scaleX = 1;
    const rim = { x: sphere.x + side * 250, y: sphere.y - (side ? 150 : 270), angle: side * 50 };
    this.motion = tween(node)
      .to(0.5, { x: slot.x, y: slot.y + 90, angle, scale: LAID_SCALE }, { easing: 'sineOut' })
      .call(() => this.playSoundIfFirstCard(AudioPath.SHAKE))
      .sequence(shakeTween(node, 5, angle))
      .to(0.3, rim, { easing: 'sineInOut' })
      .call(() => this.playSoundIfFirstCard(AudioPath.FLY_INTO))
      .parallel(
        tween(node).to(0.3, { x: sphere.x, y: sphere.y }, { easing: 'backInOut' }),
        tween(node).to(0.25, { scale: 0 }, { easing: 'quartIn' }),
      )
      .start();
    await this.motion.done;
  }

  /** Plays a sound only for the first of the three cards, because they move at the same time. */
  private playSoundIfFirstCard(path: string): void {
    if (this.index === 0) uiSound.play(path);
  }
}
