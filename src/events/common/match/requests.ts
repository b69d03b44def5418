import { PropType } from '../../../core/game-enum';
import { FunctionsUtils } from '../../../player/functions-utils';
import { PlayerManager } from '../../../player/player-manager';
import type { GetType } from '../../../player/resource-type';
import { mergeRewards, rewardOfResource } from '../../../player/reward-tables';
import { type MessageClass, pbMsg } from '../../../protocol/messages';
import { NetworkConverter } from '../../../protocol/network-converter';
import { NetworkManager } from '../../../protocol/network-manager';

export interface Asked<Reply> {
  readonly isSuccess: boolean;
  /** Null after a failure, and for a reply without a body. */
  readonly reply: Reply | null;
  /** With which the server refused; 0 also when it could not be reached. */
  readonly code: number;
}

const idOf = (message: object): pbMsg.EnMid =>
  NetworkConverter.idOf(message.constructor) ?? pbMsg.EnMid.MID_UNKNOWN;

/** Sends a request that takes no save along. Never rejects. */
export async function ask<Reply extends object = never>(
  message: object,
  replyClass?: MessageClass<Reply>,
): Promise<Asked<Reply>> {
  // A server that was restored from a backup learns from the record which match the player is in.
  await PlayerManager.firstUpload();
  if (!NetworkManager.hasSession) return { isSuccess: false, reply: null, code: 0 };
  const request = NetworkManager.session.POST(idOf(message), message);
  await request.sendAsync().catch(() => {});
  const { isSuccess, response, refusalCode: code } = request;
  const part = isSuccess && replyClass ? response?.takeResponsePart(replyClass) : null;
  return { isSuccess, reply: part?.isSuccess ? part.content : null, code };
}

export interface Claimed<Reply> {
  /** By this request or by an earlier one. Either way the prize is in the record. */
  readonly isPaid: boolean;
  /** Only when this request paid it: there is something to show. */
  readonly reply: Reply | null;
  readonly code: number;
}

/** What the reply to a claim has paid. The game's own idea of the place may be out of date. */
export function rewardsIn(
  reply: { change: pbMsg.UserDataChange | null } | null,
): pbMsg.RewardItem[] {
  const rewards = reply?.change?.changes.map(({ itemType, itemId, changeAmount: amount }) =>
    pbMsg.RewardItem.create(
      itemType === PropType.RESOURCE
        ? { type: rewardOfResource(Number(itemId)), amount }
        : { type: pbMsg.EnRewardType.REWARD_TYPE_MERGE_ITEM, itemId, amount },
    ),
  );
  return mergeRewards(rewards ?? []);
}

/** The claim of a match's prize. The record's sync brings the prize also after a lost reply or a kill. */
export class MatchClaim<Reply extends object = object> {
  private running: Promise<Claimed<Reply>> | null = null;

  constructor(private readonly source?: GetType) {}

  get isRunning(): boolean {
    return this.running !== null;
  }

  /** `onPaid` counts the match as paid. It is called once, also when two callers wait for one request. */
  send(message: object, onPaid: (reply: Reply | null) => void): Promise<Claimed<Reply>> {
    this.running ??= this.request(message, onPaid).finally(() => {
      this.running = null;
    });
    return this.running;
  }

  private async request(
    message: object,
    onPaid: (reply: Reply | null) => void,
  ): Promise<Claimed<Reply>> {
    let code = 0;
    const id = idOf(message);
    const reply = await FunctionsUtils.requestServerReward<Reply>(
      message,
      id,
      this.source,
      (why) => {
        code = why ?? 0;
      },
    );
    const isPaid = reply !== null || code === pbMsg.EnCode.CODE_GOT_REWARD;
    if (isPaid) onPaid(reply);
    return { isPaid, reply, code };
  }
}
