import { EventManager } from '../../core/event-manager';
import { EventName } from '../../core/event-name';
import { Layout, Node, type Rect, stage, strayTaps, type Tween, tween, Widget } from '../../engine';
import { ChildView } from '../child-view';
import { RedDotManager, RedDotType } from '../red-dot-manager';
import { vibration } from '../settings/vibration';
import { type DrawerEntry, type DrawerEntryName, drawerEntries } from './drawer-entries';
import { DrawerHeadView } from './drawer-head-view';
import { drawerLinks, drawerPorts, hostDrawnButtons } from './ports';
import { SwitchList } from './switch-list';

/** Seconds in which the drawer slides in or out. The player can reverse it at any moment. */
const SLIDE_SECONDS = 0.25;
const MASK_OPACITY = 153;
/** Width of the drawer's right edge, which stays outside the screen. */
const HIDDEN_EDGE = 34;

/** Space that the drawer needs above and below its entries, in design units. */
const TOP_SPACE = 430;
const BOTTOM_SPACE = 44;
/** Space that stays free below the drawer. */
const MARGIN = 56;

type NamedEntry = DrawerEntry & { readonly name: DrawerEntryName };

/**
 * The drawer behind the menu button, with the player's profile, the settings, and the entries of
 * many other features.
 */
export class DrawerView extends ChildView {
  isOpen = false;
  /** Called when the drawer begins to slide in or out. */
  onSlide: (isOpen: boolean) => void = () => {};

  private readonly parts = this.needs({
    drawer: Node,
    mask: Node,
    head_view: Node,
    switches: Node,
    btn_ScrollView: Node,
    content: Node,
    drawer_close: Node,
    wx_club: Node,
  });
  private readonly head = this.addChildView(new DrawerHeadView(() => this.hideView()));
  private readonly switchList = this.addChildView(new SwitchList());
  private motions: readonly Tween[] = [];
  private readonly closeCallbacks: (() => void)[] = [];

  protected override onInit(): void {
    const { drawer, mask, head_view, switches, drawer_close, wx_club, btn_ScrollView } = this.parts;
    this.head.bindNode(head_view);
    this.switchList.bindNode(switches);
    drawer.x = this.drawerX(false);
    mask.on('touch-start', () => this.hideView(), this);
    this.addClickEventListener(drawer_close, () => this.hideView());
    wx_club.active = drawerPorts.createGameClubBtn(wx_club);
    btn_ScrollView.on('scroll-began', this.hideHostDrawnButtons, this);
    btn_ScrollView.on('scroll-ended', this.showHostDrawnButtons, this);
    stage.on('resize', this.finishSlidingAndRefit, this);
    for (const entry of drawerEntries) {
      const node = this.getNodeWithName(entry.name);
      if (node) this.addClickEventListener(node, () => this.openEntry(entry));
    }
  }

  protected override onDestroy(): void {
    stage.offOwner(this);
    this.parts.mask.offOwner(this);
    this.parts.btn_ScrollView.offOwner(this);
    this.hideHostDrawnButtons();
  }

  /** Shows the entries that are available to the player, and hides all others. */
  updateButtonVisible(): void {
    for (const entry of drawerEntries) {
      const node = this.getNodeWithName(entry.name);
      if (node) node.active = isOffered(entry);
    }
  }

  // ---- opening and closing ----

  toggle(): void {
    if (this.isOpen) this.hideView();
    else this.showView();
  }

  showView(): void {
    if (this.isOpen) return;
    this.isOpen = true;
    this.head.updateView();
    this.switchList.showCurrentSettings();
    this.updateButtonVisible();
    this.fitHeight();
    this.slideInOrOut(() => {
      this.showHostDrawnButtons();
      EventManager.dispatch(EventName.DRAWER_VIEW_OPEN);
    });
  }

