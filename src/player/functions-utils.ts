import { GrowFundModel, LifelongFundModel } from '../config/models';
import { countAsPlay } from '../core/acts';
import { EventManager } from '../core/event-manager';
import { EventName } from '../core/event-name';
import { Logger } from '../core/logger';
import { tip } from '../core/tips-manager';
import { type Node, type Point, type Tween, tween } from '../engine';
import { pbMsg } from '../protocol/messages';
import { NetworkConverter } from '../protocol/network-converter';
import { PlayerManager } from './player-manager';
import { reportLostReward, rewardReceivers, rewardViews } from './ports';
import type { ResourceOptions } from './resource-change';
import { GetType, ResourceType } from './resource-type';
import { findResourceReward } from './reward-kinds';
import { mergeRewardsForDisplay } from './reward-tables';
import { applyChanges, markGiftReceived, UpdateUnclaimedDisplayItem } from './server-changes';
import { withWaitingScreen } from './with-waiting-screen';

const { EnRewardType } = pbMsg;

type Reward = pbMsg.RewardItem;
type Rewards = readonly Reward[] | null | undefined;
type ResourceWithSameIcon = ResourceType;
type Taker = (reward: Reward, options: ResourceOptions) => void;

/**
 * Functions that give rewards to the player, by type of reward. Resources are handled separately.
 */
const rewardTakers: Readonly<Partial<Record<number, Taker>>> = {
  [EnRewardType.REWARD_TYPE_MERGE_ITEM]({ itemId, amount }, options) {
    const { unclaimedData } = PlayerManager.instance.userData;
    for (let i = 0; i < amount; i++) unclaimedData.addItem(itemId, options.getType ?? GetType.None);
    if (!options.isNotSaveData) EventManager.dispatch(UpdateUnclaimedDisplayItem);
  },
  [EnRewardType.REWARD_TYPE_AVATAR_BOX]: addDecorate,
  [EnRewardType.REWARD_TYPE_BUSINESS_CARD]: addDecorate,
  [EnRewardType.REWARD_TYPE_NATIONAL_PASS]: (reward) => rewardReceivers.takePassCard(reward),
  [EnRewardType.REWARD_TYPE_GROWTH_FUND]() {
    const { growthFund } = PlayerManager.instance.userData.shopData;
    openFund(growthFund, GrowFundModel.getModelByIndex(0), EventName.UP_GROWTH_FUND);
  },
  [EnRewardType.REWARD_TYPE_LIFELONG__FUND]() {
    const { lifelongLevelFund } = PlayerManager.instance.userData.shopData;
    openFund(lifelongLevelFund, LifelongFundModel.getModelByIndex(0), EventName.UP_LIFELONG_FUND);
  },
  [EnRewardType.REWARD_TYPE_CARD]({ itemId, amount }) {
    for (let i = 0; i < Math.max(1, amount); i++) rewardReceivers.addCard(itemId);
  },
  // Nothing to do here: the server keeps these cards, and reports them in separate messages.
  [EnRewardType.REWARD_TYPE_HOTSALE_CARD]() {},
};

/** Resources that have a counter on the screen to which their icons can fly. */
const flyingResources: ReadonlySet<ResourceType> = new Set([
  ResourceType.Coin,
  ResourceType.Star,
  ResourceType.Power,
  ResourceType.Diamond,
]);

/** Gives rewards to the player, wherever they come from, and shows them. */
export class FunctionsUtils {
  static takePbReward(reward: Reward, how: ResourceOptions | GetType = {}): void {
    const options = typeof how === 'object' ? how : { getType: how };
    countAsPlay();
    const resource = findResourceReward(reward.type)?.resource;
    if (resource === undefined) {
      const take = rewardTakers[reward.type];
      if (take) take(reward, options);
      else reportLostReward(`${reward.amount} of ${EnRewardType[reward.type] ?? reward.type}`);
      return;
    }
    // The jigsaw animates its own pieces, so the usual animation is switched off.
    const isPuzzle = resource === ResourceType.OmnipotentPuzzle;
    const shown = isPuzzle ? { ...options, isNotShowAnimation: true } : options;
    const { resData, activityData } = PlayerManager.instance.userData;
    const point = isPuzzle && Number(reward.itemId);
    // A piece with a number fits only one place in the jigsaw, so such pieces are counted
    // separately.
    if (point)
      activityData.setUnplacedJigsawPieces(
        point,
        activityData.countUnplacedJigsawPieces(point) + reward.amount,
      );
    else resData.addResource(resource, reward.amount, shown);
    if (isPuzzle) EventManager.dispatch(EventName.UPDATE_JIGSAW, { delayUpdate: true });
  }

  /** Only adds the rewards to the record. The caller shows them and saves. */
  static takePbRewards(rewards: Rewards, source: GetType): void {
    const options = { getType: source, price: -1, isNotShowAnimation: true, isNotSaveData: true };
    for (const reward of rewards ?? []) FunctionsUtils.takePbReward(reward, options);
    EventManager.dispatch(UpdateUnclaimedDisplayItem);
  }

  static takeAndSyncPbRewards(rewards: Rewards, source: GetType): void {
    FunctionsUtils.takePbRewards(rewards, source);
    PlayerManager.sync();
  }

