import { GameUtils } from '../core/game-utils';
import { Logger } from '../core/logger';
import { guarded, type Node, registeredName, strayTaps, type Tween, timers } from '../engine';
import type { AnyViewController } from './base-view-controller';
import type { ViewAnimator } from './view-animator';
import { ViewOptions } from './view-options';
import { ViewPart } from './view-part';

/** Whatever its parameter is. */
export type AnyView = BaseView<unknown>;

/**
 * A page or popup: the code of one prefab. Its controller shows and hides it; `Param` is what
 * `showView` takes and `onOpen` gets. The prefab's name follows from the registered name:
 * "StatusBarView" is "status_bar_view".
 */
export abstract class BaseView<Param = void> extends ViewPart {
  /** Declare it anew with the controller's class: `declare viewController: ShopViewController`. */
  viewController!: AnyViewController;
  viewOptions!: ViewOptions;
  /** What it was opened with last. */
  param!: Param;
  /** Runs the steps of hiding also while its node is inactive. */
  hideViewRegardlessOfVisible = false;

  private animator: ViewAnimator | null = null;
  private readonly motions: Tween[] = [];
  /** Ends the way in or out that is going on. */
  private endMotion: (() => void) | null = null;

  /** The folder of its prefab. */
  abstract viewPrefabDirectory(): string;

  /** At each showing, also when it is open already. */
  protected onOpen(_param: Param): void {}
  /** A motion of its own on top of that of `ViewOptions`; the view counts as open after both. */
  protected onOpenAmination?(): Promise<void>;
  /** The player looks at it now. Not for one that was closed on its way in. */
  protected onOpenAnimationComplete(): void {}
  /** It has been hidden. */
  protected onClose(): void {}

  get name(): string {
    return registeredName(this) ?? '';
  }

  get viewPrefabPath(): string {
    const folder = this.viewPrefabDirectory().replace(/\/$/, '');
    return `${folder}/${GameUtils.camelCaseToUnderScore(this.name)}`;
  }

  /** For a window: no other lies over it, so a lesson about it may begin. */
  protected get isOnTop(): boolean {
    return this.viewController.viewManager.showingMaskCount <= 1;
  }

  /** Asks the controller to hide it. */
  close(): void {
    if (this.viewController.isViewVisible) this.viewController.hideView();
  }

  /** Starts motions that end with `stopMotions`, or when the view closes. */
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

  vm_open(param: Param): void {
    this.param = param;
    this.runHook('onOpen', () => this.onOpen(param));
  }

  /** `active` false: it comes without being seen. */
  vm_show(active: boolean, param: Param, completion?: () => void): void {
    this.vm_finishMotion();
    Logger.info(`Show view: ${this.name}`);
    this.node.active = active;
    this.node.siblingIndex = -1;
    this.vm_open(param);
    this.runHook('viewWillAppear', () => this.viewController.viewWillAppear());
    if (active) strayTaps.come(this.node);
    this.playMotion(active ? 'show' : null, () => {
      strayTaps.arrive(this.node);
      const isStaying = this.viewController.isViewVisible;
      if (isStaying) this.runHook('onOpenAnimationComplete', () => this.onOpenAnimationComplete());
      this.runHook('viewDidAppear', () => this.viewController.viewDidAppear());
      completion?.();
    });
  }

  /** On its way out it hears no finger any more: what lies below does, as through its mask. */
  vm_hide(completion?: () => void): void {
    this.vm_finishMotion();
    Logger.info(`Hide view: ${this.name}`);
    const { node } = this;
    node.blockTouches();
    this.runHook('viewWillDisappear', () => this.viewController.viewWillDisappear());
    this.playMotion('hide', () => {
      node.unblockTouches();
      this.runHook('onClose', () => this.onClose());
      this.stopMotions();
      this.runHook('viewDidDisappear', () => this.viewController.viewDidDisappear());
      node.active = false;
      completion?.();
    });
  }

  /** Does at once what waits for the end of a motion. */
  vm_finishMotion(): void {
    this.endMotion?.();
  }

  vm_destroy(): void {
    this.vm_finishMotion();
    Logger.debug(`Destroy view: ${this.name}`);
    this.stopMotions();
    this.release();
    if (this.isValid()) this.node.destroy();
  }

  /**
   * Calls `then` once: when the motion has ended, when the next showing or hiding cuts it short, or
   * when it takes too long; no motion can hold up the game.
   */
  private playMotion(way: 'show' | 'hide' | null, then: () => void): void {
    const arrive = () => {
      if (this.endMotion !== arrive) return;
      this.endMotion = null;
      timers.cancel(limit);
      then();
    };
    const end = () => this.viewController.steps.run(arrive);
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

  /** A hook that fails costs its own step only. */
  private runHook(hook: string, call: () => void): void {
    guarded(`${hook} of ${this.name}`, call);
  }
}

const LONGEST_MOTION = 3;
