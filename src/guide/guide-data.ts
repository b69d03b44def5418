import type { ConfigRow } from '../config/config-model';
import { callSafely, faults, type Point, type Rect } from '../engine';
import type { pbMsg } from '../protocol/messages';
import { type GuideAction, guideActions, guideLocations } from './ports';
import {
  Circle,
  fingertipPosition,
  RectMerge,
  type Shape,
  shapeContains,
  type TutorialParams,
  type TutorialTargets,
} from './tutorial-defines';

export type GuideRow = ConfigRow<pbMsg.Guide>;

/**
 * Changes how a guide starts. A checker returns it to choose the first row, or to replace texts of
 * the first step.
 */
export interface GuideAim {
  /** The row at which an interrupted lesson continues. */
  readonly from?: string;
  readonly locations?: readonly string[];
  readonly action?: readonly string[];
}

/**
 * What the effect of an action resolves to. After `false`, the guide ends. After 'child', it
 * continues with the row `childGuide`, and after any other value with the row `next`.
 */
export type Outcome = unknown;

/** Used in place of the next row's id. The current step then stays on the screen. */
export const STAY = '-1';

/** A step of a guide, created from a row of the guides' table. */
export class GuideData {
  rectMerge = RectMerge.None;
  /** The texts of the step's actions, from the row or from the checker's `GuideAim`. */
  readonly actionTexts: readonly string[];
  readonly actions: readonly GuideAction[];
  /**
   * The places of the targets when they were last measured. A missing target is null, so that the
   * others keep their index.
   */
  shapes: readonly (Shape | null)[] = [];

  private readonly locations: readonly (() => (Shape | null)[])[];
  private readonly effects: Promise<Outcome>[] = [];

  /**
   * `onStepDone` gets the id of the next row, or null after a failure. Locations and actions of an
   * unknown kind are ignored.
   */
  constructor(
    readonly configModel: GuideRow,
    private readonly onStepDone: (from: GuideData, id: string | null) => void,
    { locations = configModel.locations, action = configModel.action }: GuideAim = {},
  ) {
    this.locations = locations.flatMap((text) => {
      const [kind, ...args] = text.split('_');
      const find = guideLocations[`${kind}Location`];
      if (!find) return [];
      return () => {
        const found = [find(...args)].flat();
        return found.length > 0 ? found.map(nonEmpty) : [null];
      };
    });
    this.actionTexts = action;
    this.actions = action.flatMap((text) => {
      const [kind, ...args] = text.split('_');
      return guideActions[`${kind}Action`]?.(this, ...args) ?? [];
    });
  }

  get configId(): string {
    return this.configModel.id;
  }
  /** The flags of `TutorialOption` that are set for this step. */
  get optionFlags(): number {
    return this.configModel.display.reduce((all, one) => all | one, 0);
  }
  get canBeDone(): boolean {
    return this.actions.every((action) => action.satisfy?.() ?? true);
  }
  /** Whether the player has done the step and its effect is still running. */
  get isOutcomePending(): boolean {
    return this.effects.length > 0;
  }
  /** Whether the first target is on the screen, or the step needs no target. */
  get isTargetReady(): boolean {
    return this.configModel.locations.length + this.locations.length === 0 || !!this.shapes[0];
  }

  // ---- for actions ----

  isLocationInsideRectAtIndex(point: Readonly<Point>, index: number): boolean {
    const shape = this.shapes[index];
    return !!shape && shapeContains(shape, point);
  }

  /**
   * Runs the effect of an action. The guide continues when all effects that the same touch has
   * started are over.
   */
  runThenContinue(effect: () => Outcome): void {
    const outcome = new Promise((resolve) => resolve(effect())).catch((error) => {
      faults.report(error, `Guide ${this.configId}`);
      return false;
    });
    if (this.effects.push(outcome) === 1) void this.continueAfterEffects();
  }

  // ---- for the overlay ----

  measureTargets(): TutorialTargets {
    this.shapes = this.locations.flatMap((find) => {
      let found: (Shape | null)[] = [null];
      callSafely(`A target of guide ${this.configId}`, () => (found = find()));
      return found;
    });
    const [first, second] = this.shapes;
    return {
      stencilRects: this.shapes.filter((shape): shape is Rect => !!shape && !isCircle(shape)),
      stencilCircles: this.shapes.filter(isCircle),
      clickAtLocation: first ? fingertipPosition(first) : null,
      dragEndLocation: second ? fingertipPosition(second) : null,
    };
  }

  /** Returns what the overlay shows for this step, and the callbacks for its touches. */
  toTutorialParams(): TutorialParams {
    const row = this.configModel;
    return {
      ...this.measureTargets(),
      option: this.optionFlags,
      overlay: row.overlay,
      overlayAlpha: row.overlayAlpha,
      blockEvent: row.force,
      rectMerge: this.rectMerge,
      npcLocation: { x: 0, y: row.npclocation[1] ?? 0 },
      npcImage: this.actions.find(({ imageName }) => imageName)?.imageName ?? '',
      npcSpeakLanguage: row.npcLang,
      npcLanguageParams: row.npcLangParams,
      onTutorialPress: (point) =>
        this.forwardToActions((action) => action.onTutorialPress?.(point)),
      onTutorialTouch: (point) =>
        this.forwardToActions((action) => action.onTutorialTouch?.(point)),
      onTutorialDragStart: (start) =>
        this.forwardToActions((action) => action.onTutorialDragStart?.(start)),
      onTutorialDragMove: (start, point) =>
        this.forwardToActions((action) => action.onTutorialDragMove?.(start, point)),
      onTutorialDragEnd: (start, end) =>
        this.forwardToActions((action) => action.onTutorialDragEnd?.(start, end)),
      onTutorialTouchLost: () => this.returnDraggedItem(),
      onTutorialRunActions: () =>
        this.forwardToActions((action) => action.onTutorialRunActions?.()),
    };
  }

  /** Cancels the drag, so that the dragged item returns to its cell. */
  returnDraggedItem(): void {
    for (const action of this.actions) action.onTutorialTouchLost?.();
  }

  /** Ignores touches while an effect is running, because a step can be done only once. */
  private forwardToActions(call: (action: GuideAction) => void): void {
    if (!this.isOutcomePending) for (const action of this.actions) call(action);
  }

  private async continueAfterEffects(): Promise<void> {
    const outcomes: Outcome[] = [];
    for (const effect of this.effects) outcomes.push(await effect);
    const { next, childGuide } = this.configModel;
    const id = outcomes.includes(false) ? null : outcomes.includes('child') ? childGuide : next;
    if (id === STAY) this.effects.length = 0;
    this.onStepDone(this, id);
  }
}

const isCircle = (shape: Shape | null): shape is Circle => shape instanceof Circle;

/** Returns null for an empty rectangle, which some screens return for a part that isn't shown. */
const nonEmpty = (shape: Shape | null | undefined): Shape | null =>
  shape && (isCircle(shape) || shape.width > 0) ? shape : null;
