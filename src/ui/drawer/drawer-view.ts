import { EventManager } from '../../core/event-manager';
import { EventName } from '../../core/event-name';
import { Layout, Node, type Rect, stage, strayTaps, type Tween, tween, Widget } from '../../engine';
import { ChildView } from '../child-view';
import { RedDotManager, RedDotType } from '../red-dot-manager';
import { vibration } from '../settings/vibration';
import { type DrawerEntry, type DrawerEntryName, drawerEntries } from './drawer-entries';
import { DrawerHeadView } from './drawer-head-view';
import { drawerLinks, drawerPorts, nativeButtons } from './ports';
import { SwitchList } from './switch-list';

/** Seconds of the panel's way; it turns back whenever the player wants it to. */
const SLIDE_SECONDS = 0.25;
const MASK_OPACITY = 153;
/** The panel's right rim stays outside. */
const HIDDEN_EDGE = 34;

/** What the panel needs above and below its entries. */
const TOP_SPACE = 430;
const BOTTOM_SPACE = 44;
/** Left free below it. */
const MARGIN = 56;

type NamedEntry = DrawerEntry & { readonly name: DrawerEntryName };

/** Behind the menu button: who the player is, the settings, and the way to all the rest. */
export class DrawerView extends ChildView {
  isOpen = false;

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

  /** Holds the entries. */
  get grid(): Node {
    return this.parts.content;
  }

  protected override onInit(): void {
    const { drawer, mask, head_view, switches, drawer_close, wx_club, btn_ScrollView } = this.parts;
    this.head.bindNode(head_view);
    this.switchList.bindNode(switches);
    drawer.x = this.drawerX(false);
    mask.on('touch-start', () => this.hideView(), this);
    this.addClickEventListener(drawer_close, () => this.hideView());
    wx_club.active = drawerPorts.createGameClubBtn(wx_club);
    btn_ScrollView.on('scroll-began', this.hideNativeButtons, this);
    btn_ScrollView.on('scroll-ended', this.showNativeButtons, this);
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
    this.hideNativeButtons();
  }

  /** Only what leads somewhere is shown. */
  updateButtonVisible(): void {
    for (const entry of drawerEntries) {
      const node = this.getNodeWithName(entry.name);
      if (node) node.active = isOffered(entry);
    }
  }

  // ---- in and out ----

  toggle(): void {
    if (this.isOpen) this.hideView();
    else this.showView();
  }

  showView(): void {
    if (this.isOpen) return;
    this.isOpen = true;
    this.head.updateView();
    this.switchList.update();
    this.updateButtonVisible();
    this.fitHeight();
    this.slideInOrOut(() => {
      this.showNativeButtons();
      EventManager.dispatch(EventName.DRAWER_VIEW_OPEN);
    });
  }

  /** The callback is made when it is gone, at once if it was. */
  hideView(callback?: () => void): void {
    if (callback) this.closeCallbacks.push(callback);
    if (this.isOpen) {
      this.isOpen = false;
      strayTaps.windowWent();
      this.hideNativeButtons();
      RedDotManager.sendRedDotRefresh([RedDotType.Email, RedDotType.Notice, RedDotType.Atlas]);
      this.slideInOrOut(() => this.onHidden());
    } else if (!this.parts.drawer.active) {
      this.runCloseCallbacks();
    }
  }

  /** Where a guide points at. */
  shape(): Rect | undefined {
    return this.getNodeWithName('theme')?.worldBounds;
  }

  private openEntry({ name, keepsDrawerOpen }: NamedEntry): void {
    vibration.play();
    if (!keepsDrawerOpen) this.hideView();
    drawerLinks[name]?.open();
  }

  private showNativeButtons(): void {
    if (!this.isOpen) return;
    const redraw = () => this.isValid() && this.head.updateView();
    const places = { gameClub: this.parts.wx_club, avatar: this.head.avatar, redraw };
    for (const button of nativeButtons.all) button.show(places);
  }

  private hideNativeButtons(): void {
    for (const button of nativeButtons.all) button.hide();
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

  /** As high as what it holds; what is too much can be scrolled. */
  private fitHeight(): void {
    const { drawer, content, btn_ScrollView } = this.parts;
    content.component(Layout).updateLayout();
    // It was off the screen, perhaps since before the screen changed.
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

  /** The screen has another size. */
  private finishSlidingAndRefit(): void {
    const { drawer, mask } = this.parts;
    if (!drawer.active) return;
    for (const motion of this.motions) motion.stop();
    drawer.x = this.drawerX(this.isOpen);
    if (!this.isOpen) {
      this.onHidden();
      return;
    }
    // It may have been on its way in.
    mask.opacity = MASK_OPACITY;
    this.fitHeight();
    this.hideNativeButtons();
    this.showNativeButtons();
  }
}

function isOffered({ name, platform, isHiddenInReview }: NamedEntry): boolean {
  if (platform !== undefined && platform !== drawerPorts.platformType()) return false;
  if (isHiddenInReview && drawerPorts.isInReview()) return false;
  const link = drawerLinks[name];
  return link !== undefined && (link.isShown?.() ?? true);
}
