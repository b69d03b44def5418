import { Asset, Component, registered } from '../engine';

/** The class of an asset that can be requested: a prefab, an atlas, a frame or a sound. */
export type AssetClass<T extends object> = { readonly prototype: T };

/**
 * Holds the assets that a prefab's code looks up by name. They stay loaded as long as an instance
 * of the prefab exists.
 */
@registered('AssetHolder')
export class AssetHolder extends Component {
  assets: Readonly<Record<string, unknown>> = {};

  private retainedAssets: readonly Asset[] = [];

  getAssetWithName<T extends object>(name: string, type: AssetClass<T>): T | null {
    const asset = this.assets[name];
    return isA(asset, type) ? asset : null;
  }

  override onLoad(): void {
    this.retainedAssets = Object.values(this.assets)
      .map((value) => (typeof value === 'object' && value !== null ? Asset.ofValue(value) : null))
      .filter((asset) => asset !== null);
    for (const asset of this.retainedAssets) asset.retain();
  }

  override onDestroy(): void {
    for (const asset of this.retainedAssets) asset.release();
  }
}

/** Like `instanceof`, but also accepts classes whose constructor is private. */
export function isA<T extends object>(value: unknown, type: { readonly prototype: T }): value is T {
  return value instanceof (type as unknown as new () => T);
}
