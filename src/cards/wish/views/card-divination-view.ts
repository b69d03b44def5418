/*
 * Takes the player from choosing cards to the reward. Wish and materials are picked in two other
 * windows; the wish is kept as an id in its picker's controller, the materials in this view.
 * `merge` settles the outcome at once through `mergeCards` and then plays it out: the placed cards
 * fly off, a flash covers the clearing of the table, and the reward window opens. The mask's
 * active state doubles as the flag that a merge is running. The view may close during any wait, so
 * it is checked again before its nodes are touched.
 */
import { AudioPath } from '../../../core/audio-path';
import { Entry } from '../../../core/entry';
import { EventName } from '../../../core/event-name';
import { tip } from '../../../core/tips-manager';
import { Node, registered, Skeleton, tween, uiSound } from '../../../engine';
import { GuideManager } from '../../../guide/guide-manager';
import { playerPorts } from '../../../player/ports';
import { BaseView, PLButton } from '../../../ui';
import { loadGroupArt } from '../../face/load-group-art';
import { CardController } from '../../model/card-controller';
import type { CardData } from '../../model/card-data';
import { hasRemaining3Cards } from '../materials';
import { isOfPastSeason, type MergeResult, mergeCards } from '../wish-merge';
import {
  CardDivinationRewardViewController,
  CardDivinationRuleViewController,
  type CardDivinationViewController,
  CardSelectViewController,
  MatSelectViewController,
  MergeRecordViewController,
} from '../wish-windows';
import { CrystalBall } from './crystal-ball';
import { LuckMeter } from './luck-meter';
import { PlacedCard } from './placed-card';
import { Pulse } from './pulse';

const cards = () => CardController.instance;
const wishPicker = () => Entry.require(CardSelectViewController);

/**
 * The table of the wish merge: the wish in a crystal ball, three slots for materials, and the luck
 * meter.
 */
@registered('CardDivinationView')
export class CardDivinationView extends BaseView {
  /**
   * `declare` narrows the inherited type without creating a field that could replace the base
   * class's value.
   */
  declare viewController: CardDivinationViewController;

  private readonly parts = this.needs({
    progress: Node,
    sphere: Node,
    teller: Skeleton,
    mat_content: Node,
    mat_selected_cardtemps: Node,
    shining: Node,
    Mask: Node,
    select_card: PLButton,
    go_btn: PLButton,
    record_btn: PLButton,
    rule: PLButton,
    return_btn: PLButton,
  });
  private readonly meter = this.addChildView(new LuckMeter());
  private readonly ball = this.addChildView(new CrystalBall());
  private readonly slots: { readonly placed: PlacedCard; readonly pulse: Pulse }[] = [];
  private materials: readonly CardData[] = [];

  override viewPrefabDirectory(): string {
    return 'remote/-card/divination/main/prefab';
  }

  protected override onInit(): void {
    const { parts } = this;
    this.meter.bindNode(parts.progress);
    this.ball.bindNode(parts.sphere);
    for (const [index, slot] of parts.mat_content.children.entries()) {
      const placed = this.addChildView(new PlacedCard(index, slot, parts.sphere));
      // The nodes for placed cards pair with the slots by index, so the prefab needs at least as
      // many of them as there are slots.
      placed.bindNode(parts.mat_selected_cardtemps.children[index] as Node);
      this.slots.push({ placed, pulse: new Pulse(slot.children[0] as Node) });
      // A tap on any slot opens the picker for the whole set, not for that slot alone.
      this.addClickEventListener(slot, () => void this.letPlayerPickMaterials());
    }
    parts.select_card.onTouchEnd = () => void this.pickWish();
    parts.go_btn.onTouchEnd = () => void this.merge();
    parts.rule.onTouchEnd = () => Entry.require(CardDivinationRuleViewController).showView();
    parts.record_btn.onTouchEnd = () => Entry.require(MergeRecordViewController).showView();
    parts.return_btn.onTouchEnd = () => this.viewController.closeBehindCurtain();
    for (const event of [EventName.CARD_VIEW_UPDATE, EventName.ACTIVITY_OPEN_STATUS_CHANGE]) {
      this.addEventListener(event, () => {
        // The merge itself can unlock the wished card, so these events are ignored while it runs;
        // `merge` calls `showOrDropWish` again at its end.
        if (!this.isMerging) this.showOrDropWish();
      });
    }
  }

  protected override onOpen(): void {
    playerPorts.report('wishcard_ui_open', {});
    // A merge also works without a network, so the window with its result is loaded now.
    Entry.require(CardDivinationRewardViewController).preloadView();
    // A player who has come here with enough spare cards doesn't need the guide any more.
    if (hasRemaining3Cards()) GuideManager.instance.finishGuide('CardDivinationChecker');
    this.meter.showLuck(cards().userCardData.luckNumber);
    this.showOrDropWish();
    this.layMaterials([]);
  }

