import { EventName } from '../../core/event-name';
import { ViewLayer } from '../../core/framework-enum';
import { tip } from '../../core/tips-manager';
import {
  Atlas,
  type Frame,
  fadeInNewContent,
  Label,
  Node,
  type Point,
  ProgressBar,
  type Rect,
  registered,
  stage,
  type Tween,
  tween,
  Widget,
} from '../../engine';
import { PlayerManager } from '../../player/player-manager';
import type { UpResModel } from '../../player/resource-change';
import { ResourceType } from '../../player/resource-type';
import { BaseView } from '../base-view';
import { MainUI } from '../main-ui';
import { PLButton } from '../pl-button';
import { pulseOnce } from '../pulse-once';
import { RedDot } from '../red-dot';
import { vibration } from '../settings/vibration';
import { LevelFace, NumberFace } from './counter-faces';
import { MoveOutOfScreenAnimation } from './move-out-of-screen-animation';
import { PassingCounter } from './passing-counter';
import { counterChanged, statusBarStarted, statusPorts } from './ports';
import { PowerEntrance } from './power-entrance';
import { type CounterFace, ResourceCounter } from './resource-counter';
import type { StatusBarViewController } from './status-bar-view-controller';

interface Counter {
  readonly number: ResourceCounter;
  /** The node to which icons fly. */
  readonly target: Node;
  /** The nodes that jump when an icon arrives. */
  readonly hit: readonly Node[];
}

const MARGIN = 10;

/** Level, energy, stars and diamonds at the top of the screen. */
@registered('StatusBarView')
export class StatusBarView extends BaseView {
  declare viewController: StatusBarViewController;

  private readonly parts = this.needs({
    all: Node,
    top_layout: MoveOutOfScreenAnimation,
    level_layer: PLButton,
    lv_box: Node,
    level_label: Label,
    expBar: ProgressBar,
    power_layer: PLButton,
    power_label: Label,
    star_layer: PLButton,
    star_label: Label,
    cup_star_layer: PLButton,
    cup_star_label: Label,
    diamond_layer: PLButton,
    diamond_label: Label,
    coin_layer: Node,
    coin_label: Label,
    store: PLButton,
    red_dot: RedDot,
    animation_layer: Node,
    common: Atlas,
  });
  private readonly energy = new PowerEntrance();
  private readonly counters = new Map<ResourceType, Counter>();
  private coins: PassingCounter | null = null;
  private readonly pageFlights = new Node('page_flights');
  /**
   * The layer above all windows in which icons and items fly to other places than the counters, such
   * as the board's tab or a button in a window.
   */
  readonly topFlightLayer = new Node('top_flights');
  private isStale = false;
  /** Whether the row of counters is hidden beyond the edge of the screen. */
  private isAway = false;
  /** Whether the row is shown above the windows. There it is visible even if `isAway` is true. */
  private isLifted = false;
  private leaving: Tween | null = null;

  override viewPrefabDirectory(): string {
    return 'gameassets/-views/status';
  }

