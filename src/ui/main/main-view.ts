/*
 * Connects the buttons over the room with `mainPorts` and the drawer, and moves them off the
 * screen and back. `onInit` binds the parts and starts to load the entrances, while `onOpen`
 * refreshes what may have changed since the last opening. The entrances can arrive late, so
 * `areEntrancesAway` and the drawer's state are kept independently of them and applied on arrival.
 */
import { Entry } from '../../core/entry';
import { Logger } from '../../core/logger';
import { fadeInNewContent, Node, registered, stage } from '../../engine';
import { BaseView } from '../base-view';
import { DrawerView } from '../drawer/drawer-view';
import { PLButton } from '../pl-button';
import { vibration } from '../settings/vibration';
import { MoveOutOfScreenAnimation } from '../status/move-out-of-screen-animation';
import { TabBarManager } from '../tabs/tab-bar-manager';
import type { MainViewController } from './main-view-controller';
import { type BuildButtonPart, type GiftPackLayerPart, mainPorts } from './ports';

/**
 * How far buttons move beyond the screen's edge, in design units. It is enough to hide the stars
 * next to the build button, too.
 */
const OFF_SCREEN = 200;

/** Seconds until the entrances are loaded again after a failure. */
const RETRY = 10;

/** The buttons over the room. */
@registered('MainView')
export class MainView extends BaseView {
  declare viewController: MainViewController;

  private readonly parts = this.needs({
    world_mask: Node,
    tour_btn: PLButton,
    build_btn: Node,
    build_btn_container: Node,
    record_btn: PLButton,
    record_off: Node,
    menu: Node,
    entrances: Node,
    drawer_view: Node,
  });
  readonly drawer = new DrawerView();
  private buildButton: BuildButtonPart | null = null;
  /** The entrance buttons of live events and offers. Null until they have loaded. */
  giftPackLayer: GiftPackLayerPart | null = null;
  private areEntrancesAway = false;

  override viewPrefabDirectory(): string {
    return 'gameassets/-views/main';
  }

  protected override onInit(): void {
    const { parts } = this;
    parts.world_mask.active = mainPorts.isRookieGuideDue();
    parts.tour_btn.onTouchEnd = () => this.handleButtonTap(() => mainPorts.openChapterMap?.());
    this.addClickEventListenerByName('drawer_btn', () =>
      this.handleButtonTap(() => this.drawer.toggle()),
    );
    parts.record_btn.node.active = mainPorts.recorder !== null;
    parts.record_btn.onTouchEnd = () => this.toggleRecording();

    this.buildButton = mainPorts.createBuildButton();
    parts.build_btn_container.active = this.buildButton !== null;
    if (this.buildButton) this.addChildView(this.buildButton).bindNode(parts.build_btn);

    this.addChildView(this.drawer).bindNode(parts.drawer_view);
    // Until the entrances have loaded, this does nothing; `loadEntrances` makes up for it if the
    // drawer is open by then.
    this.drawer.onSlide = (isOpen) => this.giftPackLayer?.makeRoomForDrawer(isOpen);
    void this.loadEntrances();
  }

  protected override onOpen(): void {
    const isMain = Entry.require(TabBarManager).isInMainModule;
    this.parts.tour_btn.node.active = isMain && mainPorts.openChapterMap !== null;
    this.giftPackLayer?.refresh();
    this.updateBuildButton();
  }

  private handleButtonTap(action: () => void): void {
    vibration.play();
    // Comes before `action`, so that it can't cancel what the action itself opens.
    this.viewController.viewManager.cancelTouchesAndPendingUi();
    action();
  }

  /**
   * Without a loader in the port, this ends quietly and isn't repeated. A failure, also one while
   * the layer is being created, leads to another attempt after `RETRY` seconds, for as long as the
   * view is valid.
   */
  private async loadEntrances(): Promise<void> {
    try {
      const create = await mainPorts.loadGiftPackLayer?.();
      // The view may have been destroyed during the wait, and then nothing may be added to it.
      if (!create || !this.isValid()) return;
      this.giftPackLayer = this.addChildView(create(this.parts.entrances));
      fadeInNewContent(this.giftPackLayer.node);
      // Without animation, because the buttons were hidden before these existed and shouldn't be
      // seen leaving.
      if (this.areEntrancesAway) this.giftPackLayer.moveOut(false);
      if (this.drawer.isOpen) this.giftPackLayer.makeRoomForDrawer(true);
    } catch (error) {
      if (!this.isValid()) return;
      Logger.info(`The entrances did not load: ${error}`);
      this.delayCall(RETRY, () => void this.loadEntrances());
    }
  }

  updateBuildButton(): void {
    this.buildButton?.update();
  }

  hideWorldMask(): void {
    this.parts.world_mask.active = false;
  }

  // ---- off the screen and back ----

  hideUI(animating = false): void {
    const { tour_btn, build_btn_container, record_btn, menu } = this.parts;
    this.drawer.hideView();
    this.moveOffScreen(-1, animating, tour_btn.node);
    this.moveOffScreen(1, animating, build_btn_container, record_btn.node, menu);
    this.hideGiftPackLayer(animating);
  }

  /**
   * Hides only the entrance buttons of live events and offers, because they cover furniture at the
   * edges of the room.
   */
  hideGiftPackLayer(animating = false): void {
    // Set even if there is no layer yet, so that one that loads later starts off the screen.
    this.areEntrancesAway = true;
    this.giftPackLayer?.moveOut(animating);
  }

  /** Moves the buttons that `hideUI` has moved off the screen back to their places. */
  showUI(animating = false): void {
    const { tour_btn, build_btn_container, record_btn, menu } = this.parts;
    // This also ends a `hideGiftPackLayer` that was called on its own.
    this.areEntrancesAway = false;
    this.giftPackLayer?.moveBack(animating);
    for (const node of [tour_btn.node, build_btn_container, record_btn.node, menu]) {
      node.component(MoveOutOfScreenAnimation).moveBack(animating);
    }
  }

  private moveOffScreen(side: -1 | 1, animating: boolean, ...nodes: readonly Node[]): void {
    for (const node of nodes) {
      // A function rather than a fixed point, so that the position can be worked out again when
      // the screen's size changes. With a width of 750, the buttons go to x = -575 or 575, as x is
      // measured from the middle.
      const destination = () => ({ x: side * (stage.size.width / 2 + OFF_SCREEN), y: node.y });
      node.component(MoveOutOfScreenAnimation).moveTo({ destination, animating });
    }
  }

  private toggleRecording(): void {
    const { viewController } = this;
    // The controller holds the state, and both of its methods update it before they wait for
    // anything. So a tap while a recording is still being checked or shared already counts as a
    // new start.
    const isRecording = !viewController.isRecording;
    this.parts.record_off.active = isRecording;
    if (isRecording) viewController.startRecord();
    else void viewController.stopRecord();
  }
}
