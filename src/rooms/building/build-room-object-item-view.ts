import { retryLoadWhileWanted } from '../../core/assets/load-while-wanted';
import { i18nManager } from '../../core/i18n-manager';
import { type Frame, fade, Label, Node, type Point, type Rect, Sprite, tween } from '../../engine';
import { ChildView, PLButton, pulseOnce } from '../../ui';
import type { CurrentRoom } from '../model/current-room';
import type { RoomObjectRow } from '../model/room-config-controller';
import { explainMissingStars, shakePriceTag } from '../point-to-board';
import { showUpgradeStars } from '../upgrade-stars';

/**
 * A row of the build list. It belongs to a line of objects that are built one after the other, and
 * shows the next of them with its price.
 */
export class BuildRoomObjectItemView extends ChildView {
  private readonly parts = this.needs({
    build_2: Sprite,
    name: Label,
    level: Node,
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
  /** Id of the object whose icon the row shows or is loading. */
  private iconObjectId = '';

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
    parts.level.width = parts.stars.width = 27 * line.length + 16;
    showUpgradeStars(parts.stars, next ? line.indexOf(next) : line.length, line.length);
    void this.showIcon(shown);
  }

  /** Screen position of the price button, to which the stars fly. */
  get buildButtonWorldPosition(): Point {
    return this.parts.enter_btn.node.worldPosition;
  }

  /** Lights the star for the object that was just built. */
  lightNewestStar(): void {
    const { objectToBuild: next, line } = this;
    const built = next ? line.indexOf(next) : line.length;
    showUpgradeStars(this.parts.stars, built, line.length);
    const star = this.parts.stars.children[built - 1]?.find('on');
    if (!star) return;
    star.scale = 0;
    tween(star)
      .to(0.2, { scale: 1.5 }, { easing: 'backOut' })
      .to(0.15, { scale: 1 }, { easing: 'sineIn' })
      .start();
  }

  private async showIcon({ buildpi, id }: RoomObjectRow): Promise<void> {
    if (id === this.iconObjectId) return;
    this.iconObjectId = id;
    const image = this.parts.build_2;
    image.node.active = false;
    const isWanted = () => this.isValid() && this.iconObjectId === id;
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