  protected override onInit(): void {
    const { parts } = this;
    this.addNumberCounter(ResourceType.Star, parts.star_layer.node, 'star', parts.star_label);
    this.addNumberCounter(
      ResourceType.CupStar,
      parts.cup_star_layer.node,
      'cup_star',
      parts.cup_star_label,
    );
    this.addNumberCounter(ResourceType.Power, parts.power_layer.node, 'coin', parts.power_label);
    this.addNumberCounter(
      ResourceType.Diamond,
      parts.diamond_layer.node,
      'coin',
      parts.diamond_label,
    );
    this.addNumberCounter(ResourceType.Coin, parts.coin_layer, 'coin', parts.coin_label);
    this.coins = new PassingCounter(parts.coin_layer);
    const percent = parts.expBar.node.getComponentInChildren(Label) as Label;
    const level = new LevelFace(parts.expBar, percent, parts.level_label, parts.lv_box);
    this.addCounter(ResourceType.Exp, level, parts.lv_box, [parts.lv_box]);

    parts.level_layer.onTouchEnd = () => this.viewController.openLevel();
    // Stars can't be bought, so a tap on them only explains what they are for.
    const tellOf = (stars: 'star' | 'cup_star') => () =>
      tip(statusPorts.isAllBuilt() ? `${stars}_all_built` : `${stars}_help`);
    parts.star_layer.onTouchEnd = tellOf('star');
    parts.cup_star_layer.onTouchEnd = tellOf('cup_star');
    for (const [button, open] of [
      [parts.power_layer, 'buyEnergy'],
      [parts.diamond_layer, 'buyDiamonds'],
      [parts.store, 'openStore'],
    ] as const) {
      button.onTouchEnd = () => {
        vibration.play();
        statusPorts[open]();
      };
    }
    const scale = Math.min(1, statusPorts.scale());
    parts.all.scale = scale;
    // The distance to the phone's camera shrinks together with the bar, so the missing part is
    // added here.
    parts.all.component(Widget).top = stage.safeArea.top * (1 - scale);
    // Flights are drawn above the windows, so that the player sees a reward on its way from a
    // window to the bar.
    const aboveWindows = MainUI.uiContainerForLayer(ViewLayer.Animation);
    for (const layer of [this.flightLayer, this.topFlightLayer]) aboveWindows?.addChild(layer);

    this.addChildView(this.energy).bindNode(parts.power_layer.node);
    this.addEventListener(EventName.UP_RES, this.showResourceChange);
    this.addEventListener(EventName.UP_LEVEL, () => this.viewController.checkLevelUpSoon());
    const showTime = (): void => {
      this.energy.upTime();
      this.refresh();
    };
    this.delayCall(0, showTime);
    this.eachSecond(showTime);
    if (!statusPorts.hasStoreDot()) parts.red_dot.clear();
    PlayerManager.instance.userResData.trackRes();
    statusBarStarted.emit();
  }

  protected override onOpen(): void {
    this.energy.upTime();
    this.refresh();
    this.updateCurrentBuildStarUI();
    this.viewController.isShowed = true;
    this.viewController.checkUpLevel();
  }

  protected override onDestroy(): void {
    // These nodes may be in other layers, where they don't end together with the view's own node.
    this.parts.all.destroy();
    this.parts.animation_layer.destroy();
    this.pageFlights.destroy();
    this.topFlightLayer.destroy();
  }

  // ---- counters ----

  counterOf(type: ResourceType): ResourceCounter | undefined {
    return this.counters.get(type)?.number;
  }

  /**
   * Shows the coin counter for a moment when coins arrive, because it has no fixed place in the
   * row. The store itself shows how many coins are spent.
   */
  showHiddenCounterBriefly(type: ResourceType): void {
    if (type === ResourceType.Coin) this.coins?.showBriefly();
  }

  /** Called when an icon has arrived: updates the counter and enlarges it for a moment. */
  refreshAndBumpCounter(type: ResourceType): void {
    const counter = this.counters.get(type);
    this.showHiddenCounterBriefly(type);
    counter?.number.refresh();
    pulseOnce(...(counter?.hit ?? []));
  }

  /**
   * Returns the position of the resource's counter in world coordinates, or the middle of the row
   * if the resource has no counter.
   */
  counterPosition(type: ResourceType): Point {
    return (this.counters.get(type)?.target ?? this.parts.top_layout.node).worldPosition;
  }

  /**
   * Updates the counters a moment later. Until then, the code that changed an amount can still call
   * `holdBackFromCounter`, so that icons fly to the counter first.
   */
  refreshSoon(): void {
    if (this.isStale) return;
    this.isStale = true;
    this.delayCall(0, () => {
      this.isStale = false;
      this.refresh();
    });
  }

  iconOf(type: ResourceType): Frame | null {
    return this.parts.common.frame(`res_${type}`);
  }

  /** Shows the counter for the stars of a cup or for those of the main game. */
  updateCurrentBuildStarUI(): void {
    const isInCup = statusPorts.isInCup();
    this.parts.star_layer.node.active = !isInCup;
    this.parts.cup_star_layer.node.active = isInCup;
  }

  // ---- position, touches and layers ----

  /** Whether a page covers the row of counters, or the row is beyond the edge of the screen. */
  get isHidden(): boolean {
    return this.isAway || !this.node.activeInHierarchy;
  }

  /** Moves the row of counters back onto the screen, after `hideTopLayout`. */
  showTopLayout(animating: boolean): void {
    this.isAway = false;
    this.moveRowInOrOut(animating);
  }

  hideTopLayout(animating: boolean): void {
    this.isAway = true;
    this.moveRowInOrOut(animating);
  }

  /** Blocks touches on the bar. Each call needs a matching call of `removeOneTouchBlock`. */
  addTouchBlock(): void {
    this.parts.all.addTouchBlock();
  }

