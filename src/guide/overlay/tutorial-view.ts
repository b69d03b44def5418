import { TouchEventHandler } from '../../board/view/touch-event-handler';
import { Node, type Point, rectContains, registered, stage, strayTaps } from '../../engine';
import { BaseView } from '../../ui';
import { rectAround, type TutorialParams, type TutorialTargets } from '../tutorial-defines';
import { TutorialOption } from '../tutorial-option';
import { createHoles, type Hole, isSameHoles } from './holes';
import { Pointer } from './pointer';
import { Prompt } from './prompt';
import { Speaker } from './speaker';
import { Spotlight } from './spotlight';

/** Seconds until all parts have faded out. */
const DISAPPEAR = 0.3;
/** Touch id for taps that the guide makes itself. No real finger has this id. */
const OWN_FINGER = -2;

/** Shows a step of a guide and passes the touches to it. All decisions are made elsewhere. */
@registered('TutorialView')
export class TutorialView extends BaseView<TutorialParams> {
  private readonly parts = this.needs({
    touch: TouchEventHandler,
    spotlight: Node,
    pointer: Node,
    prompt: Node,
    npc: Node,
  });
  private readonly spotlight = new Spotlight();
  private readonly pointer = new Pointer();
  private readonly prompt = new Prompt();
  private readonly speaker = new Speaker();
  /** The holes of the current step; null before the step is shown and after it has ended. */
  private holes: readonly Hole[] | null = null;
  private closing = 0;

  override viewPrefabDirectory(): string {
    return 'gameassets/-views/tutorial';
  }

  protected override onInit(): void {
    const { parts } = this;
    this.addChildView(this.spotlight).bindNode(parts.spotlight);
    this.addChildView(this.pointer).bindNode(parts.pointer);
    this.addChildView(this.prompt).bindNode(parts.prompt);
    this.addChildView(this.speaker).bindNode(parts.npc);
    parts.touch.delegate = {
      onPress: (point) => {
        this.pulseHolesIfMissed(point);
        this.param.onTutorialPress(point);
      },
      onTouch: (point) => this.param.onTutorialTouch(point),
      onDragStart: (start) => this.param.onTutorialDragStart(start),
      onDragMove: (start, point) => this.param.onTutorialDragMove(start, point),
      onDragEnd: (start, end) => this.param.onTutorialDragEnd(start, end),
      onTouchLost: () => this.param.onTutorialTouchLost(),
    };
  }

  /**
   * Also called for each further step of a guide. The holes then move to their new places, and the
   * speaker stays.
   */
  protected override onOpen(params: TutorialParams): void {
    const { touch } = this.parts;
    this.timerManager.cancel(this.closing);
    touch.blockEvent = params.blockEvent;
    this.holes = null;
    this.prompt.disappear();
    if (!this.hasAnyOption(TutorialOption.NPC)) this.speaker.disappear();
    this.showAtTargets(params);
    if (this.hasAnyOption(TutorialOption.Auto)) params.onTutorialRunActions();
  }

  /**
   * Shows the step at the current places of its targets. A step that points at something appears
   * only when its target is on the screen.
   */
  showAtTargets(targets: TutorialTargets): void {
    const { param } = this;
    this.parts.touch.node.active = true;
    const holes = createHoles(targets, param.rectMerge, this.node);
    if (this.holes && isSameHoles(this.holes, holes)) return;
    this.holes = holes;
    const [from, to] = [targets.clickAtLocation, targets.dragEndLocation].map(
      (point) => point && this.node.toLocal(point),
    );
    const isPointing = this.hasAnyOption(TutorialOption.Click | TutorialOption.Drag);
    if (isPointing && !from) {
      this.fadeOut();
      return;
    }
    this.spotlight.moveHolesTo(holes, param.overlay ? param.overlayAlpha : 0);
    if (from && this.hasAnyOption(TutorialOption.Click)) this.pointer.showTap(from);
    else if (from && to && this.hasAnyOption(TutorialOption.Drag)) this.pointer.showDrag(from, to);
    else this.pointer.disappear();
    this.pointer.pointArrowAt(this.hasAnyOption(TutorialOption.Arrow) ? holes[0] : undefined);
    if (holes[0] && this.hasAnyOption(TutorialOption.Prompt))
      this.prompt.say(param.npcSpeakLanguage, holes);
    if (this.hasAnyOption(TutorialOption.NPC)) {
      const hands = [from, to].flatMap((point) => (point ? [rectAround(point, 1, 250)] : []));
      this.speaker.say(param, [...holes, ...hands], !isPointing);
    }
  }

  /**
   * Hides the step but still blocks touches. Called when the step is done, so that the player can
   * watch its effect.
   */
  hideButBlockTouches(): void {
    this.parts.touch.node.active = true;
    if (this.holes) this.fadeOut();
    this.holes = null;
  }

  /**
   * Hides the step and lets touches through to the game, until `showAtTargets` or
   * `hideButBlockTouches` is called.
   */
  hideAndPassTouches(): void {
    this.hideButBlockTouches();
    this.parts.touch.node.active = false;
  }

  /** Lets touches through at once, and closes when everything has faded out. */
  fadeOutAndClose(): void {
    this.parts.touch.node.active = false;
    this.holes = null;
    this.fadeOut();
    this.timerManager.cancel(this.closing);
    this.closing = this.delayCall(DISAPPEAR, () => this.close());
  }

  /** Taps the game below the overlay, as soon as the player's own touch is over. */
  async tapGameBelow({ x, y }: Readonly<Point>): Promise<void> {
    await Promise.resolve();
    const { node } = this.parts.touch;
    node.active = false;
    strayTaps.runUnchecked(() => {
      stage.touches.down(OWN_FINGER, x, y);
      stage.touches.up(OWN_FINGER, x, y);
    });
    node.active = true;
  }

  private fadeOut(): void {
    this.spotlight.disappear();
    this.pointer.disappear();
    this.prompt.disappear();
    this.speaker.disappear();
  }

  /** Shows the player where the right place is, after a press somewhere else. */
  private pulseHolesIfMissed(point: Readonly<Point>): void {
    const { x, y } = this.node.toLocal(point);
    const isInHole = this.holes?.some((hole) => rectContains(hole, x, y));
    if (!isInHole && this.param.blockEvent) this.spotlight.pulseRims();
  }

  private hasAnyOption(options: number): boolean {
    return (this.param.option & options) !== 0;
  }
}
