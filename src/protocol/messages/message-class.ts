/**
 * A message as a plain object. Fields that are left out stay unset, and bytes may be given as
 * base64 text.
 */
export type Plain<T> = T extends Uint8Array
  ? Uint8Array | string
  : T extends readonly (infer Item)[]
    ? readonly Plain<Item>[]
    : T extends object
      ? { readonly [K in keyof T]?: Plain<T[K]> | null }
      : T;

/**
 * What every message class can do. Every field of a message can be read. A field that isn't set has
 * the value 0, false, '', an empty list, or null for a nested message. Only fields that are set are
 * written, even if their value is 0 or ''.
 */
export interface MessageClass<T extends object = object> {
  new (values?: Partial<T>): T;
  create(values?: Partial<T>): T;
  /** Numbers of all fields by name, sorted by number. */
  readonly fieldNumbers: ReadonlyMap<string, number>;
  /**
   * Returns an object that reports whether a message has changed since the previous call. This
   * saves time for callers that encode the same message again and again, and mostly find it
   * unchanged.
   */
  changeDetector(): { hasChanged(message: Plain<T>): boolean };
  /** The same fields with the same values always give the same bytes. */
  encode(message: Plain<T>): Uint8Array;
  /**
   * Keeps fields that it doesn't know, so that `encode` writes them again. Throws if the bytes are
   * damaged, or contain more than `maxMessages` messages. The limit is needed because a nested
   * message can be two bytes long, but takes about a hundred in memory.
   */
  decode(bytes: Uint8Array, maxMessages?: number): T;
  /**
   * Returns a function for each list that isn't empty. The list is decoded when its function is
   * called.
   */
  decodeListsLazily(bytes: Uint8Array): { readonly [K in keyof T]?: () => T[K] };
  /** Describes the first value that has the wrong type. Returns null if there is none. */
  verify(message: object): string | null;
  /** Creates a message from a plain object or from another message. All levels are copied. */
  fromObject(plain: Plain<T>): T;
  /** Returns only the fields that are set, in a form that can be stored as JSON. */
  toObject(message: T): Plain<T>;
}
