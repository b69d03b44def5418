import { TickManager } from '../../core/tick-manager';
import { pbMsg } from '../../protocol/messages';

/*
 * Payloads: what live events put on items, such as butterflies, and pay for when the item leaves
 * the board. They are saved with the item, so the board defines their fields and when they forbid
 * selling or storing the item. The events decide when a payload appears and what it pays.
 */

export enum ButterFlyType {
  None = 0,
  Normal = 1,
  /** Appears during a frenzy of butterflies. */
  Binge = 2,
  /** Turns into a normal butterfly after a while. */
  Color = 3,
}

export enum BalloonType {
  NONE = 0,
  NORMAL = 1,
  BINGE = 2,
  /** Turns into a normal balloon after a while. */
  LIMIT = 3,
}

/**
 * A butterfly or a balloon on an item. It has no timer, because its countdown follows from
 * `appearTime`.
 */
export abstract class BaseActivityPayload<Type extends number> {
  constructor(
    public type: Type,
    /** Time at which the butterfly or balloon appeared, in seconds of the game's clock. */
    public appearTime = TickManager.timestamp,
  ) {}

  /** False if the item has no butterfly or balloon. */
  get isValid(): boolean {
    return this.type !== 0;
  }
  /** Seconds since the butterfly or balloon appeared. */
  get duration(): number {
    return TickManager.timestamp - this.appearTime;
  }

  abstract loseSpecialType(): void;
}

export class ButterFlyPayload extends BaseActivityPayload<ButterFlyType> {
  /** Whether the butterfly turns into a normal one after a while. */
  get isColor(): boolean {
    return this.type === ButterFlyType.Color;
  }

  loseSpecialType(): void {
    this.type = ButterFlyType.Normal;
  }
}

export class BalloonPayload extends BaseActivityPayload<BalloonType> {
  /** Whether the balloon turns into a normal one after a while. */
  get isLimit(): boolean {
    return this.type === BalloonType.LIMIT;
  }

  loseSpecialType(): void {
    this.type = BalloonType.NORMAL;
  }
}

export class FireflyPayload {
  constructor(public eventEndTime: number) {}

  /** Whether there is a firefly at all, even if its event is over. */
  get isValid(): boolean {
    return this.eventEndTime > 0;
  }
  /** Whether the firefly's event is still running. */
  get inEvent(): boolean {
    return this.eventEndTime > TickManager.timestamp;
  }
}

/**
 * The payloads of one item (what live events have put on it). They stay with the item on the board
 * and in the warehouse.
 */
export class ItemPayload {
  butterFly: ButterFlyPayload | null = null;
  balloon: BalloonPayload | null = null;
  firefly: FireflyPayload | null = null;
  get hasBalloon(): boolean {
    return this.balloon?.isValid ?? false;
  }
  get hasFirefly(): boolean {
    return this.firefly?.isValid ?? false;
  }

  get isCounting(): boolean {
    return Boolean(this.butterFly?.isColor || this.balloon?.isLimit);
  }
  /**
   * Whether the item can't be sold, because something that a live event has put on it can still win
   * a prize.
   */
  get blocksSale(): boolean {
    return this.isCounting || Boolean(this.firefly?.inEvent);
  }
  /**
   * Text key of the tip that says why something on the item, such as a balloon, keeps it out of the
   * warehouse. Null if nothing does.
   */
  get storageRefusalTextKey(): string | null {
    if (this.balloon?.isLimit) return 'ball_no_storage';
    return this.firefly?.inEvent ? 'tips_firefly04' : null;
  }
  clearFirefly(): void {
    this.firefly = null;
  }

  serialization(): pbMsg.BoardItemPayload | null {
    const { butterFly, balloon, firefly } = this;
    if (!butterFly && !balloon && !firefly) return null;
    return pbMsg.BoardItemPayload.fromObject({
      butterFly: payloadRecord(butterFly),
      balloon: payloadRecord(balloon),
      firefly: firefly && { eventEndTime: firefly.eventEndTime },
    });
  }

  deserialization({ butterFly, balloon, firefly }: pbMsg.BoardItemPayload): void {
    this.butterFly = butterFly?.type
      ? new ButterFlyPayload(butterFly.type, butterFly.appearTime)
      : null;
    this.balloon = balloon?.type ? new BalloonPayload(balloon.type, balloon.appearTime) : null;
    this.firefly = firefly?.eventEndTime ? new FireflyPayload(firefly.eventEndTime) : null;
  }
}

const payloadRecord = (payload: BaseActivityPayload<number> | null) =>
  payload && { type: payload.type, appearTime: payload.appearTime };
