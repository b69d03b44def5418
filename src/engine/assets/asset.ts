import type { Atlas } from '../draw/atlas';
import type { Frame } from '../draw/frame';
import type { Rig } from '../motion/rig';
import type { AudioClip } from '../sound/audio-clip';
import type { AssetsBundle } from './assets-bundle';
import type { AssetType } from './format';
import type { Prefab } from './prefab';

/** The value that the game gets for each type of asset. */
export interface AssetValues {
  prefab: Prefab;
  atlas: Atlas;
  frame: Frame;
  audio: AudioClip;
  text: string;
  json: unknown;
  skeleton: Rig;
  bytes: Uint8Array;
  /** The font's family, for the `fontFamily` of labels. */
  font: string;
}

/**
 * A loaded asset. It is destroyed when its last reference is released or, if nobody ever retained
 * it, by `bundles.destroyUnusedAssets`. It retains every asset that it uses.
 */
export class Asset<T extends AssetType = AssetType> {
  private count = 0;
  private live = true;

  constructor(
    readonly bundle: AssetsBundle,
    readonly type: T,
    /** Full path, including the bundle's folder. */
    readonly path: string,
    readonly value: AssetValues[T],
    private readonly uses: readonly Asset[],
  ) {
    if (typeof value === 'object' && value !== null) owners.set(value, this);
  }

  /** Returns the asset that contains this value, such as a prefab or a frame. */
  static ofValue(value: object): Asset | null {
    return owners.get(value) ?? null;
  }

  get referenceCount(): number {
    return this.count;
  }

  get isValid(): boolean {
    return this.live;
  }

  retain(): this {
    this.count++;
    return this;
  }

  release(): void {
    if (this.count > 0 && --this.count === 0) this.destroy();
  }

  /**
   * Destroys the asset even if it still has references. Whatever still shows it shows nothing from
   * then on.
   */
  destroy(): void {
    if (!this.live) return;
    this.live = false;
    this.count = 0;
    this.bundle.forget(this);
    if (this.type === 'atlas' || this.type === 'frame') (this.value as Atlas | Frame).destroy();
    for (const asset of this.uses) asset.release();
  }
}

const owners = new WeakMap<object, Asset>();
