import { AssetsManager } from '../../core/assets/assets-manager';
import { retryLoadWhileWanted } from '../../core/assets/load-while-wanted';
import { AudioPath } from '../../core/audio-path';
import { Entry } from '../../core/entry';
import { EventManager } from '../../core/event-manager';
import { EventName } from '../../core/event-name';
import type { ViewLayer } from '../../core/framework-enum';
import { waitUntilUntouched } from '../../core/until';
import { type Point, type Rig, registered, stage, strayTaps, timers } from '../../engine';
import { FunctionsUtils } from '../../player/functions-utils';
import { pbMsg } from '../../protocol/messages';
import { QueuedViewController } from '../queued-view-controller';
import { VIEW_TIMEOUT } from '../slow-load';
import { statusPorts } from '../status/ports';
import { StatusBarViewController } from '../status/status-bar-view-controller';
import { type Reward, RewardType } from './reward-define';
import { RewardManager } from './reward-manager';
import type { RewardTile } from './reward-tile';
import type { RewardShow, RewardView } from './reward-view';

/** Seconds after the game's start at which the cat loads, a little later than the window itself. */
const CAT_DELAY = 28;

/**
 * Shows rewards that the player already owns. The windows open one after the other, and none opens
 * if there is nothing to show. `close` is called once in any case.
 */
@registered('RewardViewController')
export class RewardViewController extends QueuedViewController<RewardView> {
  override readonly lateTip = 'reward_kept';
  override readonly sounds = [
    AudioPath.CHEST_APPEAR,
    AudioPath.CHEST_CAT_SCARED,
    AudioPath.CHEST_OPEN,
  ];

  private cat: Promise<Rig | null> | null = null;

  protected override onGameStart(): void {
    this.preloadAfterStart();
    timers.delay(CAT_DELAY, () => void this.loadCat());
  }

  /** Loads the cat that watches the chest, or returns the loaded one. */
  loadCat(): Promise<Rig | null> {
    this.cat ??= retryLoadWhileWanted(
      'The cat beside the chest',
      () => AssetsManager.instance.loadSpineAsync('remote/reward/spine/BoxCat'),
      () => Entry.getController(RewardViewController) === this,
    );
    return this.cat;
  }

  showRewardView(
    type: RewardType,
    rewards: readonly Reward[],
    close?: () => void,
    more: Pick<RewardShow, 'note' | 'onAllInPlace'> = {},
  ): void {
    this.queueRewards(type, rewards, close, more);
  }

  /**
   * Shows rewards of the type `COMMON` in a window on the given layer, instead of the layer that
   * windows usually have.
   */
  showCommonRewardViewWithReorder(
    rewards: readonly Reward[],
    layer: ViewLayer,
    close?: () => void,
  ): void {
    this.queueRewards(RewardType.COMMON, rewards, close, { layer });
  }

  /**
   * Lets every reward fly to the place where the player will find it, such as a counter or the
   * board, and closes the window.
   */
  flyRewardsAndClose(tiles: readonly RewardTile[]): void {
    this.view?.param.release();
    for (const { node, reward } of tiles) flyReward(reward, node.worldPosition);
    this.hideView();
  }

  override viewWillAppear(): void {
    const layer = this.view?.param.layer;
    if (layer !== undefined) this.viewManager.reorderViewLayer(this, layer);
  }

  override viewDidDisappear(): void {
    if (this.view?.param.layer !== undefined) this.viewManager.resetViewLayer(this);
    super.viewDidDisappear();
  }

  private queueRewards(
    type: RewardType,
    rewards: readonly Reward[],
    close: () => void = () => {},
    more: Omit<RewardShow, 'type' | 'rewards' | 'release'>,
  ): void {
    const shown = rewards.filter((reward) => !RewardManager.isHidden(reward));
    if (shown.length === 0) {
      close();
      return;
    }
    const release = holdBackFromCounters(shown);
    // If the window with the chest loads too slowly, a tip tells the player that the rewards are
    // kept. From then on, the counters include the rewards, because the player may need them before
    // the chest can open.
    timers.delay(VIEW_TIMEOUT, () => {
      if (!this.loadedView) release();
    });
    const show = () =>
      this.enqueue({ type, rewards: shown, release, ...more }, () => {
        release();
        close();
      });
    // While the player drags something, the chest waits for the end of the touch, because it
    // mustn't cover what is being dragged.
    if (!stage.touches.isTappingOrDragging || strayTaps.isHandlingTouch) show();
    else void waitUntilUntouched().then(show);
  }
}

/**
 * Leaves these rewards out of the numbers on the counters until the player sees the rewards arrive
 * there, or until the returned function is called.
 */
export function holdBackFromCounters(rewards: readonly Reward[]): () => void {
  const counters = Entry.require(StatusBarViewController);
  const holds = rewards.map(({ type, itemId, amount }) => {
    if (type === pbMsg.EnRewardType.REWARD_TYPE_MERGE_ITEM) {
      return statusPorts.excludeFromCount(itemId, amount);
    }
    const resource = FunctionsUtils.rewardTypeToResType(type);
    return resource === undefined ? null : counters.holdBackFromCounter(resource, amount);
  });
  return () => {
    for (const release of holds) release?.();
  };
}

function flyReward(reward: Reward, from: Point): void {
  const isPiece = reward.type === pbMsg.EnRewardType.REWARD_TYPE_OMNIPOTENT_PUZZLE;
  if (!isPiece || !reward.itemId) FunctionsUtils.playGetRewardAnimation(reward, from);
  else {
    const gain = { idx: Number.parseInt(reward.itemId, 10), startWorldPosition: from };
    EventManager.dispatch(EventName.JIGSAW_GAIN, gain);
  }
}
