import { FriendInviteModel } from '../../config/models';
import { BaseController } from '../../core/base-controller';
import { Entry } from '../../core/entry';
import { hook } from '../../core/port';
import { tip } from '../../core/tips-manager';
import { registered } from '../../engine';
import { FunctionsUtils } from '../../player/functions-utils';
import { GetType } from '../../player/resource-type';
import { rewardsOfProps } from '../../player/reward-tables';
import { askServer } from '../../protocol/ask';
import { pbMsg } from '../../protocol/messages';
import { failureTextKey } from '../mail/gifts';
import { InviteStatus } from './invite-status';

const { EnMid } = pbMsg;

export interface InviteStep {
  readonly id: string;
  /** How many invited friends this step requires. */
  readonly count: number;
  readonly rewards: readonly pbMsg.RewardItem[];
  readonly status: InviteStatus;
}

/** The friends whom the player has invited, as the server counts them, and the rewards for them. */
@registered('Invitations')
export class Invitations extends BaseController {
  readonly changed = hook('invitations.changed');
  private state = pbMsg.NsFriendInviteData.create();

  static get instance(): Invitations {
    return Entry.require(Invitations);
  }

  get inviteCount(): number {
    return this.state.inviteCount;
  }

  get steps(): InviteStep[] {
    return this.state.list.flatMap(({ id, rewardStatus: status }) => {
      const row = FriendInviteModel.getModelById(id);
      return row ? { id, count: row.count, rewards: rewardsOfProps(row.inviteReward), status } : [];
    });
  }

  hasStepWithStatus(status: InviteStatus): boolean {
    return this.state.list.some(({ rewardStatus }) => rewardStatus === status);
  }

  updateState(state: pbMsg.NsFriendInviteData): void {
    this.state = state;
    this.changed.emit();
  }

  /** Asks the server for the current state. Returns whether it replied. */
  async tryRefresh(): Promise<boolean> {
    const { state } = this;
    const { reply } = await askServer(EnMid.MID_NC_FRIEND_INVITE_DATA, pbMsg.NsFriendInviteData);
    // If the player has claimed a reward since the request, the reply is out of date and ignored.
    if (reply && state === this.state) this.updateState(reply);
    return reply !== null;
  }

  async claimStep({ id, rewards, status }: InviteStep): Promise<void> {
    if (status !== InviteStatus.Reached) return;
    const present = ({ list }: pbMsg.NsGetFriendInviteReward) => {
      this.updateState(pbMsg.NsFriendInviteData.create({ ...this.state, list }));
      FunctionsUtils.showFullScreenRewardViewWithPbData(rewards);
    };
    const reply = await FunctionsUtils.requestServerReward<pbMsg.NsGetFriendInviteReward>(
      pbMsg.NcGetFriendInviteReward.create({ id: [id] }),
      EnMid.MID_NC_GET_FRIEND_INVITE_REWARD,
      GetType.Invite,
      (code) => tip(failureTextKey(code)),
      present,
    );
    if (reply) present(reply);
    // The server may have paid the reward although the request failed.
    else await this.tryRefresh();
  }
}
