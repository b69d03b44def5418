/*
 * Builds the entrances and keeps them up to date. `load` fetches the resources and returns a
 * function that creates the layer under a parent. From then on, one refresh runs every second and
 * after certain events: it picks the live event for the centre button, fades that button in or
 * out, and updates the cards. Whether the cards are visible also decides how high the left column
 * starts. The remaining methods let the main screen move the entrances away and back, or make room
 * for the drawer.
 */
import { EventName } from '../../core/event-name';
import { i18nManager } from '../../core/i18n-manager';
import { TickManager } from '../../core/tick-manager';
import { fade, Label, Node, setGrey, stage, strayTaps, tween, tweens } from '../../engine';
import { UserPayType } from '../../platform/ads/ad-define';
import { GameAdManager } from '../../platform/ads/game-ad-manager';
import { SDKManager } from '../../platform/sdk-manager';
import { ChildView } from '../../ui';
import type { GiftPackLayerPart } from '../../ui/main/ports';
import { vibration } from '../../ui/settings/vibration';
import { MoveOutOfScreenAnimation } from '../../ui/status/move-out-of-screen-animation';
import { ButtonConfig, centerButtonTypes } from './button-config';
import { CenterBtnData } from './button-data';
import { BtnListType, ButtonList, buttonEvents } from './button-list';
import { ButtonView, FADE_SECONDS } from './button-view';
import { EntranceResourceLoader } from './entrance-resource-loader';
import { vipAndAdCards } from './ports';

/**
 * Height of the things above the columns: the VIP and skip-ad cards on the left, the drawer's
 * button on the right.
 */
const SPACE_ABOVE_LIST = 92;
/** How far beyond the screen's edge the buttons must move until nothing of them is visible. */
const OFFSCREEN_DISTANCE = 200;

/**
 * The entrances over the room: two columns of buttons, the large centre button, and the VIP and
 * skip-ad cards.
 */
export class GiftPackLayer extends ChildView implements GiftPackLayerPart {
  private readonly parts = this.needs({
    left_btn_list: Node,
    right_btn_list: Node,
    center: Node,
    center_button: Node,
    rays: Node,
    cardLayer: Node,
    vipButton: Node,
    vipIcon: Node,
    vipLabel: Label,
    adButton: Node,
    adIcon: Node,
  });
  /**
   * Created once and kept, because a change of the centre event is detected by comparing these
   * objects. Their order is the priority among events in the same situation.
   */
  private readonly kinds = centerButtonTypes.map((type) => new CenterBtnData(type));
  /** The live event that the centre button shows and opens. */
  private centerData: CenterBtnData | undefined;
  private readonly centerButton: ButtonView;
  /**
   * Null until the first refresh, which sets the visibility at once instead of fading.
   */
  private isCenterShown: boolean | null = null;
  private isDrawerOpen = false;
  private readonly left: ButtonList;
  private readonly right: ButtonList;
  /** The upper end of the left column; null until the column has been shown. */
  private leftTop: number | null = null;

  static async load(): Promise<(parent: Node) => GiftPackLayer> {
    const loader = await EntranceResourceLoader.load();
    return (parent) => new GiftPackLayer(loader, parent);
  }

  private constructor(loader: EntranceResourceLoader, parent: Node) {
    super();
    const node = loader.prefabs.layer.instantiate();
    parent.addChild(node);
    this.bindNode(node);

    const { left_btn_list, right_btn_list, center_button } = this.parts;
    const { MainLeftA, MainLeftB, MainRight } = ButtonConfig;
    // The rows are chosen only here, so a change of the pay type while the layer exists doesn't
    // swap them.
    const isUnPayUser = GameAdManager.instance.getPayType() === UserPayType.UnPayUser;
    const leftRows = isUnPayUser ? MainLeftA : MainLeftB;
    this.left = this.addChildView(
      new ButtonList(loader, BtnListType.LEFT, leftRows, left_btn_list),
    );
    this.right = this.addChildView(
      new ButtonList(loader, BtnListType.RIGHT, MainRight, right_btn_list),
    );
    // The right column has a fixed top, whereas the left one gets its top from
    // `updateVipAndAdCards`.
    this.right.node.y = -SPACE_ABOVE_LIST;
    // `centerData` is read at the moment of the tap, so the callback stays right when another
    // event takes over the button.
    this.centerButton = new ButtonView(loader, () => this.centerData?.onClickHandle());
    this.addChildView(this.centerButton).bindNode(center_button);
    // Must come last, since it uses the left column and the centre button created above.
    this.refreshCenterButtonAndCards();
  }

  protected override onInit(): void {
    const { vipButton, adButton } = this.parts;
    this.addClickEventListener(vipButton, () => {
      vibration.play();
      vipAndAdCards.cards?.openVip();
    });
    this.addClickEventListener(adButton, () => {
      vibration.play();
      vipAndAdCards.cards?.openSkipAd();
    });
    for (const event of [...buttonEvents, EventName.TRY_CARD_OVERDUE]) {
      this.addEventListener(event, this.refreshCenterButtonAndCards);
    }
    this.eachSecond(() => this.refreshCenterButtonAndCards());
    this.loopCall(2, 6, () => this.shineCenterButton());
  }

