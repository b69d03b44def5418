import { retryLoadWhileWanted } from '../../core/assets/load-while-wanted';
import { i18nManager } from '../../core/i18n-manager';
import {
  type Frame,
  fade,
  Label,
  Node,
  type Point,
  ProgressBar,
  type Rect,
  Sprite,
  tween,
} from '../../engine';
import { ChildView, PLButton, pulseOnce } from '../../ui';
import type { CurrentRoom } from '../model/current-room';
import type { RoomObjectRow } from '../model/room-config-controller';
import { explainMissingStars, shakePriceTag } from '../point-to-board';
import { showUpgradeStars } from '../upgrade-stars';

/** Distance between the middles of two stars. */
const STAR_GAP = 38;

/**
 * A row of the build list. It belongs to a line of objects that are built one after the other, and
 * shows the newest of them, and the next one with its price.
 */
export class BuildRoomObjectItemView extends ChildView {
  private readonly parts = this.needs({
    newest: Node,
    build_1: Sprite,
    build_arrow: Node,
    next: Node,
    build_2: Sprite,
    name: Label,
    level: Node,
    rest: Node,
    progress: ProgressBar,
    stars: Node,
    enter_btn: PLButton,
    jade: Node,
    mute: Node,
    jade_price: Label,
    mute_price: Label,
    done: Node,
  });
  private room: CurrentRoom | null = null;
  private line: readonly RoomObjectRow[] = [];
  /** Id of the object whose icon each of the two pictures shows or is loading. */
  private readonly iconObjectIds = new Map<Sprite, string>();

  constructor(
    private readonly choose: (row: BuildRoomObjectItemView) => void,
    private readonly loadIcon: (name: string) => Promise<Frame | null>,
  ) {
    super();
  }

  protected override onInit(): void {
    this.addClickEventListener(this.parts.enter_btn, () => this.choose(this));
    // Only the price button buys the object. A tap elsewhere on the row just draws attention.
    this.addClickEventListener(this.node, () => {
      if (!this.objectToBuild) pulseOnce(this.parts.done);
      else if (this.canBuild) shakePriceTag(this.parts.enter_btn.node);
      else this.explainMissingStars();
    });
  }

  get objectToBuild(): RoomObjectRow | undefined {
    return this.room?.nextObjectOf(this.line);
  }

  get canBuild(): boolean {
    const { objectToBuild: object, room } = this;
    return object !== undefined && room?.canAfford(object) === true;
  }

  get buildButtonShape(): Rect {
    return this.parts.enter_btn.node.worldBounds;
  }

  setData(room: CurrentRoom, line: readonly RoomObjectRow[]): void {
    this.room = room;
    this.line = line;
    this.refreshView();
  }

  refreshView(): void {
    const { parts, line, objectToBuild: next, canBuild } = this;
    const shown = next ?? line.at(-1);
    if (!shown) return;
    parts.name.string = i18nManager.getLabel(shown.buildName);
    parts.jade_price.string = parts.mute_price.string = String(shown.unlockMagicnum);
    fade(parts.jade, canBuild);
    fade(parts.mute, !canBuild);
    parts.enter_btn.node.active = next !== undefined;
    parts.done.active = next === undefined;
    parts.level.width = parts.stars.width = STAR_GAP * line.length + 4;
    parts.rest.width = parts.progress.totalLength = STAR_GAP * (line.length - 1);
    parts.progress.progress = this.progress;
    showUpgradeStars(parts.stars, this.builtCount, line.length);
    this.showObjects(shown, next && line[this.builtCount - 1]);
  }

  private get builtCount(): number {
    const { line, objectToBuild: next } = this;
    return next ? line.indexOf(next) : line.length;
  }

  /** Where the bar ends: at the newest object's star. 0 is the first star, and 1 the last. */
  private get progress(): number {
    return Math.max(0, this.builtCount - 1) / Math.max(1, this.line.length - 1);
  }

  /** Screen position of the price button, to which the stars fly. */
  get buildButtonWorldPosition(): Point {
    return this.parts.enter_btn.node.worldPosition;
  }

  /** Lets the bar grow to the star of the object that was just paid for. */
  animateProgress(): void {
    const { progress } = this;
    tween(this.parts.progress).to(0.4, { progress }, { easing: 'sineOut' }).start();
  }

  /** Lights the star for the object that was just built. */
  lightNewestStar(): void {
    const { builtCount: built, line } = this;
    showUpgradeStars(this.parts.stars, built, line.length);
    const star = this.parts.stars.children[built - 1]?.find('on');
    if (!star) return;
    star.scale = 0;
    tween(star)
      .to(0.2, { scale: 1.5 }, { easing: 'backOut' })
      .to(0.15, { scale: 1 }, { easing: 'sineIn' })
      .start();
  }

  /** Shows an object in the middle, or beside the smaller picture of the one that it replaces. */
  private showObjects(object: RoomObjectRow, newest?: RoomObjectRow): void {
    const { newest: small, build_arrow, next, build_1, build_2 } = this.parts;
    small.active = build_arrow.active = newest !== undefined;
    next.x = newest ? -198 : -236;
    if (newest) void this.showIcon(build_1, newest);
    void this.showIcon(build_2, object);
  }

  private async showIcon(image: Sprite, { buildpi, id }: RoomObjectRow): Promise<void> {
    if (id === this.iconObjectIds.get(image)) return;
    this.iconObjectIds.set(image, id);
    image.node.active = false;
    const isWanted = () => this.isValid() && this.iconObjectIds.get(image) === id;
    const load = () => this.loadIcon(buildpi);
    const frame = await retryLoadWhileWanted(`The picture "${buildpi}"`, load, isWanted);
    if (!frame) return;
    image.frame = frame;
    fade(image.node, true);
  }

  explainMissingStars(): void {
    explainMissingStars(this.parts.enter_btn.node);
  }
}
