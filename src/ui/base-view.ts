import { GameUtils } from '../core/game-utils';
import { Logger } from '../core/logger';
import { callSafely, type Node, registeredName, strayTaps, type Tween, timers } from '../engine';
import type { AnyViewController } from './base-view-controller';
import type { ViewAnimator } from './view-animator';
import { ViewOptions } from './view-options';
import { ViewPart } from './view-part';

export type AnyView = BaseView<unknown>;

/**
 * A page or window: the code that belongs to one prefab. Its controller shows and hides it. `Param`
 * is the type of the parameter that `showView` passes to `onOpen`. The prefab's name follows from
 * the view's registered name: "StatusBarView" belongs to the prefab "status_bar_view".
 */
export abstract class BaseView<Param = void> extends ViewPart {
  /**
   * Subclasses declare this field again with the type of their own controller: `declare
   * viewController: ShopViewController`.
   */
  viewController!: AnyViewController;
  viewOptions!: ViewOptions;
  /** The parameter with which the view was last opened. */
  param!: Param;
  /**
   * Whether `hideView` runs all steps of closing even if the view's node is inactive. Usually, an
   * inactive view counts as closed already.
   */
  hideViewRegardlessOfVisible = false;

  private animator: ViewAnimator | null = null;
  private readonly motions: Tween[] = [];
  /**
   * Runs the steps that wait for the end of the current opening or closing motion. Null if there is
   * no motion.
   */
  private endMotion: (() => void) | null = null;

  abstract viewPrefabDirectory(): string;

  /** Called each time the view is shown, even if it is already open. */
  protected onOpen(_param: Param): void {}
  /**
   * Plays an opening animation in addition to the one that `ViewOptions` sets. The view counts as
   * open when both have ended.
   */
  protected onOpenAmination?(): Promise<void>;
  /**
   * Called when the opening animation has ended and the player can look at the view. Not called for
   * a view that was closed while it opened.
   */
  protected onOpenAnimationComplete(): void {}
  /** Called when the closing animation has ended. */
  protected onClose(): void {}

  get name(): string {
    return registeredName(this) ?? '';
  }

  get viewPrefabPath(): string {
    const folder = this.viewPrefabDirectory().replace(/\/$/, '');
    return `${folder}/${GameUtils.camelCaseToUnderScore(this.name)}`;
  }

  /**
   * For windows: whether this window is open, and no other one. Only then may a lesson about this
   * window begin.
   */
  protected get isOnlyWindow(): boolean {
    const { isViewVisible, viewManager } = this.viewController;
    return isViewVisible && viewManager.showingMaskCount <= 1;
  }

  close(): void {
    if (this.viewController.isViewVisible) this.viewController.hideView();
  }

  /** Starts motions that end when the view closes, or when `stopMotions` is called. */
  protected play(...motions: readonly Tween[]): void {
    for (const motion of motions) this.motions.push(motion.start());
  }

  protected stopMotions(): void {
    for (const motion of this.motions.splice(0)) motion.stop();
  }

  // ---- for the framework ----

  vm_initController(controller: AnyViewController): void {
    this.viewController = controller;
  }

  vm_init(node: Node): void {
    this.viewOptions = node.getComponent(ViewOptions) ?? node.addComponent(ViewOptions);
    this.bind(node, `Prefab "${this.viewPrefabPath}"`);
    this.addClickEventListenerByName('close_btn', this.close);
  }

  vm_setViewAnimator(animator: ViewAnimator | null): void {
    this.animator = animator;
    animator?.init(this.viewOptions.viewAnimationNode ?? this.node);
  }

  /** Passes the parameter to the view. Doesn't make anything visible. */
  vm_open(param: Param): void {
    this.param = param;
    this.runHook('onOpen', () => this.onOpen(param));
  }

  /** Opens the view. If `isVisible` is false, its node stays inactive and no animation plays. */
  vm_show(isVisible: boolean, param: Param, completion?: () => void): void {
    this.vm_stopWaitingForMotion();
    Logger.info(`Show view: ${this.name}`);
    this.node.active = isVisible;
    this.node.siblingIndex = -1;
    this.vm_open(param);
    this.runHook('viewWillAppear', () => this.viewController.viewWillAppear());
    if (isVisible) strayTaps.noteWindowMoving(this.node, true);
    this.playMotion(isVisible ? 'show' : null, () => {
      strayTaps.noteWindowMoving(this.node, false);
      const isStaying = this.viewController.isViewVisible;
      if (isStaying) this.runHook('onOpenAnimationComplete', () => this.onOpenAnimationComplete());
      this.runHook('viewDidAppear', () => this.viewController.viewDidAppear());
      completion?.();
    });
  }

  /**
   * Closes the view. While it fades out it takes no more touches, so that the player can already
   * use what lies below.
   */
  vm_hide(completion?: () => void): void {
    this.vm_stopWaitingForMotion();
    Logger.info(`Hide view: ${this.name}`);
    const { node } = this;
    node.addTouchBlock();
    this.runHook('viewWillDisappear', () => this.viewController.viewWillDisappear());
    this.playMotion('hide', () => {
      node.removeOneTouchBlock();
      this.runHook('onClose', () => this.onClose());
      this.stopMotions();
      this.runHook('viewDidDisappear', () => this.viewController.viewDidDisappear());
      node.active = false;
      completion?.();
    });
  }

  /**
   * Stops waiting for the end of an opening or closing motion, and runs the steps that follow it at
   * once.
   */
  vm_stopWaitingForMotion(): void {
    this.endMotion?.();
  }

  vm_destroy(): void {
    this.vm_stopWaitingForMotion();
    Logger.debug(`Destroy view: ${this.name}`);
    this.stopMotions();
    this.release();
    if (this.isValid()) this.node.destroy();
  }

  /**
   * Plays the opening or closing motion, and calls `then` once: when the motion has ended, when the
   * next showing or hiding interrupts it, or after `LONGEST_MOTION` seconds. So no motion can hold
   * up the game.
   */
  private playMotion(way: 'show' | 'hide' | null, then: () => void): void {
    const arrive = () => {
      if (this.endMotion !== arrive) return;
      this.endMotion = null;
      timers.cancel(limit);
      then();
    };
    const end = () => this.viewController.steps.runOrEnqueue(arrive);
    const limit = timers.delay(LONGEST_MOTION, end);
    this.endMotion = arrive;

    let own: Promise<void> | undefined;
    if (way === 'show') this.runHook('onOpenAmination', () => (own = this.onOpenAmination?.()));
    const moved = () => (own ? void own.then(end, end) : end());
    if (!way || !this.animator) {
      moved();
      return;
    }
    this.animator[way](moved);
    if (this.viewController.viewManager.isCurtainDown) this.animator.finish();
  }

  /**
   * Calls a hook of the view. If the hook throws, the error is reported and the view's other steps
   * still run.
   */
  private runHook(hook: string, call: () => void): void {
    callSafely(`${hook} of ${this.name}`, call);
  }
}

const LONGEST_MOTION = 3;
