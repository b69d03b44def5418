import {
  type Color,
  Label,
  type Node,
  type Point,
  type Prefab,
  Sprite,
  type Tween,
  tween,
  tweens,
} from '../../engine';
import { pbMsg } from '../../protocol/messages';
import {
  type Reward,
  type RewardFace,
  RewardStyle,
  type RewardType,
  rewardFaces,
} from './reward-define';
import { rewardAmountText, rewardName } from './reward-icons';
import { setRewardPicture } from './reward-manager';
import { type RewardPlace, rewardPlaces } from './reward-places';

/** Width of the tile in its prefab, in design units. */
const SIZE = 144;
/**
 * The largest number of rewards that show their names. With more rewards, there is no space for
 * names.
 */
const MOST_WITH_NAMES = 3;

/** Height of a card, as a multiple of the tile's width. */
const CARD_HEIGHT = 1.55;

/**
 * Types of rewards whose tiles turn over when they land, because they are a surprise. Without an
 * item id, the tile doesn't turn over.
 */
const flipping: ReadonlySet<number> = new Set([
  pbMsg.EnRewardType.REWARD_TYPE_CARD,
  pbMsg.EnRewardType.REWARD_TYPE_OMNIPOTENT_PUZZLE,
]);

interface TileLook {
  /** Colour of the names. By default they are light, for a dark background. */
  readonly nameColor?: Color;
  /** Height of the field, if it is higher than usual. */
  readonly height?: number;
  /** A glow that appears behind each tile when it flies in. */
  readonly light?: Prefab;
}

/** Shows a tile for each reward around the middle of `field`, in place of the previous tiles. */
export function replaceRewardTiles(
  field: Node,
  tile: Prefab,
  rewards: readonly Reward[],
  { nameColor, height, light }: TileLook = {},
): RewardTile[] {
  field.destroyAllChildren();
  const hasCard = rewards.some(({ type }) => type === pbMsg.EnRewardType.REWARD_TYPE_CARD);
  return rewardPlaces(rewards.length, hasCard ? CARD_HEIGHT : 1, height).map((place, index) => {
    const node = tile.instantiate();
    const glow = light?.instantiate();
    // All glows are behind all tiles.
    if (glow) field.addChild(glow, 0);
    field.addChild(node);
    const name = node.find('name')?.getComponent(Label);
    if (name && nameColor) name.color = nameColor;
    const hasName = rewards.length <= MOST_WITH_NAMES;
    return new RewardTile(node, rewards[index] as Reward, place, hasName, glow);
  });
}

export class RewardTile {
  private flight: Tween<Node> | null = null;
  private readonly face: RewardFace | undefined;

  constructor(
    readonly node: Node,
    readonly reward: Reward,
    private readonly place: RewardPlace,
    hasName: boolean,
    private readonly glow?: Node,
  ) {
    this.label('amount').string = rewardAmountText(reward);
    const name = this.label('name');
    name.string = rewardName(reward);
    name.node.active = hasName;
    const icon = node.child('icon');
    const picture = icon.component(Sprite);
    picture.frame = null;
    this.face = rewardFaces[reward.type]?.(reward, icon);
    if (!this.face) void setRewardPicture(picture, reward, RewardStyle.Box);
    node.setPosition(place.x, place.y).setScale(place.size / SIZE);
    glow?.setPosition(place.x, place.y).setScale(0);
  }

  flyIn(from: Point, delay: number): void {
    const { node } = this;
    const { x, y, size } = this.place;
    const scale = size / SIZE;
    node.active = false;
    node.setPosition(from.x, from.y).setScale(0.1);
    this.flight = tween(node)
      .delay(delay)
      .call(() => {
        node.active = true;
      })
      .parallel(
        tween(node).to(0.32, { x, y }, { easing: 'circOut' }),
        tween(node).to(0.32, { scale }, { easing: 'backOut' }),
      );
    if (flipping.has(this.reward.type) && this.reward.itemId) {
      this.flight.to(0.1, { scaleX: 0 }).to(0.14, { scaleX: scale }, { easing: 'backOut' });
    }
    this.flight.start();
    this.lightUp(delay + 0.16);
  }

  /** Called when all tiles have reached their places. */
  celebrateArrival(chestType: RewardType): void {
    this.face?.celebrateArrival?.(chestType);
  }

  /**
   * Moves the tile from where it is now straight to its place, because the player doesn't want to
   * wait.
   */
  hurryToPlace(): void {
    this.flight?.stop();
    const { node } = this;
    const { x, y, size } = this.place;
    const scale = size / SIZE;
    node.active = true;
    this.flight = tween(node)
      .to(0.12, { x, y, scaleX: scale, scaleY: scale }, { easing: 'sineOut' })
      .start();
    this.lightUp(0);
  }

  private lightUp(delay: number): void {
    if (!this.glow) return;
    const scale = (this.place.size / SIZE) * (this.face ? CARD_HEIGHT : 1);
    tweens.stopAllOf(this.glow);
    tween(this.glow).delay(delay).to(0.3, { scale }, { easing: 'backOut' }).start();
  }

  private label(name: string): Label {
    return this.node.child(name).component(Label);
  }
}
