import type { Atlas, Frame } from '../draw/frame';
import type { Rig } from '../motion/rig';
import type { AudioClip } from '../sound/audio-clip';
import type { AssetsBundle } from './assets-bundle';
import type { AssetType } from './format';
import type { Prefab } from './prefab';

/** What the game gets for each type of asset. */
export interface AssetValues {
  prefab: Prefab;
  atlas: Atlas;
  frame: Frame;
  audio: AudioClip;
  text: string;
  json: unknown;
  skeleton: Rig;
  bytes: Uint8Array;
  /** Its family: labels name it. */
  font: string;
}

/**
 * A loaded asset. It stays until its last reference is given back, or, when nobody ever took one,
 * until `bundles.releaseUnused`. It holds a reference to each asset that it uses.
 */
export class Asset<T extends AssetType = AssetType> {
  private count = 0;
  private live = true;

  constructor(
    readonly bundle: AssetsBundle,
    readonly type: T,
    /** Its full path. */
    readonly path: string,
    readonly value: AssetValues[T],
    private readonly uses: readonly Asset[],
  ) {
    if (typeof value === 'object' && value !== null) owners.set(value, this);
  }

  /** The asset that a prefab, a frame or the like came as. */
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

  /** Gives back one reference; with the last one the asset goes. */
  release(): void {
    if (this.count > 0 && --this.count === 0) this.destroy();
  }

  /** Ends it whoever holds it. What still shows it shows nothing from then on. */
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
