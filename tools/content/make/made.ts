/** What a source gives to its bundle. */
export interface Made {
  /** Goes into the bundle's index. */
  readonly data?: unknown;
  readonly files?: readonly MadeFile[];
}

export interface MadeFile {
  /** With its dot, for example ".webp"; the name is that of the asset. */
  readonly ending: string;
  readonly bytes: Uint8Array;
}

export type Maker<T> = (value: T) => Made | Promise<Made>;
