import { Asset, Component, registered } from '../engine';

/** Something that can be asked for by its class: a prefab, an atlas, a frame, a sound. */
export type AssetClass<T extends object> = { readonly prototype: T };

/** Assets that a prefab's code needs by name. They stay loaded while an instance of it lives. */
@registered('AssetHolder')
export class AssetHolder extends Component {
  assets: Readonly<Record<string, unknown>> = {};

  private retainedAssets: readonly Asset[] = [];

  /** Null when there is none of that name and class. */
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

/** As `instanceof`, also for classes that only their own file can make objects of. */
export function isA<T extends object>(value: unknown, type: { readonly prototype: T }): value is T {
  return value instanceof (type as unknown as new () => T);
}
