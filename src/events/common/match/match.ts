import { tip } from '../../../core/tips-manager';
import { FunctionsUtils } from '../../../player/functions-utils';
import { PlayerManager } from '../../../player/player-manager';
import type { GetType } from '../../../player/resource-type';
import { type Answer, askServer, messageIdOf, noAnswer } from '../../../protocol/ask';
import { type MessageClass, pbMsg } from '../../../protocol/messages';
import { type PayingReply, paidRewards } from './paid-rewards';

export interface ClaimResult<Prize> {
  /**
   * Whether the prize was paid, by this request or an earlier one. Either way it is in the player's
   * record.
   */
  readonly isPaid: boolean;
  /**
   * The server's reply, which contains the prize that still has to be shown. Null if the claim
   * failed, or if the prize was already paid for an earlier request.
   */
  readonly reply: Prize | null;
  readonly code: number;
}

interface ClaimCallbacks<Prize> {
  /**
   * Called when the server has paid the prize to the player, so that the event can end the match in
   * its record. `reply` is null if the server had already paid the prize for an earlier request.
   */
  onPaid(reply: Prize | null): void;
  onRefused?(code: number): void;
  /**
   * Shows a prize that arrives after its claim seemed to have failed. Without this callback, the
   * usual reward window shows it.
   */
  showLate?(reply: Prize): void;
}

/**
 * The matches of an event. The player is in one match at a time. A reply of the server counts only
 * for the match for which it was requested, and only until the prize is claimed. Later replies are
 * ignored, as if the server had been silent.
 */
export class Match<Prize extends PayingReply = PayingReply> {
  private claiming: Promise<ClaimResult<Prize>> | null = null;
  /** The reply to an earlier claim that arrived during the current one. */
  private lateReply: Prize | null = null;

  constructor(
    /**
     * Returns a text that identifies the player's current match among all matches of all runs of
     * the event.
     */
    private readonly key: () => string,
    private readonly source?: GetType,
  ) {}

  get isClaiming(): boolean {
    return this.claiming !== null;
  }

  createSameMatchCheck(): () => boolean {
    const key = this.key();
    return () => key === this.key();
  }

  /**
   * Sends a request to the server. `counts` returns whether the answer still matters when it
   * arrives. Never rejects.
   */
  async ask<Reply extends object = never>(
    message: object,
    replyClass?: MessageClass<Reply>,
    counts = () => true,
  ): Promise<Answer<Reply>> {
    const isSame = this.createSameMatchCheck();
    // A server that was restored from a backup learns from the player's record which match the
    // player is in, so the record must be uploaded first.
    await PlayerManager.ensureUploadThisSession();
    const answer = await askServer(message, replyClass);
    return isSame() && !this.isClaiming && counts() ? answer : noAnswer;
  }

  /**
   * Claims the prize of the match. A second call joins the first. If the reply is lost or the game
   * is closed, the next sync of the record brings the prize. Such a late prize is shown at once, or
   * returned by the claim that is running by then.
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
    const isSame = this.createSameMatchCheck();
    this.lateReply = null;
    let code = 0;
    const noteCode = (why?: number) => {
      code = why ?? 0;
    };
    const reply = await FunctionsUtils.requestServerReward<Prize>(
      message,
      messageIdOf(message),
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
