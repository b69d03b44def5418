import { pbMsg } from '../../protocol/messages';

export enum ButterFlyType {
  None = 0,
  Normal = 1,
  /** Of a frenzy. */
  Binge = 2,
  /** Stays for a while, then turns normal. */
  Color = 3,
}

export enum BalloonType {
  NONE = 0,
  NORMAL = 1,
  BINGE = 2,
  /** Stays for a while, then turns normal. */
  LIMIT = 3,
}

/** A butterfly or a balloon that sits on an item. */
export interface Guest<Type extends number> {
  type: Type;
  /** In seconds of the game's clock. */
  appearTime: number;
}

export interface Firefly {
  eventEndTime: number;
}

/** What live events put on an item. It stays with the item wherever that goes. */
export class ItemPayload {
  butterFly: Guest<ButterFlyType> | null = null;
  balloon: Guest<BalloonType> | null = null;
  firefly: Firefly | null = null;

  serialization(): pbMsg.BoardItemPayload | null {
    const { butterFly, balloon, firefly } = this;
    if (!butterFly && !balloon && !firefly) return null;
    return pbMsg.BoardItemPayload.fromObject({ butterFly, balloon, firefly });
  }

  deserialization({ butterFly, balloon, firefly }: pbMsg.BoardItemPayload): void {
    this.butterFly = guest(butterFly);
    this.balloon = guest(balloon);
    this.firefly = firefly?.eventEndTime ? { eventEndTime: firefly.eventEndTime } : null;
  }
}

const guest = <Type extends number>(record: pbMsg.BoardButterFly | null): Guest<Type> | null =>
  record?.type ? { type: record.type as Type, appearTime: record.appearTime } : null;
