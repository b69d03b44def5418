import { AudioPath } from '../../core/audio-path';
import type { ViewLayer } from '../../core/framework-enum';
import { i18nLabel } from '../../core/i18n-label';
import {
  Atlas,
  fadeInNewContent,
  Node,
  Prefab,
  registered,
  Skeleton,
  Sprite,
  strayTaps,
  type TouchEvent,
  type Tween,
  tween,
  uiSound,
} from '../../engine';
import { BaseView } from '../base-view';
import { PLButton } from '../pl-button';
import { popUpAndPulseTween, throwConfetti, turnRaysTween } from './celebration';
import { type Reward, RewardType } from './reward-define';
import { type RewardTile, replaceRewardTiles } from './reward-tile';
import type { RewardViewController } from './reward-view-controller';

export interface RewardShow {
  readonly type: RewardType;
  readonly rewards: readonly Reward[];
  readonly layer?: ViewLayer;
  /**
   * Key of the text that says what the rewards are for. Without it, the window has no such text.
   */
  readonly note?: string;
  /**
   * Lets the counters in the status bar include these rewards, which they have left out until now.
   */
  readonly release: () => void;
  /** Called when all rewards have come out of the chest. */
  readonly onAllInPlace?: () => void;
}

const plainSounds = [AudioPath.CHEST_OPEN] as const;
const cardSounds = [AudioPath.SET_OPENED, AudioPath.SET_COMPLETED] as const;

/** The colour of the chest and the sounds of its opening, for each source of rewards. */
const chests = {
  [RewardType.COMMON]: { role: 'rose', sounds: plainSounds },
  [RewardType.PUZZLE]: { role: 'jade', sounds: plainSounds },
  [RewardType.MAIN_CARD]: { role: 'sky', sounds: cardSounds },
  [RewardType.MATCH_CARD]: { role: 'grape', sounds: cardSounds },
} as const;

/** Scale that the title reaches when it has popped up. */
const TITLE_SCALE = 1.12;

/** Height above the chest's middle at which the rewards come out. */
const MOUTH = 60;

/** Place and size of the cat beside a chest of scale 1, measured from the chest's middle. */
const besideChest = { x: 219, y: -113, scale: 0.94 } as const;

/**
 * Layout of the window for more than `count` rewards, which would otherwise be too small to read.
 * The title moves up, and the chest gets smaller.
 */
const crowd = { count: 10, height: 490, titleRise: 90, chest: { y: -195, scale: 0.8 } };

/**
 * Opens a chest and shows what the player has won. The first tap skips the animation, the next one
 * takes all rewards.
 */
@registered('RewardView')
export class RewardView extends BaseView<RewardShow> {
  declare viewController: RewardViewController;

  private readonly parts = this.needs({
    rays: Node,
    ribbon: Node,
    note: i18nLabel,
    confetti: Node,
    chest: Node,
    back: Sprite,
    body: Sprite,
    lid: Sprite,
    cat: Skeleton,
    item_container: Node,
    take: Node,
    click_btn: PLButton,
    reward_item: Prefab,
    reward_light: Prefab,
    chests: Atlas,
  });
  /** Positions and scale that the prefab has set. */
  private readonly home = { ribbon: 0, note: 0, chest: { y: 0, scale: 1 } };
  /** The chest's position and scale in the current layout. */
  private chestPose = this.home.chest;
  private tiles: readonly RewardTile[] = [];
  private state: 'closed' | 'open' | 'ready' | 'taken' = 'closed';
  /** The chest's animation until it opens. It is stopped if the player skips it. */
  private drop: Tween | null = null;
  private isRushed = false;

  override viewPrefabDirectory(): string {
    return 'gameassets/-views/reward-2/prefab';
  }

  protected override onInit(): void {
    const { ribbon, note, chest, click_btn } = this.parts;
    const { y, scale } = chest;
    Object.assign(this.home, { ribbon: ribbon.y, note: note.node.y, chest: { y, scale } });
    this.node.on('touch-end', this.handleTap, this);
    click_btn.onTouchEnd = () => this.skipOrTakeRewards();
    void this.waitForCat();
  }

  protected override onOpen({ type, rewards, note = '' }: RewardShow): void {
    this.clear();
    const { rays, ribbon, take, item_container, reward_item, reward_light: light } = this.parts;
    this.parts.note.string = note;
    this.parts.note.node.active = note !== '';
    const isCrowd = rewards.length > crowd.count;
    this.placeTitleAndChest(isCrowd);
    const height = isCrowd ? crowd.height : undefined;
    this.tiles = replaceRewardTiles(item_container, reward_item, rewards, { height, light });
    for (const { node } of this.tiles) node.active = false;
    this.showClosedChest(chests[type].role);
    take.active = false;
    this.play(
      turnRaysTween(rays),
      tween(ribbon.setScale(0.6)).to(0.26, { scale: TITLE_SCALE }, { easing: 'backOut' }),
    );
    this.dropInAndOpenChest();
  }

  protected override onClose(): void {
    this.clear();
  }

  // ---- opening ----