  private get wish(): CardData | undefined {
    return cards().getCardData(wishPicker().localWishCard);
  }

  private get isMerging(): boolean {
    return this.parts.Mask.active;
  }

  /**
   * Shows the wish in the crystal ball. The wish is dropped if the player has found the card or its
   * season is over.
   */
  private showOrDropWish(): void {
    const { wish } = this;
    if (wish && (!wish.isLocked() || isOfPastSeason(wish))) wishPicker().localWishCard = '';
    // The getter is read again here, because the local `wish` still holds a card that the line
    // above may just have dropped.
    this.ball.showWish(this.wish);
  }

  private layMaterials(materials: readonly CardData[]): void {
    this.materials = materials;
    for (const [index, { placed, pulse }] of this.slots.entries()) {
      const card = materials[index];
      // Empty slots pulse: with two materials, slots 0 and 1 show cards and slot 2 pulses. An
      // empty list clears the table.
      pulse.isOn = !card;
      if (card) placed.flyOneCard(card);
      else placed.hideCard();
    }
  }

  private async pickWish(): Promise<void> {
    if (this.isMerging) return;
    this.showOrDropWish();
    const card = await wishPicker().trySelectTargetCard();
    if (!card || !this.isValid()) return;
    playerPorts.report('select_wish_card', { wish_card_level: card.level, wish_card_id: card.id });
    // The picker stores the new id before it answers, so this already draws the new wish.
    this.showOrDropWish();
    this.animateTeller();
  }

  private async letPlayerPickMaterials(): Promise<void> {
    if (this.isMerging) return;
    const materials = await Entry.require(MatSelectViewController).trySelectMatCard(this.materials);
    // An empty list is truthy and clears the slots; only a missing answer keeps the old materials.
    if (materials && this.isValid()) this.layMaterials(materials);
  }

  /** The new card is in the album and saved before the animation starts. */
  private async merge(): Promise<void> {
    if (this.isMerging) return;
    // An outdated wish has to go first, or the merge would still run with it.
    this.showOrDropWish();
    const { Mask } = this.parts;
    // The mask blocks taps. While it is active, a wish that has come true also stays in the crystal
    // ball until the player has seen the new card.
    Mask.active = true;
    const result = mergeCards(this.wish, this.materials);
    // A string is the message that says why nothing was merged. Nothing has been awaited yet, so
    // the mask goes off again in the same step, and the materials stay in their slots for another
    // try.
    if (typeof result === 'string') {
      Mask.active = false;
      tip(result);
      return;
    }

    // Loading starts here but is awaited only after the animations, so the two run side by side.
    const coming = loadGroupArt(result.card);
    await Promise.all(this.slots.map(({ placed }) => placed.playCardShakeAndFlyAnim()));
    // If the view closes midway, the remaining animations are skipped, but the reward and the
    // report still follow.
    if (this.isValid()) await this.ball.playMerge();
    if (this.isValid()) {
      await this.playShiningAnim(() => {
        this.layMaterials([]);
        this.meter.showLuck(cards().userCardData.luckNumber, true);
        this.animateTeller();
      });
    }
    const picture = await coming;
    await Entry.require(CardDivinationRewardViewController).popUpReward(result);
    // The art is held until `popUpReward` resolves, because the reward window shows this card.
    picture.release();
    if (this.isValid()) {
      Mask.active = false;
      this.showOrDropWish();
    }
    // This runs even if the view has closed, and the answer of the group check goes into the
    // report.
    reportFinished(result, cards().checkGroupCardAllGet(result.card.id));
  }

  /** Plays a flash of light, and calls `whileTableIsHidden` when it is brightest. */
  private async playShiningAnim(whileTableIsHidden: () => void): Promise<void> {
    await tween(this.parts.shining)
      .to(0.1, { opacity: 255 }, { easing: 'quadOut' })
      .call(whileTableIsHidden)
      .to(0.4, { opacity: 0 }, { easing: 'circIn' })
      .call(() => uiSound.play(AudioPath.RECEIVE))
      .start().done;
  }

  private animateTeller(): void {
    void this.parts.teller.playOnce('Hop', 'NormalIdle1');
  }
}

function reportFinished({ card, isWish, isNew }: MergeResult, hasOpenedGroup: boolean): void {
  playerPorts.report('wish_finished', {
    result_card_level: card.level,
    new_card_level: card.level,
    is_season: Number(card.isMatchCard()),
    is_wish_card: Number(isWish),
    is_completed_card_group: Number(hasOpenedGroup),
    is_new_card: Number(isNew),
  });
}
