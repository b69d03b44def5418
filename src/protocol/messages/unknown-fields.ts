import type { MessageClass } from './message-class';

/**
 * Under this key, a message keeps the fields that belong to a later release, exactly as they were
 * read. They are written back, so that an older game or server doesn't erase what a newer one has
 * saved.
 *
 * They are only valid for the data with which they were read. A newly created message has none. A
 * message also loses them if its `activityId` changes, because the live event has then opened again
 * (a new run). Otherwise, a prize that was taken in one run would count as taken in all later ones.
 */
export const unknownFields = Symbol('unknown fields');

export interface UnknownField {
  readonly id: number;
  /** The whole field, including its tag. */
  readonly bytes: Uint8Array;
}

interface Kept {
  readonly fields: readonly UnknownField[];
  /**
   * The `activityId` that the message had when the fields were read. It names one run of a live
   * event, the period for which the event was open.
   */
  readonly run: unknown;
}

interface Keeper {
  [unknownFields]?: Kept;
  readonly activityId?: unknown;
}

/**
 * Returns the id of the live event's run to which the message belongs, or null if it belongs to
 * none.
 */
const runOf = ({ activityId }: Keeper): unknown => activityId || null;

export function getUnknownFields(message: object): readonly UnknownField[] | undefined {
  const kept = (message as Keeper)[unknownFields];
  return kept && kept.run === runOf(message) ? kept.fields : undefined;
}

/**
 * Copies the fields that this build doesn't know from `source` to `message`, so that they aren't
 * lost when a new message is built from an old one. Returns `message`.
 */
export function copyUnknownFields<Message extends object>(
  message: Message,
  source: object | null | undefined,
): Message {
  const kept = (source as Keeper | null | undefined)?.[unknownFields];
  if (kept) (message as Keeper)[unknownFields] = kept;
  return message;
}

/**
 * Call this after reading the message's other fields, because the unknown fields are only valid for
 * the `activityId` that the message has now.
 */
export function addUnknownFields(message: object, added: readonly UnknownField[]): void {
  const fields = [...(getUnknownFields(message) ?? []), ...added];
  (message as Keeper)[unknownFields] = { fields, run: runOf(message) };
}

/**
 * Removes the fields that only a later release knows. Call this when a message without an
 * `activityId` starts again from the beginning. In other messages, these fields already become
 * invalid when the `activityId` changes.
 */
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
 * Copies unknown fields from `last`, a message as it was last saved, to `built`, the same message
 * as it was built again for the next save. Does the same for all messages inside it, except those
 * of the class `except`. Entries of a list are matched by the value of their first field, or by
 * their order if several have the same value.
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
