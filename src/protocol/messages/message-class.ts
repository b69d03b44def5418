/** A message as a plain object: what is left out stays unset, bytes may also be base64 text. */
export type Plain<T> = T extends Uint8Array
  ? Uint8Array | string
  : T extends readonly (infer Item)[]
    ? readonly Plain<Item>[]
    : T extends object
      ? { readonly [K in keyof T]?: Plain<T[K]> | null }
      : T;

/**
 * What every message class can do. All fields of a message can be read; a field that was not set
 * reads as 0, false, '', an empty list, or null where a message would be. Only fields that were set
 * are written, also when they hold 0 or ''.
 */
export interface MessageClass<T extends object = object> {
  new (values?: Partial<T>): T;
  create(values?: Partial<T>): T;
  /** By their names, in ascending order. */
  readonly fieldNumbers: ReadonlyMap<string, number>;
  /** For who encodes the same message again and again, and mostly finds it as it was. */
  changeDetector(): { hasChanged(message: Plain<T>): boolean };
  /** The same fields with the same values always give the same bytes. */
  encode(message: Plain<T>): Uint8Array;
  /**
   * Keeps fields that it does not know, for `encode`. Throws when the bytes are damaged, or hold more than
   * `maxMessages`: two bytes are enough for one, which then takes a hundred in memory.
   */
  decode(bytes: Uint8Array, maxMessages?: number): T;
  /** The lists that are not empty, each decoded when it is asked for. */
  decodeLists(bytes: Uint8Array): { readonly [K in keyof T]?: () => T[K] };
  /** Says which value is of the wrong type, or null when all are right. */
  verify(message: object): string | null;
  /** Copies everything down to the last list, so it also makes a copy of a message. */
  fromObject(plain: Plain<T>): T;
  /** Only the fields that are set, ready for JSON. */
  toObject(message: T): Plain<T>;
}
