/*
 * Shows one entrance button from the state passed to `updateView`, and animates how it appears,
 * leaves, moves and hops. `updateView` compares each state with the previous one, so pictures and
 * red dot change only on a difference, while the texts are set on every call. `show`, `hide` and
 * `popIn` share a single fade tween, so the latest of them decides where the opacity goes. A tap
 * runs the callback that the owner handed to the constructor.
 */
import { formatWaitInSentence } from '../../core/durations';
import { i18nManager } from '../../core/i18n-manager';
import { TickManager } from '../../core/tick-manager';
import {
  Label,
  type Node,
  type Point,
  RemoteSprite,
  Sprite,
  type Tween,
  tween,
  tweens,
} from '../../engine';
import { ChildView, crossfadeFrame } from '../../ui';
import { RedDot } from '../../ui/red-dot';
import { RedDotType } from '../../ui/red-dot-type';
import { vibration } from '../../ui/settings/vibration';
import type { ButtonState } from './button-data';
import type { EntranceResourceLoader } from './entrance-resource-loader';

/** Phases in which the feature can't be played, so that its button is less colourful. */
const mutedPhases: ReadonlySet<ButtonState['phase']> = new Set(['locked', 'over']);

/** Seconds in which buttons and their tray fade in or out. */
export const FADE_SECONDS = 0.12;

/** Draws one entrance button: icon, title, red dot, and a plate with its time. */
export class ButtonView extends ChildView {
  private readonly parts = this.needs({
    disc: Sprite,
    image: Sprite,
    remote_image: RemoteSprite,
    red_dot: RedDot,
    plate: Sprite,
    label: Label,
    title: Label,
  });
  private shown: ButtonState | null = null;
  /**
   * The goal of the latest move, not the current position: during a glide the node is still on its
   * way there.
   */
  private place: Readonly<Point> = { x: 0, y: 0 };
  private glide: Tween<Node> | null = null;
  private fade: Tween<Node> | null = null;
  /**
   * True from `hide` until its fade has ended or `show` has cancelled it. The node holds one touch
   * block for exactly this time.
   */
  private isLeaving = false;

  constructor(
    private readonly loader: EntranceResourceLoader,
    private readonly onTap: () => void,
  ) {
    super();
  }

  protected override onInit(): void {
    this.addClickEventListener(this.node, () => {
      vibration.play();
      this.onTap();
    });
  }

  /** A button that is still fading out counts as hidden. */
  get isShown(): boolean {
    return this.node.active && !this.isLeaving;
  }

  override show(): void {
    // `fadeTo` replaces the tween whose callback would have removed the touch block, so it must be
    // removed here.
    if (this.isLeaving) {
      this.isLeaving = false;
      this.node.removeOneTouchBlock();
      this.fadeTo(255);
    }
    super.show();
  }

  override hide(): void {
    if (!this.isValid() || !this.isShown) return;
    this.isLeaving = true;
    this.node.addTouchBlock();
    this.fadeTo(0, 0, () => {
      this.isLeaving = false;
      this.node.removeOneTouchBlock();
      super.hide();
    });
  }

  /**
   * Starts from the current opacity, so a button that is shown again halfway through its fade-out
   * brightens from there without a jump.
   */
  private fadeTo(opacity: number, delay = 0, then = () => {}): void {
    this.fade?.stop();
    this.fade = tween(this.node).delay(delay).to(FADE_SECONDS, { opacity }).call(then).start();
  }

  updateView(state: ButtonState): void {
    const { disc, image, remote_image, red_dot, plate, label, title } = this.parts;
    const { shown } = this;
    this.shown = state;
    // On the first call `shown` is null, so this condition holds and the pictures are set.
    if (state.look !== shown?.look || state.phase !== shown.phase) {
      const frames = this.loader.buttonPictures(state.look, mutedPhases.has(state.phase));
      crossfadeFrame(image, frames.icon);
      crossfadeFrame(disc, frames.disc);
      crossfadeFrame(plate, frames.plate);
    }
    if (state.redDotType !== shown?.redDotType) {
      red_dot.clear();
      if (state.redDotType !== RedDotType.None) red_dot.add(state.redDotType);
    }
    remote_image.urlPath = state.remoteIcon;
    // The icon is shown until the remote picture has loaded.
    image.node.active = remote_image.frame === null;

    const name = i18nManager.getLabel(`entrance_${state.look}`);
    const time = timeText(state);
    // With a time, the name moves up to the title. Without one, `time` is an empty string, so the
    // label shows the name and the title stays empty.
    label.string = time || name;
    title.string = time && name;
  }

  /** Moves the button to `place`. Returns false if it is already there. */
  moveTo(place: Readonly<Point>, glides: boolean): boolean {
    if (place.x === this.place.x && place.y === this.place.y) return false;
    this.place = place;
    this.glide?.stop();
    if (glides) this.glide = tween(this.node).to(0.25, place, { easing: 'cubicOut' }).start();
    else this.node.setPosition(place.x, place.y);
    return true;
  }

  hopIcon(): void {
    const { node } = this.parts.image;
    tweens.stopAllOf(node);
    tween(node)
      .to(0.2, { scale: 1.2, angle: 7 }, { easing: 'sineOut' })
      .to(0.2, { scale: 1, angle: 0 }, { easing: 'sineIn' })
      .to(0.2, { scale: 1.12, angle: -5 }, { easing: 'sineOut' })
      .to(0.3, { scale: 1, angle: 0 }, { easing: 'backOut' })
      .markDecorative()
      .start();
  }

  popIn(delay: number): void {
    // A fade that is still running keeps its opacity, for example when `show` has just reversed a
    // fade-out. Otherwise the button starts invisible and stays so during the delay.
    if (!this.fade?.isRunning) this.node.opacity = 0;
    this.fadeTo(255, delay);
    const { node } = this.parts.disc;
    tweens.stopAllOf(node);
    tween(node.setScale(0.4)).delay(delay).to(0.25, { scale: 1 }, { easing: 'backOut' }).start();
  }
}

/**
 * An empty result means that there is no time to show, which is the case for an open feature
 * without a countdown.
 */
function timeText({ phase, seconds, playLevel }: ButtonState): string {
  if (phase === 'locked') return i18nManager.getLabel('entrance_level', [playLevel]);
  if (phase === 'over') return i18nManager.getLabel('entrance_over');
  if (phase === 'open') return seconds > 0 ? TickManager.formatActivityButtonTime(seconds) : '';
  if (seconds === 0) return i18nManager.getLabel('entrance_open_soon');
  return i18nManager.getLabel('entrance_opens_in', [formatWaitInSentence(seconds)]);
}
