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

/** Seconds in which all parts are gone. */
const DISAPPEAR = 0.3;
/** No finger has this id. */
const OWN_FINGER = -2;

/** Shows one step of a guide and hands the touches to it. It decides nothing. */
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
  /** Null while the step is not shown yet, or no more. */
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
      onPress: (point) => this.onPress(point),
      onTouch: (point) => this.param.onTutorialTouch(point),
      onDragStart: (start) => this.param.onTutorialDragStart(start),
      onDragMove: (start, point) => this.param.onTutorialDragMove(start, point),
      onDragEnd: (start, end) => this.param.onTutorialDragEnd(start, end),
      onTouchLost: () => this.param.onTutorialTouchLost(),
    };
  }

  /** Also for each next step: the holes glide on, and the speaker stays. */
  protected override onOpen(params: TutorialParams): void {
    const { touch } = this.parts;
    this.timerManager.cancel(this.closing);
    touch.blockEvent = params.blockEvent;
    this.holes = null;
    this.prompt.disappear();
    if (!this.hasOption(TutorialOption.NPC)) this.speaker.disappear();
    this.followTargets(params);
    if (this.hasOption(TutorialOption.Auto)) params.onTutorialRunActions();
  }

  /** Follows the targets. A step that points at something shows itself once that is there. */
  followTargets(targets: TutorialTargets): void {
    const { param } = this;
    this.parts.touch.node.active = true;
    const holes = createHoles(targets, param.rectMerge, this.node);
    if (this.holes && isSameHoles(this.holes, holes)) return;
    this.holes = holes;
    const [from, to] = [targets.clickAtLocation, targets.dragEndLocation].map(
      (point) => point && this.node.toLocal(point),
    );
    const isPointing = this.hasOption(TutorialOption.Click | TutorialOption.Drag);
    if (isPointing && !from) {
      this.fadeOut();
      return;
    }
    this.spotlight.lightHoles(holes, param.overlay ? param.overlayAlpha : 0);
    if (from && this.hasOption(TutorialOption.Click)) this.pointer.tap(from);
    else if (from && to && this.hasOption(TutorialOption.Drag)) this.pointer.slide(from, to);
    else this.pointer.disappear();
    this.pointer.pointArrowAt(this.hasOption(TutorialOption.Arrow) ? holes[0] : undefined);
    if (holes[0] && this.hasOption(TutorialOption.Prompt))
      this.prompt.say(param.npcSpeakLanguage, holes);
    if (this.hasOption(TutorialOption.NPC)) {
      const hands = [from, to].flatMap((point) => (point ? [rectAround(point, 1, 250)] : []));
      this.speaker.say(param, [...holes, ...hands], !isPointing);
    }
  }

  /** The step is done and its effect plays, which is what the player is to see. */
  hideButBlockTouches(): void {
    this.parts.touch.node.active = true;
    if (this.holes) this.fadeOut();
    this.holes = null;
  }

  /** Disappears, and lets touches through, until the next `aim` or `rest`. */
  hideAndPassTouches(): void {
    this.hideButBlockTouches();
    this.parts.touch.node.active = false;
  }

  /** Lets touches through at once, disappears, and closes. */
  fadeOutAndClose(): void {
    this.parts.touch.node.active = false;
    this.holes = null;
    this.fadeOut();
    this.timerManager.cancel(this.closing);
    this.closing = this.delayCall(DISAPPEAR, () => this.close());
  }

  /** Taps the game below the overlay, once the player's own touch is over. */
  async tapThrough({ x, y }: Readonly<Point>): Promise<void> {
    await Promise.resolve();
    const { node } = this.parts.touch;
    node.active = false;
    strayTaps.vouch(() => {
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

  private onPress(point: Readonly<Point>): void {
    const { x, y } = this.node.toLocal(point);
    const isInHole = this.holes?.some((hole) => rectContains(hole, x, y));
    // A touch in the wrong place is answered too: with "here".
    if (!isInHole && this.param.blockEvent) this.spotlight.pulseRims();
    this.param.onTutorialPress(point);
  }

  private hasOption(options: number): boolean {
    return (this.param.option & options) !== 0;
  }
}
