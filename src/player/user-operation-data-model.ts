import { PropType } from '../core/game-enum';
import { pbMsg } from '../protocol/messages';
import type { AreaModel } from './record-model';
import { GetType, type ResourceType } from './resource-type';

/**
 * Maximum number of log entries that one save contains. After long play without a network, the
 * whole log would be more than the server accepts at once.
 */
const MAX_PER_SAVE = 2000;

type UnsignedLog = pbMsg.UserOperationData;

const encode = (oprs: readonly pbMsg.Operation[]): pbMsg.UserOperationData =>
  pbMsg.UserOperationData.create({ data: pbMsg.UserOperation.encode({ oprs }) });

/** A log of what the player has gained. Each save contains it until the server has received it. */
export class UserOperationDataModel implements AreaModel<pbMsg.UserOperationData> {
  private operations: pbMsg.Operation[] = [];
  /** Number of entries at the beginning of `operations` that are being sent to the server. */
  private sent = 0;

  appendResourceChange(type: ResourceType, source: GetType, change: number): void {
    this.append(PropType.RESOURCE, String(type), source, change);
  }

  appendUnclaimChange(itemId: string, source: GetType, change: number): void {
    this.append(PropType.ITEM, itemId, source, change);
  }

  appendCardChange(
    kind: PropType.MAIN_CARD | PropType.MATCH_CARD,
    cardId: string,
    source: GetType,
    change: number,
  ): void {
    this.append(kind, cardId, source, change);
  }

  /** Returns the part of the log to send, or null if the log is empty. */
  beginUpdate(): UnsignedLog | null {
    this.sent = Math.min(this.operations.length, MAX_PER_SAVE);
    return this.sent > 0 ? encode(this.operations.slice(0, this.sent)) : null;
  }

  /** Removes the entries that were being sent, because the server has received them. */
  endUpdate(): void {
    this.operations.splice(0, this.sent);
    this.sent = 0;
  }

  /** Called when a save was refused, so that the next `beginUpdate` returns the entries again. */
  rollback(): void {
    this.sent = 0;
  }

  serialization(): pbMsg.UserOperationData {
    return this.operations.length > 0 ? encode(this.operations) : pbMsg.UserOperationData.create();
  }

  deserialization(saved: pbMsg.UserOperationData | null | undefined): this {
    if (saved) this.operations = pbMsg.UserOperation.decode(saved.data).oprs;
    return this;
  }

  private append(type: PropType, id: string, source: GetType = GetType.None, change: number): void {
    const last = this.operations.at(-1);
    const open = this.operations.length > this.sent;
    // Energy recovers point by point, so these gains are combined into one entry.
    if (open && last && last.type === type && last.id === id && last.source === source) {
      last.change += change;
    } else {
      this.operations.push(pbMsg.Operation.create({ type, id, source, change }));
    }
  }
}
