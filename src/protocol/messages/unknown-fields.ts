import type { MessageClass } from './message-class';

/**
 * Where a message keeps what was read with it and belongs to a later release, as it came. It is written
 * back, so that an older game or server erases nothing of what a newer one has saved.
 */
export const unknownFields = Symbol('unknown fields');

export interface UnknownField {
  readonly id: number;
  /** With its tag. */
  readonly bytes: Uint8Array;
}

interface Keeper {
  [unknownFields]?: UnknownField[];
}

export const unknownIn = (message: object): readonly UnknownField[] | undefined =>
  (message as Keeper)[unknownFields];

/** For who builds a message anew from one that was read. Returns the new one. */
export function keepUnknown<Message extends object>(
  message: Message,
  read: object | null | undefined,
): Message {
  const fields = (read as Keeper | null | undefined)?.[unknownFields];
  if (fields) (message as Keeper)[unknownFields] = fields;
  return message;
}

/** For a reader that goes through the fields of a message. */
export function addUnknown(message: object, field: UnknownField): void {
  const keeper = message as Keeper;
  keeper[unknownFields] ??= [];
  keeper[unknownFields].push(field);
}

export function hasUnknown(message: object): boolean {
  return unknownIn(message) !== undefined || Object.values(message).flat().some(holdsUnknown);
}

const holdsUnknown = (value: unknown): boolean => isMessage(value) && hasUnknown(value);

/**
 * Gives a message that was built anew what it lacks of the one that was read, at every depth but in messages of
 * the class `except`. Entries of a list belong together when they begin with the same value, in their order.
 */
export function carryUnknown(read: object, built: object, except?: new () => object): void {
  if (!unknownIn(built)) keepUnknown(built, read);
  for (const [name, value] of Object.entries(read)) {
    const present = [(built as Record<string, unknown>)[name]].flat().filter(isMessage);
    for (const part of [value].flat().filter(isMessage)) {
      if (except && part instanceof except) continue;
      const key = firstField(part);
      const index = Array.isArray(value)
        ? present.findIndex((one) => firstField(one) === key)
        : present.length - 1;
      const [counterpart] = index < 0 ? [] : present.splice(index, 1);
      if (counterpart) carryUnknown(part, counterpart, except);
    }
  }
}

function firstField(message: object): unknown {
  const [name = ''] = (message.constructor as MessageClass).fieldNumbers?.keys() ?? [];
  return (message as Record<string, unknown>)[name];
}

const isMessage = (value: unknown): value is object =>
  typeof value === 'object' && value !== null && !(value instanceof Uint8Array);
