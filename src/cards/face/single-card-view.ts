/*
 * Draws one card on a bound node: frame, picture, name, moons, tags and a glint for rare cards.
 * setData stores the card and calls updateView, which redraws everything from the card's current
 * state, so updateView has to run again after the card changes. The getter isPictureHidden chooses
 * between the face and the empty back throughout. Two things outlive a redraw, the loaded art and
 * the endless glint tween, and clear ends both.
 */
import { CardSingleMoonGetStarCount } from '../../../content/tables/tunables';
import { Entry } from '../../core/entry';
import { i18nLabel } from '../../core/i18n-label';
import {
  Atlas,
  fade,
  fadeInNewContent,
  Label,
  Node,
  Sprite,
  type Tween,
  tween,
} from '../../engine';
import { ResourceType } from '../../player/resource-type';
import { ChildView } from '../../ui';
import { StatusBarViewController } from '../../ui/status/status-bar-view-controller';
import type { CardData } from '../model/card-data';
import { CardType } from '../model/card-define';
import { CardResourceLoader } from './card-resource-loader';

const nameColors = {
  [CardType.NORMAL]: '#A08B79',
  [CardType.SILVER]: '#5196A3',
  [CardType.GOLD]: '#A85C01',
} as const;

/** Positions at which the foil of a rare card glints, one after the other. */
const glints = [
  [-82, 128],
  [90, 20],
  [-60, -64],
  [78, 132],
  [-92, 50],
] as const;

/** Shows one card, on a node made from the kit's `cardFace`. */
export class SingleCardView extends ChildView {
  private readonly parts = this.needs({
    card_bg: Sprite,
    card_icon: Sprite,
    card_trim: Sprite,
    card_bottom: Sprite,
    card_bottom_cover: Sprite,
    card_name: i18nLabel,
    card_index: Label,
    card_count: Label,
    moon_container: Node,
    twinkle: Node,
    tag_match: Node,
    tag_count: Node,
    new_tag: Node,
    card_content: Atlas,
  });
  /** Whether an empty card back is shown for cards that the player has never had. */
  showsBackIfMissing = false;
  /**
   * Created in onInit, so the view must be initialised before setData, updateView or clear is
   * called.
   */
  private art!: CardResourceLoader;
  private card: CardData | null = null;
  private showsTags = true;
  /**
   * The card whose tags were drawn last, or null if tags were hidden. It tells updateTags whether
   * a change may be animated.
   */
  private taggedCard: CardData | null = null;
  /** The missing card for which an empty card back is shown. */
  private gapCard: CardData | null = null;
  private twinkling: Tween | null = null;

  get cardData(): CardData | null {
    return this.card;
  }

  protected override onInit(): void {
    this.art = new CardResourceLoader(this.parts.card_icon);
  }

  /**
   * Starts the glint again, because updateTwinkling starts no tween while the node is inactive.
   */
  protected override onActive(): void {
    this.updateTwinkling();
  }

  protected override onInactive(): void {
    this.twinkling?.stop();
  }

  protected override onDestroy(): void {
    this.clear();
  }

  /** Shows a card and loads its picture. */
  setData(card: CardData | null | undefined): void {
    this.card = card ?? null;
    this.updateView();
  }

  /**
   * Lasts for the life of this view, since nothing here turns the tags on again.
   */
  doNotShowTags(): void {
    this.showsTags = false;
    this.updateTags();
  }

