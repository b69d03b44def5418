import type { MessageClass } from '../protocol/messages';

/** One area of the player's record, as the game works with it. */
export interface AreaModel<Saved extends object = object> {
  /** The area as it is to be saved now. The same state always gives the same. */
  serialization(): Saved;
  /** Comes once, right after the model was made; with nothing when the player never had this area. */
  deserialization(saved: Saved | null | undefined): this;
  /** Cards: repeats what the server did to the area as it was sent, on top of what came since. */
  repeatServerChanges?(sent: Saved | null, theirs: Saved | null): void;
}

/**
 * The class of an area that works with the very fields that are saved. A class derived from it adds
 * what the area can do; fields that it adds are not saved.
 */
export function recordModel<Saved extends object>(
  type: MessageClass<Saved>,
): new () => Saved & AreaModel<Saved> {
  class RecordModel extends (type as MessageClass) implements AreaModel {
    /** Models are made for their owner; the message class would copy its fields. */
    constructor(_owner?: unknown) {
      super();
    }

    serialization(): object {
      return this;
    }

    deserialization(saved: object | null | undefined): this {
      return Object.assign(this, saved);
    }
  }
  return RecordModel as unknown as new () => Saved & AreaModel<Saved>;
}