  /** `callback` is called when the drawer is out of sight, or at once if it already was. */
  hideView(callback?: () => void): void {
    if (callback) this.closeCallbacks.push(callback);
    if (this.isOpen) {
      this.isOpen = false;
      strayTaps.noteWindowClosed();
      this.hideHostDrawnButtons();
      RedDotManager.sendRedDotRefresh([RedDotType.Email, RedDotType.Notice, RedDotType.Atlas]);
      this.slideInOrOut(() => this.onHidden());
    } else if (!this.parts.drawer.active) {
      this.runCloseCallbacks();
    }
  }

  /** Returns the area on the screen that a guide points at: the entry for themes. */
  shape(): Rect | undefined {
    return this.getNodeWithName('theme')?.worldBounds;
  }

  private openEntry({ name, keepsDrawerOpen }: NamedEntry): void {
    vibration.play();
    if (!keepsDrawerOpen) this.hideView();
    drawerLinks[name]?.open();
  }

  private showHostDrawnButtons(): void {
    if (!this.isOpen) return;
    const redraw = () => this.isValid() && this.head.updateView();
    const places = { gameClub: this.parts.wx_club, avatar: this.head.avatar, redraw };
    for (const button of hostDrawnButtons.all) button.show(places);
  }

  private hideHostDrawnButtons(): void {
    for (const button of hostDrawnButtons.all) button.hide();
  }

  private onHidden(): void {
    this.parts.drawer.active = false;
    this.parts.mask.active = false;
    EventManager.dispatch(EventName.DRAWER_VIEW_CLOSE);
    this.runCloseCallbacks();
  }

  private runCloseCallbacks(): void {
    for (const call of this.closeCallbacks.splice(0)) call();
  }

  /**
   * Makes the panel high enough for all entries, if the screen allows it. Otherwise the entries can
   * be scrolled.
   */
  private fitHeight(): void {
    const { drawer, content, btn_ScrollView } = this.parts;
    content.component(Layout).updateLayout();
    // The screen's size may have changed while the panel was inactive.
    drawer.component(Widget).align();
    const { y, height: above } = drawer.worldBounds;
    const room = y + above - TOP_SPACE - BOTTOM_SPACE - MARGIN;
    const height = Math.min(content.height, room);
    btn_ScrollView.height = height;
    btn_ScrollView.y = -TOP_SPACE - height / 2;
    drawer.height = TOP_SPACE + height + BOTTOM_SPACE;
  }

  private slideInOrOut(then: () => void): void {
    const { drawer, mask } = this.parts;
    const { isOpen } = this;
    this.onSlide(isOpen);
    for (const motion of this.motions) motion.stop();
    if (!mask.active) mask.opacity = 0;
    mask.active = true;
    drawer.active = true;
    this.motions = [
      tween(mask)
        .to(SLIDE_SECONDS, { opacity: isOpen ? MASK_OPACITY : 0 })
        .start(),
      tween(drawer)
        .to(SLIDE_SECONDS, { x: this.drawerX(isOpen) }, { easing: isOpen ? 'circOut' : 'quadIn' })
        .call(then)
        .start(),
    ];
  }

  private drawerX(isOpen: boolean): number {
    const { width } = this.parts.drawer;
    return stage.size.width / 2 + (isOpen ? HIDDEN_EDGE - width / 2 : width / 2 + HIDDEN_EDGE);
  }

  /**
   * Called when the screen's size has changed: ends a sliding motion and fits the panel to the new
   * size.
   */
  private finishSlidingAndRefit(): void {
    const { drawer, mask } = this.parts;
    if (!drawer.active) return;
    for (const motion of this.motions) motion.stop();
    drawer.x = this.drawerX(this.isOpen);
    if (!this.isOpen) {
      this.onHidden();
      return;
    }
    // The mask may have been fading in when its animation was stopped above.
    mask.opacity = MASK_OPACITY;
    this.fitHeight();
    this.hideHostDrawnButtons();
    this.showHostDrawnButtons();
  }
}

function isOffered({ name, platform, isHiddenInReview }: NamedEntry): boolean {
  if (platform !== undefined && platform !== drawerPorts.platformType()) return false;
  if (isHiddenInReview && drawerPorts.isInReview()) return false;
  const link = drawerLinks[name];
  return link !== undefined && (link.isShown?.() ?? true);
}
