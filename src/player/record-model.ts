import type { MessageClass } from '../protocol/messages';

/** How often something has happened since the last daily reset. */
export type CountToday = number;

/** One area of the player's record, in the form with which the game works. */
export interface AreaModel<Saved extends object = object> {
  /**
   * Returns the area in the form in which it is saved. The same state must always give the same
   * result.
   */
  serialization(): Saved;
  /**
   * Called once, right after the model was created. `saved` is empty if the player never had this
   * area.
   */
  deserialization(saved: Saved | null | undefined): this;
  /**
   * Applies the server's changes to this area again, on top of what has changed here since. Only
   * the card area needs this. `sent` is the area that the server received, and `theirs` is the area
   * after the server's changes.
   */
  repeatServerChanges?(sent: Saved | null, theirs: Saved | null): void;
}

/**
 * Creates a class for an area that the game uses in the same form in which it is saved. A derived
 * class can add methods. Fields that it adds aren't saved.
 */
export function createAreaClass<Saved extends object>(
  type: MessageClass<Saved>,
): new () => Saved & AreaModel<Saved> {
  class RecordModel extends (type as MessageClass) implements AreaModel {
    /**
     * Models are created with their owner as the argument. It must not reach the message class,
     * which would copy the owner's fields.
     */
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
