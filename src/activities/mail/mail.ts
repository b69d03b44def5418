import { TickManager } from '../../core/tick-manager';
import { OrderType } from '../../player/resource-type';
import { pbMsg } from '../../protocol/messages';
import { localizedText, wasGiftGranted } from './gifts';

export enum MailState {
  SEALED = 1,
  READ = 2,
  /** Nothing is left to claim. */
  REWARD = 3,
  DELETED = 4,
}

/** A mail from the server, together with what the player did with it on this device. */
export class MailData {
  constructor(
    private readonly email: pbMsg.Email,
    /** What the player did with each mail on this device (read or deleted), by the mail's id. */
    private readonly marks: ReadonlyMap<string, MailState>,
  ) {}

  get id(): string {
    return this.email.id;
  }
  get title(): string {
    return localizedText(this.email.title);
  }
  get content(): string {
    return localizedText(this.email.content);
  }
  get rewards(): readonly pbMsg.RewardItem[] {
    return this.email.rewards;
  }

  get state(): MailState {
    const mark = this.marks.get(this.id) ?? MailState.SEALED;
    return mark !== MailState.DELETED && this.isReward() ? MailState.REWARD : mark;
  }

  get secondsLeft(): number {
    return this.email.invalidTime - TickManager.timestamp;
  }

  get hasUnclaimedGift(): boolean {
    return this.rewards.length > 0 && !this.isReward();
  }

  /**
   * Whether the mail is no longer listed, because it was deleted or has expired. A gift doesn't
   * expire if the server has approved it in time but the player never received it.
   */
  get isHidden(): boolean {
    const isOwed =
      this.hasUnclaimedGift && this.email.state === pbMsg.EnEmailState.E_STATE_REWARDED;
    return this.state === MailState.DELETED || (this.secondsLeft < 0 && !isOwed);
  }

  /** Whether the player hasn't opened the mail yet. */
  isSealed(): boolean {
    return this.state === MailState.SEALED;
  }

  /** Whether nothing is left to claim: the gift was granted, or a mail without a gift was read. */
  isReward(): boolean {
    return wasGiftGranted(OrderType.Mail, this.id);
  }
}
