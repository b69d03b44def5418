import type { MessageClass } from './message-class';

/**
 * Where a message keeps what was read with it and belongs to a later release, as it came. It is written
 * back, so that an older game or server erases nothing of what a newer one has saved.
 *
 * It lasts as long as the data that it came with: a message that is made anew has none, and one whose
 * `activityId` names another run has lost it. Otherwise a prize that was taken would be taken in every run.
 */
export const unknownFields = Symbol('unknown fields');

export interface UnknownField {
  readonly id: number;
  /** With its tag. */
  readonly bytes: Uint8Array;
}

interface Kept {
  readonly fields: readonly UnknownField[];
  /** The run of the data that they came with. */
  readonly run: unknown;
}

interface Keeper {
  [unknownFields]?: Kept;
  readonly activityId?: unknown;
}

/** The run of an event that the data is of; null for what belongs to none. */
const runOf = ({ activityId }: Keeper): unknown => activityId || null;

export function getUnknownFields(message: object): readonly UnknownField[] | undefined {
  const kept = (message as Keeper)[unknownFields];
  return kept && kept.run === runOf(message) ? kept.fields : undefined;
}

/** For who builds a message anew from one that was read. Returns the new one. */
export function copyUnknownFields<Message extends object>(
  message: Message,
  read: object | null | undefined,
): Message {
  const kept = (read as Keeper | null | undefined)?.[unknownFields];
  if (kept) (message as Keeper)[unknownFields] = kept;
  return message;
}

/** For who has read the other fields of the message: they tell its run. */
export function addUnknownFields(message: object, added: readonly UnknownField[]): void {
  const fields = [...(getUnknownFields(message) ?? []), ...added];
  (message as Keeper)[unknownFields] = { fields, run: runOf(message) };
}

/** For who begins the data of a message anew, where no `activityId` tells that. */
export function deleteUnknownFields(message: object): void {
  delete (message as Keeper)[unknownFields];
}

export function hasUnknownFields(message: object): boolean {
  return (
    getUnknownFields(message) !== undefined ||
    Object.values(message).flat().some(isMessageWithUnknownFields)
  );
}

const isMessageWithUnknownFields = (value: unknown): boolean =>
  isMessage(value) && hasUnknownFields(value);

/**
 * Gives a message that is built anew for each save what it lacks of the last one, at every depth but in
 * messages of the class `except`. Entries of a list belong together when they begin with the same value, in
 * their order.
 */
export function carryOverUnknownFields(
  last: object,
  built: object,
  except?: new () => object,
): void {
  if (runOf(last) !== runOf(built)) return;
  if (!getUnknownFields(built)) copyUnknownFields(built, last);
  for (const [name, value] of Object.entries(last)) {
    const present = [(built as Record<string, unknown>)[name]].flat().filter(isMessage);
    for (const part of [value].flat().filter(isMessage)) {
      if (except && part instanceof except) continue;
      const key = firstField(part);
      const index = Array.isArray(value)
        ? present.findIndex((one) => firstField(one) === key)
        : present.length - 1;
      const [counterpart] = index < 0 ? [] : present.splice(index, 1);
      if (counterpart) carryOverUnknownFields(part, counterpart, except);
    }
  }
}

function firstField(message: object): unknown {
  const [name = ''] = (message.constructor as MessageClass).fieldNumbers?.keys() ?? [];
  return (message as Record<string, unknown>)[name];
}

const isMessage = (value: unknown): value is object =>
  typeof value === 'object' && value !== null && !(value instanceof Uint8Array);
