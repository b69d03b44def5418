import { EventName } from '../core/event-name';
import { fade, Label, Node, type Point, type Tween, tween } from '../engine';
import type { UpResModel } from '../player/resource-change';
import { ChildView, PLButton } from '../ui';
import { quickBuild } from '../ui/settings/settings';
import type { CurrentRoom } from './model/current-room';
import type { RoomObjectRow } from './model/room-config-controller';
import { explainMissingStars, shakePriceTag } from './point-to-board';
import { showUpgradeStars } from './upgrade-stars';

/** The price tag over a group of objects in a room. A tap builds the next object of the group. */
export class RoomBuildShortcutButton extends ChildView {
  private readonly parts = this.needs({
    btn: PLButton,
    jade: Node,
    mute: Node,
    jade_price: Label,
    mute_price: Label,
    up: Node,
    level: Node,
    stars: Node,
  });
  private line: readonly RoomObjectRow[] = [];
  /**
   * Reasons to hide the button, such as an object that is being built there. The button appears
   * again when none is left.
   */
  private readonly reasonsToHide = new Set<string>();
  private motion: Tween | null = null;

  constructor(
    private readonly room: CurrentRoom,
    private readonly build: (object: RoomObjectRow, from: Point) => void,
  ) {
    super();
  }

  protected override onInit(): void {
    const { btn } = this.parts;
    this.addClickEventListener(btn, () => {
      const { next } = this;
      if (!next || this.reasonsToHide.size > 0) return;
      if (this.room.canAfford(next)) this.build(next, btn.node.worldPosition);
      else explainMissingStars(btn.node);
    });
    this.addEventListener(EventName.UP_RES, (change?: UpResModel) => {
      if (change?.resourceType === this.room.buildStar) this.refresh();
    });
  }

  /** The object that a tap builds. */
  get next(): RoomObjectRow | undefined {
    return this.room.nextObjectOf(this.line);
  }

  /** Whether the object is in the group that this button builds, one object after the other. */
  containObjectId(objectId: string): boolean {
    return this.line.some(({ id }) => id === objectId);
  }

  /** Places the button over a group of objects. The position is relative to the button's parent. */
  attachToGroup(line: readonly RoomObjectRow[], { x, y }: Point): void {
    this.line = line;
    this.node.setPosition(x, y);
    this.refresh();
  }

  /** Called when the player touches the furniture below the button. */
  shakePrice(): void {
    if (this.next && this.node.active && this.reasonsToHide.size === 0)
      shakePriceTag(this.parts.btn.node);
  }

  /** Hides the button until it is attached to a group again. */
  clean(): void {
    this.attachToGroup([], { x: 0, y: 0 });
  }

  refresh(): void {
    const { jade, mute, jade_price, mute_price, up, level, stars } = this.parts;
    const { next, line } = this;
    if (!next) {
      this.motion?.stop();
      this.node.active = false;
      return;
    }
    if (!quickBuild.isOn) {
      this.disappear();
      return;
    }
    const isPayable = this.room.canAfford(next);
    const built = line.indexOf(next);
    fade(jade, isPayable);
    fade(mute, !isPayable);
    jade_price.string = mute_price.string = String(next.unlockMagicnum);
    up.active = level.active = built > 0;
    level.width = 22 * line.length + 18;
    showUpgradeStars(stars, built, line.length);
    if (this.reasonsToHide.size === 0) this.appear();
  }

  /** Hides the button until `removeReasonToHide` was called for each reason. */
  addReasonToHide(why: string): void {
    this.reasonsToHide.add(why);
    this.disappear();
  }

  removeReasonToHide(why: string): void {
    if (this.reasonsToHide.delete(why)) this.refresh();
  }

  private appear(): void {
    if (this.node.active && this.node.scaleX === 1 && !this.motion?.isRunning) return;
    this.motion?.stop();
    if (!this.node.active) this.node.scale = 0;
    this.node.active = true;
    this.motion = tween(this.node).to(0.2, { scale: 1 }, { easing: 'backOut' }).start();
  }

  private disappear(): void {
    this.motion?.stop();
    if (!this.node.active) return;
    this.motion = tween(this.node)
      .to(0.1, { scale: 0 }, { easing: 'sineIn' })
      .call(() => this.hide())
      .start();
  }
}