  /** The caller has to save the record. */
  static takeAndShowReward(rewards: Rewards, source: GetType, onClose?: () => void): void {
    FunctionsUtils.takePbRewards(rewards, source);
    FunctionsUtils.showFullScreenRewardViewWithPbData(rewards, onClose);
  }

  /**
   * Shows the rewards, and calls `onClose` when the player has seen them. Calls it even if there is
   * nothing to show, because callers continue their work in it. `note` is the key of a text that
   * explains rewards that the player didn't ask for.
   */
  static showFullScreenRewardViewWithPbData(
    rewards: Rewards,
    onClose?: () => void,
    note?: string,
  ): void {
    const shown = mergeRewardsForDisplay(rewards ?? []);
    if (shown.length > 0) rewardViews.open(shown, () => onClose?.(), note);
    else onClose?.();
  }

  /**
   * Returns the resource that a reward gives. Undefined if the reward isn't a resource, or has an
   * icon of its own.
   */
  static rewardTypeToResType(type: pbMsg.EnRewardType): ResourceWithSameIcon | undefined {
    const found = findResourceReward(type);
    return found?.looksDifferent ? undefined : found?.resource;
  }

  // ---- what the player sees ----

  /** Lets an item or a resource fly to its place on the screen. Other rewards show nothing. */
  static playGetRewardAnimation(reward: Reward | null | undefined, from: Point): void {
    if (!reward) return;
    const resource = FunctionsUtils.rewardTypeToResType(reward.type);
    if (reward.type === EnRewardType.REWARD_TYPE_MERGE_ITEM) {
      rewardViews.flyItem(reward, from);
      // The player only sees the item fly away, so a tip says where it waits.
      if (rewardViews.isWaitingInLane(reward.itemId)) tip('reward_in_lane');
    } else if (resource !== undefined && flyingResources.has(resource)) {
      rewardViews.flyResource(resource, from);
    }
  }

  /** Returns an animation in which a check mark pops up. The caller must start it. */
  static doCheckScaleAnim(node: Node): Tween<Node> {
    node.scale = 0.5;
    return tween(node).to(0.198, { scale: 1.07 }).to(0.165, { scale: 1 });
  }

  // ---- rewards from the server ----

  /**
   * Asks the server for something that changes the record on the server and in the game, such as a
   * prize. The message must have a field `saveData`, and its reply a field `change`.
   *
   * Returns null after a failure. `onFailure` then gets the code with which the server refused, or
   * no code if the server couldn't be reached.
   *
   * A request without a reply may have taken effect nevertheless. The player then gets the reward
   * as soon as the server can be reached again, and `onLate` gets the reply. If the player is just
   * asking for the same thing again, that request returns the reply instead, because the server
   * would refuse to give the reward twice.
   */
  static async requestServerReward<Reply extends object = object>(
    message: object,
    id: pbMsg.EnMid,
    source = GetType.None,
    onFailure?: (code?: number) => void,
    onLate?: (reply: Reply) => void,
  ): Promise<Reply | null> {
    const { pendingClaims: claims } = PlayerManager.instance;
    const wish = `${id} ${JSON.stringify(message)}`;
    const earlier: Reply[] = [];
    const takeEarlier = (reply: object) => void earlier.push(reply as Reply);
    let isLate = false;
    const replyId = NetworkConverter.replyIdOf(id) ?? pbMsg.EnMid.MID_UNKNOWN;
    const request = PlayerManager.request({
      id,
      body: message,
      attach: (saveData) => Object.assign(message, { saveData }),
      applyReply(reply, sent) {
        const part = reply.takeResponsePart(replyId);
        const { change } = (part?.content ?? {}) as { change?: pbMsg.UserDataChange | null };
        if (!part?.isSuccess || !change) return null;
        const { userData } = PlayerManager.instance;
        applyChanges(userData, change.changes, sent, source);
        if (change.occasion) markGiftReceived(userData, change.occasion);
        const retry = claims.get(wish);
        if (isLate && retry) retry(part.content);
        else if (isLate) onLate?.(part.content as Reply);
        return change;
      },
    });
    claims.set(wish, takeEarlier);
    const response = await withWaitingScreen(request);
    if (claims.get(wish) === takeEarlier) claims.delete(wish);
    isLate = response === null;
    const part = response?.takeResponsePart(replyId);
    const reply = part?.isSuccess ? (part.content as Reply) : earlier.shift();
    for (const other of earlier) onLate?.(other);
    if (reply) return reply;
    const code = part?.code ?? response?.errorCode;
    // Logs only a success without a reward. Refusals are logged where the save is sent, and a
    // missing reply is the network's fault.
    if (response?.isSuccess)
      Logger.error(`The reply to ${pbMsg.EnMid[id]} reports success, but contains no reward.`);
    onFailure?.(code);
    return null;
  }
}

function addDecorate(reward: Reward): void {
  PlayerManager.instance.userResData.addDecorate(reward);
}

function openFund(
  fund: pbMsg.GrowthFund,
  first: { readonly id: string } | undefined,
  event: typeof EventName.UP_GROWTH_FUND | typeof EventName.UP_LIFELONG_FUND,
): void {
  fund.isPaied = true;
  // The purchase already contains the reward of the fund's first row, so that row counts as
  // claimed.
  if (first && !fund.gainRewards.includes(first.id)) fund.gainRewards.push(first.id);
  EventManager.dispatch(event);
}
