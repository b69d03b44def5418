/** The parts of an asset that go into its bundle. */
export interface Made {
  /** Becomes part of the bundle's index. */
  readonly data?: unknown;
  readonly files?: readonly MadeFile[];
}

export interface MadeFile {
  /**
   * Extension of the file with its dot, such as ".webp". The rest of the name comes from the asset.
   */
  readonly ending: string;
  readonly bytes: Uint8Array;
}

export type Maker<T> = (value: T) => Made | Promise<Made>;