  /**
   * Lets the chest drop in and shake, as if something in it wanted to get out. Then the chest
   * opens.
   */
  private dropInAndOpenChest(): void {
    const { chest } = this.parts;
    const { y, scale } = this.chestPose;
    uiSound.play(AudioPath.CHEST_APPEAR);
    this.playCat('FallSurprised');
    chest.setPosition(0, y + 260).setScale(scale);
    chest.opacity = 0;
    const shake = tween(chest).to(0.05, { angle: 4 }).to(0.05, { angle: -4 }).repeat(3);
    this.drop = tween(chest)
      .to(0.16, { y, opacity: 255 }, { easing: 'quadIn' })
      .call(() => uiSound.play(AudioPath.CHEST_CAT_SCARED))
      .to(0.08, { scaleX: scale * 1.12, scaleY: scale * 0.88 })
      .to(0.1, { scaleX: scale * 0.96, scaleY: scale * 1.05 })
      .to(0.08, { scaleX: scale, scaleY: scale })
      .sequence(shake)
      .to(0.04, { angle: 0 })
      .call(() => this.openChest());
    this.play(this.drop);
  }

  private openChest(): void {
    this.state = 'open';
    const { back, lid, chest, confetti, item_container } = this.parts;
    const { y, scale } = this.chestPose;
    const mouth = { x: 0, y: y + MOUTH * scale - item_container.y };
    for (const sound of chests[this.param.type].sounds) uiSound.play(sound);
    back.node.active = true;
    this.playCat('OpenHappy', 'HappyIdle');
    this.play(
      tween(lid.node).to(0.15, { y: 90, opacity: 0 }, { easing: 'sineOut' }),
      tween(chest)
        .to(0.08, { scaleX: scale * 1.1, scaleY: scale * 0.92 })
        .to(0.2, { scaleX: scale, scaleY: scale }, { easing: 'backOut' }),
    );
    throwConfetti(confetti);
    this.tiles.forEach((tile, index) => {
      tile.flyIn(mouth, 0.08 + index * 0.06);
    });
    const last = 0.08 + this.tiles.length * 0.06 + 0.3;
    this.play(
      tween(chest)
        .delay(last)
        .call(() => this.offerRewards()),
    );
  }

  private offerRewards(): void {
    if (this.state !== 'open') return;
    this.state = 'ready';
    this.play(popUpAndPulseTween(this.parts.take));
    this.param.onAllInPlace?.();
    for (const tile of this.tiles) tile.celebrateArrival(this.param.type);
  }

  // ---- the cat ----

  /**
   * Lets the cat join as soon as it has loaded, even while the chest is open. The chest never waits
   * for it.
   */
  private async waitForCat(): Promise<void> {
    const { cat } = this.parts;
    const rig = await this.viewController.loadCat();
    if (!cat.isValid) return;
    cat.data = rig;
    if (this.state === 'closed') this.playCat('FallSurprised');
    else this.playCat('HappyIdle', 'HappyIdle');
    fadeInNewContent(cat.node);
  }

  private playCat(animation: string, next = ''): void {
    const { cat } = this.parts;
    if (cat.data) void cat.playOnce(animation, next);
  }

  // ---- taking ----

  /**
   * If the player was already tapping here when the chest appeared, these taps can skip the
   * animation. But they don't claim the rewards before the player has had time to see them.
   */
  private handleTap({ startPoint }: TouchEvent): void {
    const tapsOn = strayTaps.wasJustTapped(startPoint);
    if (this.state !== 'ready') {
      this.isRushed = tapsOn;
      if (tapsOn) strayTaps.noteSurprise(this.node, true);
    } else if (this.isRushed && tapsOn && strayTaps.isTooNewToTap(this.node, true)) return;
    this.skipOrTakeRewards();
  }

  private skipOrTakeRewards(): void {
    if (this.state === 'taken') return;
    if (this.state !== 'ready') {
      this.skipOpening();
      return;
    }
    this.state = 'taken';
    this.playCat('disappear');
    this.viewController.flyRewardsAndClose(this.tiles);
  }

  private skipOpening(): void {
    if (this.state === 'closed') {
      const { chest } = this.parts;
      this.drop?.stop();
      this.play(tween(chest).to(0.08, { y: this.chestPose.y, opacity: 255, angle: 0 }));
      this.openChest();
    }
    for (const tile of this.tiles) tile.hurryToPlace();
    this.offerRewards();
  }

  // ---- layout ----

  private placeTitleAndChest(isCrowd: boolean): void {
    const { ribbon, note } = this.parts;
    const rise = isCrowd ? crowd.titleRise : 0;
    ribbon.y = this.home.ribbon + rise;
    note.node.y = this.home.note + rise;
    this.chestPose = isCrowd ? crowd.chest : this.home.chest;
    const { y, scale } = this.chestPose;
    this.parts.cat.node
      .setPosition(besideChest.x * scale, y + besideChest.y * scale)
      .setScale(besideChest.scale * scale);
  }

  private showClosedChest(role: string): void {
    const { back, body, lid, chests: atlas } = this.parts;
    back.frame = atlas.frame(`chest/${role}-back`);
    body.frame = atlas.frame(`chest/${role}-body`);
    lid.frame = atlas.frame(`chest/${role}-lid`);
    back.node.active = false;
    Object.assign(lid.node, { active: true, y: 0, opacity: 255 });
  }

  private clear(): void {
    this.state = 'closed';
    this.isRushed = false;
    this.stopMotions();
    for (const piece of this.parts.confetti.children) piece.active = false;
    this.parts.item_container.destroyAllChildren();
    this.tiles = [];
  }
}