  removeOneTouchBlock(): void {
    this.parts.all.removeOneTouchBlock();
  }

  /**
   * Moves the status row above the windows, but below its flying icons, until `moveback` is called.
   * The player sees the row there, but can't touch it.
   */
  moveToTopLayer(): void {
    if (this.leaving?.isRunning) {
      this.leaving.stop();
      fadeInNewContent(this.parts.all);
    }
    if (this.isLifted) return;
    this.isLifted = true;
    MainUI.uiContainerForLayer(ViewLayer.Animation)?.addChild(this.parts.all, 0);
    fadeInNewContent(this.parts.all);
    this.addTouchBlock();
    this.moveRowInOrOut(false);
  }

  /** Puts the status row back below the windows, after `moveToTopLayer`. */
  moveback(): void {
    if (!this.isLifted || this.leaving?.isRunning) return;
    const { all } = this.parts;
    const settle = () => {
      this.isLifted = false;
      this.node.addChild(all, 0);
      all.opacity = 255;
      this.removeOneTouchBlock();
      this.moveRowInOrOut(false);
    };
    // A row that is hidden in its usual place would vanish abruptly, so it fades out first.
    if (this.isHidden) this.leaving = tween(all).to(0.15, { opacity: 0 }).call(settle).start();
    else settle();
  }

  /** The layer in which icons fly to the counters, above all pages and windows. */
  get flightLayer(): Node {
    return this.parts.animation_layer;
  }

  /**
   * The layer in which icons fly to a place on the page, such as an event's card. Windows that open
   * meanwhile cover it.
   */
  getPageFlightLayer(): Node {
    MainUI.uiContainerForLayer(ViewLayer.Content)?.addChild(this.pageFlights);
    return this.pageFlights;
  }

  get isFlying(): boolean {
    const layers = [this.flightLayer, this.pageFlights, this.topFlightLayer];
    return layers.some(({ children }) => children.length > 0);
  }

  /**
   * Removes icons and items that still fly to a place on the old page, because on the next page
   * they would land on something else.
   */
  removePageFlights(): void {
    this.pageFlights.destroyAllChildren();
    this.topFlightLayer.destroyAllChildren();
  }

  /** Returns the area of a part of the bar, with a small margin around it. */
  entryRect(index: number): Rect | null {
    const { level_layer, power_layer, star_layer, diamond_layer, store } = this.parts;
    const entries = [
      level_layer.node,
      power_layer.node,
      star_layer.node,
      diamond_layer.node,
      store.node,
    ];
    const entry = entries[index]?.worldBounds;
    if (!entry) return null;
    const { x, y, width, height } = entry;
    return { x: x - MARGIN, y: y - MARGIN, width: width + 2 * MARGIN, height: height + 2 * MARGIN };
  }

  private moveRowInOrOut(animating: boolean): void {
    const row = this.parts.top_layout;
    const { node } = row;
    // The parent is attached to the top of the screen, so this point lies just above the screen.
    const destination = () => ({ x: node.x, y: node.height });
    if (this.isAway && !this.isLifted) row.moveTo({ destination, animating });
    else row.moveBack(animating);
  }

  private addNumberCounter(type: ResourceType, node: Node, icon: string, label: Label): void {
    const target = node.child(icon);
    const face = new NumberFace(label, this.viewController.arrivedAmount(type), node.find('plus'));
    this.addCounter(type, face, target, [target, label.node]);
  }

  private addCounter(
    type: ResourceType,
    face: CounterFace,
    target: Node,
    hit: readonly Node[],
  ): void {
    const due = () => this.viewController.arrivedAmount(type);
    const animateTo = (amount: number, before: number) => {
      face.animateTo(amount, before);
      if (amount !== before) counterChanged.emit(type);
    };
    const number = new ResourceCounter(due, { animateTo });
    this.counters.set(type, { number, target, hit });
  }

  private showResourceChange(change: UpResModel): void {
    const { resourceType, addValue, isNotShowAnimation, hasRecovered } = change;
    if (addValue > 0 && !isNotShowAnimation) this.viewController.flyGainToCounter(change);
    if (resourceType === ResourceType.Power) this.energy.upTime();
    if (hasRecovered) this.energy.playWeeklyPassArrow();
    this.refreshSoon();
  }

  private refresh(): void {
    for (const { number } of this.counters.values()) number.refresh();
  }
}
