import { tip } from '../../../core/tips-manager';
import { FunctionsUtils } from '../../../player/functions-utils';
import { PlayerManager } from '../../../player/player-manager';
import type { GetType } from '../../../player/resource-type';
import { type Answer, ask, idOf, silence } from '../../../protocol/ask';
import { type MessageClass, pbMsg } from '../../../protocol/messages';
import { type PayingReply, paidRewards } from './paid-rewards';

export interface ClaimResult<Prize> {
  /** By this request or by an earlier one. Either way the prize is in the record. */
  readonly isPaid: boolean;
  /** Only when it has not been shown yet. */
  readonly reply: Prize | null;
  readonly code: number;
}

interface ClaimCallbacks<Prize> {
  /** Counts the match as paid; without a reply when an earlier try got through. */
  onPaid(reply: Prize | null): void;
  onRefused?(code: number): void;
  /** Shows what comes by itself after the claim has failed. Else its rewards are shown alone. */
  showLate?(reply: Prize): void;
}

/**
 * The matches of an event, of which the player is in one at a time. An answer counts only for the match
 * that it was asked for, and only until the prize is claimed. Later it reads as silence, which changes
 * nothing.
 */
export class Match<Prize extends PayingReply = PayingReply> {
  private claiming: Promise<ClaimResult<Prize>> | null = null;
  /** The reply to an earlier try that came during this one. */
  private lateReply: Prize | null = null;

  constructor(
    /** Differs from one match of one run to any other. */
    private readonly key: () => string,
    private readonly source?: GetType,
  ) {}

  get isClaiming(): boolean {
    return this.claiming !== null;
  }

  /** Returns what tells whether the player is still in the same match. */
  sameMatchCheck(): () => boolean {
    const key = this.key();
    return () => key === this.key();
  }

  /** `counts` tells whether the answer still matters when it comes. Never rejects. */
  async ask<Reply extends object = never>(
    message: object,
    replyClass?: MessageClass<Reply>,
    counts = () => true,
  ): Promise<Answer<Reply>> {
    const isSame = this.sameMatchCheck();
    // A server that was restored from a backup learns from the record which match the player is in.
    await PlayerManager.firstUpload();
    const answer = await ask(message, replyClass);
    return isSame() && !this.isClaiming && counts() ? answer : silence;
  }

  /**
   * Claims the match's prize. A second claim joins the first. The record's sync brings the prize also
   * after a lost reply or a kill; what comes late in this way is shown at once, or returned by the next
   * try.
   */
  claim(message: object, end: ClaimCallbacks<Prize>): Promise<ClaimResult<Prize>> {
    this.claiming ??= this.sendClaim(message, end).finally(() => {
      this.claiming = null;
    });
    return this.claiming;
  }

  private async sendClaim(
    message: object,
    end: ClaimCallbacks<Prize>,
  ): Promise<ClaimResult<Prize>> {
    const isSame = this.sameMatchCheck();
    this.lateReply = null;
    let code = 0;
    const noteCode = (why?: number) => {
      code = why ?? 0;
    };
    const reply = await FunctionsUtils.requestServerReward<Prize>(
      message,
      idOf(message),
      this.source,
      noteCode,
      (late) => {
        const isCurrent = isSame();
        if (isCurrent) end.onPaid(late);
        if (isCurrent && this.isClaiming) this.lateReply = late;
        else if (end.showLate) end.showLate(late);
        else FunctionsUtils.showFullScreenRewardViewWithPbData(paidRewards(late));
      },
    );
    if (this.lateReply) return { isPaid: true, reply: this.lateReply, code: 0 };
    const isPaidBefore = code === pbMsg.EnCode.CODE_GOT_REWARD;
    if (isPaidBefore) tip('reward_paid_before');
    const isPaid = reply !== null || isPaidBefore;
    if (isSame()) isPaid ? end.onPaid(reply) : end.onRefused?.(code);
    return { isPaid, reply, code };
  }
}
