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
