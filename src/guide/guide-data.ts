import type { ConfigRow } from '../config/config-model';
import { faults, guarded, type Point, type Rect } from '../engine';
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

/** What a checker decides as its guide starts: texts in place of the first step's own, and where to begin. */
export interface GuideAim {
  /** The row at which a lesson that was cut short goes on. */
  readonly from?: string;
  readonly locations?: readonly string[];
  readonly action?: readonly string[];
}

/**
 * What an effect returns: false ends the guide, 'child' goes on with the row's `childGuide`, and all else
 * with `next`.
 */
export type Outcome = unknown;

/** The id that leaves a step on the screen. */
export const STAY = '-1';

/** One row of the guides' table, ready to run: one step of a guide. */
export class GuideData {
  rectMerge = RectMerge.None;
  /** As the row or the aim gave them. */
  readonly actionTexts: readonly string[];
  readonly actions: readonly GuideAction[];
  /** Of the targets, when they were last measured. Null keeps the place of one that is missing. */
  shapes: readonly (Shape | null)[] = [];

  private readonly locations: readonly (() => (Shape | null)[])[];
  private readonly effects: Promise<Outcome>[] = [];

  /** `moveOn` gets the id of the next row, or null after a failure. Unknown kinds are left out. */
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
  get option(): number {
    return this.configModel.display.reduce((all, one) => all | one, 0);
  }
  get isSatisfied(): boolean {
    return this.actions.every((action) => action.satisfy?.() ?? true);
  }
  /** The player has done it, and the effect plays. */
  get isExecuting(): boolean {
    return this.effects.length > 0;
  }
  /** It points at nothing on purpose, or its first target is on the screen. */
  get hasTarget(): boolean {
    return this.configModel.locations.length + this.locations.length === 0 || !!this.shapes[0];
  }

  // ---- for actions ----

  isLocationInsideRectAtIndex(point: Readonly<Point>, index: number): boolean {
    const shape = this.shapes[index];
    return !!shape && shapeContains(shape, point);
  }

  /** Runs the effect now. The guide goes on when all effects that the same touch began are over. */
  execute(effect: () => Outcome): void {
    const outcome = new Promise((resolve) => resolve(effect())).catch((error) => {
      faults.report(error, `Guide ${this.configId}`);
      return false;
    });
    if (this.effects.push(outcome) === 1) void this.finish();
  }

  // ---- for the overlay ----

  measureTargets(): TutorialTargets {
    this.shapes = this.locations.flatMap((find) => {
      let found: (Shape | null)[] = [null];
      guarded(`A target of guide ${this.configId}`, () => (found = find()));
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

  toTutorialParams(): TutorialParams {
    const row = this.configModel;
    return {
      ...this.measureTargets(),
      option: this.option,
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
      onTutorialTouchLost: () => this.cancelTouch(),
      onTutorialRunActions: () =>
        this.forwardToActions((action) => action.onTutorialRunActions?.()),
    };
  }

  /** Whatever the finger holds goes back. */
  cancelTouch(): void {
    for (const action of this.actions) action.onTutorialTouchLost?.();
  }

  /** A step is done once: later touches go nowhere. */
  private forwardToActions(call: (action: GuideAction) => void): void {
    if (!this.isExecuting) for (const action of this.actions) call(action);
  }

  private async finish(): Promise<void> {
    const outcomes: Outcome[] = [];
    for (const effect of this.effects) outcomes.push(await effect);
    const { next, childGuide } = this.configModel;
    const id = outcomes.includes(false) ? null : outcomes.includes('child') ? childGuide : next;
    if (id === STAY) this.effects.length = 0;
    this.onStepDone(this, id);
  }
}

const isCircle = (shape: Shape | null): shape is Circle => shape instanceof Circle;

/** Some screens return an empty rectangle for what they don't show. */
const nonEmpty = (shape: Shape | null | undefined): Shape | null =>
  shape && (isCircle(shape) || shape.width > 0) ? shape : null;