  updateView(): void {
    const { card, parts } = this;
    this.node.active = !!card;
    if (!card || this.isPictureHidden) this.art.clearSprite();
    else this.art.showCard(card);
    // A card that was a gap at the last update and now has a picture fades in. For example, a
    // locked card is stored in gapCard; the first update after it is unlocked fades it in and
    // resets gapCard to null, so the next update doesn't. The comparison must come before gapCard
    // is overwritten below.
    if (card && card === this.gapCard && !this.isPictureHidden) fadeInNewContent(this.node);
    this.gapCard = this.isPictureHidden ? card : null;
    if (!card) return;

    const { cardType, matchType } = card;
    const isShown = !this.isPictureHidden;
    const frame = (name: string) => (isShown ? parts.card_content.frame(name) : null);
    // While the picture is hidden, frame returns null, so the background falls back to the card
    // back.
    parts.card_bg.frame = frame(`card_bg_${cardType}`) ?? parts.card_content.frame('card_back');
    parts.card_icon.node.active = parts.card_bottom.node.active = isShown;
    parts.card_trim.frame = frame(`card_trim_${cardType}`);
    parts.card_trim.node.active = isShown && !card.isNormalCard();
    parts.card_bottom.frame = frame(`card_bottom_${matchType}_${card.bottomColor}`);
    parts.card_bottom_cover.frame = frame(`card_bottom_cover_${matchType}`);
    parts.card_bottom_cover.node.active = isShown && card.isGoldCard();
    parts.tag_match.active = isShown && card.isMatchCard();
    parts.card_name.string = card.name;
    parts.card_name.color = nameColors[cardType];
    parts.card_index.string = card.displayInfo;
    parts.moon_container.opacity = isShown ? 255 : 130;
    // A card of level 3 shows the moons with index 0, 1 and 2.
    for (const [index, moon] of parts.moon_container.children.entries()) {
      moon.active = index < card.level;
    }
    this.updateTags();
    this.updateTwinkling();
  }

  /**
   * Plays the animation of flying stars. It pays nothing, because the stars were paid together with
   * the card.
   */
  showGetStarAnim(): void {
    // Relies on updateView having set which moons are active: a card of level 3 sends three
    // animations, each from the place of its own moon.
    for (const moon of this.parts.moon_container.children) {
      if (!moon.active) continue;
      Entry.getController(StatusBarViewController)?.showResAnimation({
        resourceType: ResourceType.Star,
        addValue: CardSingleMoonGetStarCount,
        animationPoint: moon.worldPosition,
      });
    }
  }

  /**
   * The card itself is kept, so a later updateView would load the picture again.
   */
  clear(): void {
    this.twinkling?.stop();
    this.art.clearSprite();
  }

  private get isPictureHidden(): boolean {
    return this.showsBackIfMissing && !!this.card?.isLocked();
  }

  private updateTags(): void {
    const { new_tag, tag_count, card_count } = this.parts;
    const card = this.showsTags ? this.card : null;
    // Tags fade only when the same card changes, such as when its count rises. For a different
    // card they switch at once, or the tags of the previous card would still be fading out on the
    // new one.
    const seconds = card && card === this.taggedCard ? undefined : 0;
    this.taggedCard = card;
    fade(new_tag, !!card?.isUnlocked() && card.count <= 1, seconds);
    fade(tag_count, !!card?.isRewarded(), seconds);
    card_count.string = `×${card?.count ?? 0}`;
  }

  private updateTwinkling(): void {
    const { card } = this;
    const { twinkle } = this.parts;
    // The old loop must stop first, or two endless tweens would move the same node.
    this.twinkling?.stop();
    twinkle.active = !!card && !card.isNormalCard() && !this.isPictureHidden;
    if (!card || !twinkle.activeInHierarchy) return;
    const motion = tween(twinkle.setScale(0));
    for (const [x, y] of glints) {
      // A gold card pauses 0.1 seconds before each glint. Other rare cards wait longer the higher
      // their index, 1.2 seconds for index 3, so that neighbours don't glint in step. The node
      // moves while its scale is 0, which hides the jump.
      motion
        .delay(card.isGoldCard() ? 0.1 : 0.9 + card.index * 0.1)
        .call(() => twinkle.setPosition(x, y))
        .to(0.3, { scale: 1.2, angle: 45 }, { easing: 'sineOut' })
        .to(0.3, { scale: 0, angle: 0 }, { easing: 'sineIn' });
    }
    this.twinkling = motion.repeatForever().start();
  }
}
