import { GrowFundModel, LifelongFundModel } from '../config/models';
import { countAct } from '../core/acts';
import { EventManager } from '../core/event-manager';
import { EventName } from '../core/event-name';
import { Logger } from '../core/logger';
import { tip } from '../core/tips-manager';
import { type Node, type Point, type Tween, tween } from '../engine';
import { pbMsg } from '../protocol/messages';
import { NetworkConverter } from '../protocol/network-converter';
import { PlayerManager } from './player-manager';
import { reportLostReward, rewardOwners, rewardViews } from './ports';
import type { ResourceOptions } from './resource-change';
import { GetType, ResourceType } from './resource-type';
import { findResourceReward } from './reward-kinds';
import { mergeRewards } from './reward-tables';
import { applyChangeWithGift, UpdateUnclaimedDisplayItem } from './server-changes';
import { withWaitingScreen } from './while-waiting';

const { EnRewardType } = pbMsg;

type Reward = pbMsg.RewardItem;
type Rewards = readonly Reward[] | null | undefined;
type Taker = (reward: Reward, options: ResourceOptions) => void;

/** Rewards that are no resource. */
const takers: Readonly<Partial<Record<number, Taker>>> = {
  [EnRewardType.REWARD_TYPE_MERGE_ITEM]({ itemId, amount }, options) {
    const { unclaimedData } = PlayerManager.instance.userData;
    for (let i = 0; i < amount; i++) unclaimedData.addItem(itemId, options.getType ?? GetType.None);
    if (!options.isNotSaveData) EventManager.dispatch(UpdateUnclaimedDisplayItem);
  },
  [EnRewardType.REWARD_TYPE_AVATAR_BOX]: addDecorate,
  [EnRewardType.REWARD_TYPE_BUSINESS_CARD]: addDecorate,
  [EnRewardType.REWARD_TYPE_NATIONAL_PASS]: (reward) => rewardOwners.takePassCard(reward),
  [EnRewardType.REWARD_TYPE_GROWTH_FUND]() {
    const { growthFund } = PlayerManager.instance.userData.shopData;
    openFund(growthFund, GrowFundModel.getModelByIndex(0), EventName.UP_GROWTH_FUND);
  },
  [EnRewardType.REWARD_TYPE_LIFELONG__FUND]() {
    const { lifelongLevelFund } = PlayerManager.instance.userData.shopData;
    openFund(lifelongLevelFund, LifelongFundModel.getModelByIndex(0), EventName.UP_LIFELONG_FUND);
  },
  [EnRewardType.REWARD_TYPE_CARD]({ itemId, amount }) {
    for (let i = 0; i < Math.max(1, amount); i++) rewardOwners.addCard(itemId);
  },
  // The server keeps store cards, and tells of them by itself.
  [EnRewardType.REWARD_TYPE_HOTSALE_CARD]() {},
};

/** The resources that have a counter to fly to. */
const flying: ReadonlySet<ResourceType> = new Set([
  ResourceType.Coin,
  ResourceType.Star,
  ResourceType.Power,
  ResourceType.Diamond,
]);

/** How rewards reach the player, wherever they come from. */
export class FunctionsUtils {
  static takePbReward(reward: Reward, how: ResourceOptions | GetType = {}): void {
    const options = typeof how === 'object' ? how : { getType: how };
    countAct();
    const resource = findResourceReward(reward.type)?.resource;
    if (resource === undefined) {
      const take = takers[reward.type];
      if (take) take(reward, options);
      else reportLostReward(`${reward.amount} of ${EnRewardType[reward.type] ?? reward.type}`);
      return;
    }
    // The jigsaw shows its pieces itself.
    const isPuzzle = resource === ResourceType.OmnipotentPuzzle;
    const shown = isPuzzle ? { ...options, isNotShowAnimation: true } : options;
    const { resData, activityData } = PlayerManager.instance.userData;
    const point = isPuzzle && Number(reward.itemId);
    // One with a number fits only there.
    if (point)
      activityData.setJigsawPieces(point, activityData.getJigsawPieces(point) + reward.amount);
    else resData.addResource(resource, reward.amount, shown);
    if (isPuzzle) EventManager.dispatch(EventName.UPDATE_JIGSAW, { delayUpdate: true });
  }

  /** Without a flight and without a save: the caller shows the rewards and saves. */
  static takePbRewards(rewards: Rewards, getType: GetType): void {
    const options = { getType, price: -1, isNotShowAnimation: true, isNotSaveData: true };
    for (const reward of rewards ?? []) FunctionsUtils.takePbReward(reward, options);
    EventManager.dispatch(UpdateUnclaimedDisplayItem);
  }

  static takeAndSyncPbRewards(rewards: Rewards, getType: GetType): void {
    FunctionsUtils.takePbRewards(rewards, getType);
    PlayerManager.sync();
  }

  /** Gives, saves and shows them. */
  static takeAndShowReward(rewards: Rewards, getType: GetType, onClose?: () => void): void {
    FunctionsUtils.takeAndSyncPbRewards(rewards, getType);
    FunctionsUtils.showFullScreenRewardViewWithPbData(rewards, onClose);
  }

  /**
   * `onClose` is also called when there is nothing to show: flows go on in it. `note` is the key of
   * what the rewards are for, where the player didn't ask for them.
   */
  static showFullScreenRewardViewWithPbData(
    rewards: Rewards,
    onClose?: () => void,
    note?: string,
  ): void {
    const shown = mergeRewards(rewards ?? []);
    if (shown.length > 0) rewardViews.open(shown, () => onClose?.(), note);
    else onClose?.();
  }

  /** The resource whose icons a reward has. */
  static rewardTypeToResType(type: pbMsg.EnRewardType): ResourceType | undefined {
    const found = findResourceReward(type);
    return found?.looksDifferent ? undefined : found?.resource;
  }

  // ---- what the player sees ----

  static playGetRewardAnimation(reward: Reward | null | undefined, from: Point): void {
    if (!reward) return;
    const resource = FunctionsUtils.rewardTypeToResType(reward.type);
    if (reward.type === EnRewardType.REWARD_TYPE_MERGE_ITEM) {
      rewardViews.flyItem(reward, from);
      // Only its way out is seen.
      if (rewardViews.isWaitingInLane(reward.itemId)) tip('reward_in_lane');
    } else if (resource !== undefined && flying.has(resource)) {
      rewardViews.flyResource(resource, from);
    }
  }

  /** A check mark that pops up; the caller starts it. */
  static doCheckScaleAnim(node: Node): Tween<Node> {
    node.scale = 0.5;
    return tween(node).to(0.198, { scale: 1.07 }).to(0.165, { scale: 1 });
  }

  // ---- rewards from the server ----

  /**
   * Asks the server for something that changes the record on both sides. The message needs a field
   * `saveData` and its reply a field `change`. Null when it failed; `onFailure` then gets the code
   * with which the server refused, or none when it could not be reached. Should it have taken effect
   * all the same, the player gets what it gave as soon as the server can be heard again, and `onLate`
   * the reply; or whoever asks for the same again just then, who would else be refused.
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
        applyChangeWithGift(PlayerManager.instance.userData, change, sent, source);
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
    // A refusal is logged with the save that it took along, and silence is the network's doing.
    if (response?.isSuccess) Logger.error(`The reply to ${pbMsg.EnMid[id]} lacks its reward.`);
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
  // With the fund comes the reward of its first row.
  if (first && !fund.gainRewards.includes(first.id)) fund.gainRewards.push(first.id);
  EventManager.dispatch(event);
}