  refresh(): void {
    this.left.refresh();
    this.right.refresh();
    this.refreshCenterButtonAndCards();
  }

  revealEntrance(buttonId: number): Node | null {
    return this.left.revealButton(buttonId) ?? this.right.revealButton(buttonId);
  }

  /**
   * The columns keep their height and leave sideways, while the centre leaves downwards. On a
   * stage 720 wide, the left column goes to x = -360 - 200 = -560.
   */
  moveOut(animating: boolean): void {
    const { left_btn_list: left, right_btn_list: right, center } = this.parts;
    this.left.setUnfolded(false);
    this.right.setUnfolded(false);
    const leave = (node: Node, destination: () => { x: number; y: number }) =>
      node.component(MoveOutOfScreenAnimation).moveTo({ destination, animating });
    leave(left, () => ({ x: -stage.size.width / 2 - OFFSCREEN_DISTANCE, y: left.y }));
    leave(right, () => ({ x: stage.size.width / 2 + OFFSCREEN_DISTANCE, y: right.y }));
    leave(center, () => ({ x: 0, y: -stage.size.height / 2 - OFFSCREEN_DISTANCE }));
  }

  moveBack(animating: boolean): void {
    const { left_btn_list, right_btn_list, center } = this.parts;
    for (const node of [left_btn_list, right_btn_list, center]) {
      node.component(MoveOutOfScreenAnimation).moveBack(animating);
    }
  }

  makeRoomForDrawer(isDrawerOpen: boolean): void {
    // Set before the refresh, which reads it. The refresh of each second reads it too, so the
    // centre button stays hidden while the drawer is open.
    this.isDrawerOpen = isDrawerOpen;
    fade(this.parts.right_btn_list, !isDrawerOpen, FADE_SECONDS);
    this.refreshCenterButtonAndCards();
  }

  /**
   * An open event wins over one that merely has a state, even if it comes later in the list. If no
   * event has a state, the result is undefined.
   */
  private chooseCenterEvent(): CenterBtnData | undefined {
    const isOpen = (data: CenterBtnData) => data.state()?.phase === 'open';
    return this.kinds.find(isOpen) ?? this.kinds.find((data) => data.state());
  }

  private refreshCenterButtonAndCards(): void {
    const { center } = this.parts;
    // A live event that has just begun can take over the centre button. A player who is just about
    // to tap the button still means the previous event, so this tap mustn't count.
    const data = this.chooseCenterEvent();
    if (data !== this.centerData) strayTaps.noteSurprise(center, true);
    this.centerData = data;
    const state = data?.state();
    // Without a state, the button keeps its last look while it fades out.
    if (state) this.centerButton.updateView(state);
    this.fadeCenterButton(Boolean(state) && !this.isDrawerOpen);
    this.updateVipAndAdCards();
  }

  /** Lets the centre button fade in and out like the buttons in the columns. */
  private fadeCenterButton(isShown: boolean): void {
    const { center } = this.parts;
    // The refresh runs every second, so an unchanged value must not start the fade again.
    if (isShown === this.isCenterShown) return;
    if (this.isCenterShown === null) center.active = isShown;
    else fade(center, isShown, FADE_SECONDS);
    this.isCenterShown = isShown;
  }

  private updateVipAndAdCards(): void {
    const { cardLayer, vipIcon, vipLabel, adIcon } = this.parts;
    const { cards } = vipAndAdCards;
    // `cards` is null until a feature fills the slot, so it is read anew on each refresh.
    const isShown = SDKManager.Pay.hasPay && cards !== null;
    fade(cardLayer, isShown, FADE_SECONDS);
    const top = isShown ? -SPACE_ABOVE_LIST : 0;
    // Comes before the early return below, because the column must also move up, from -92 to 0,
    // when the cards disappear.
    if (top !== this.leftTop) this.moveLeftColumnTo(top);
    if (!cards || !isShown) return;
    const seconds = cards.vipSecondsLeft();
    setGrey(vipIcon, seconds <= 0);
    setGrey(adIcon, !cards.canSkipAd());
    vipLabel.string =
      seconds > 0
        ? TickManager.formatActivityButtonTime(seconds, true)
        : i18nManager.getLabel('entrance_vip');
  }

  private moveLeftColumnTo(top: number): void {
    const { node } = this.left;
    // The buttons are about to shift under the player's finger, so a tap aimed at the old position
    // mustn't count.
    strayTaps.noteSurprise(node, true);
    tweens.stopAllOf(node);
    if (this.leftTop === null) node.y = top;
    else tween(node).to(0.25, { y: top }, { easing: 'cubicOut' }).start();
    // Holds the goal rather than the current height. Refreshes during the glide therefore find no
    // difference and let it finish.
    this.leftTop = top;
  }

  private shineCenterButton(): void {
    const { rays } = this.parts;
    // Skips the animation while the rays or a node above them are inactive, as when there is no
    // centre event.
    if (!rays.activeInHierarchy) return;
    this.centerButton.hopIcon();
    tweens.stopAllOf(rays);
    // Each turn starts from the angle reached so far, so the rays go on from 0 to -30, then to
    // -60, and never swing back.
    tween(rays)
      .to(1.2, { angle: rays.angle - 30 }, { easing: 'sineInOut' })
      .start();
  }
}
