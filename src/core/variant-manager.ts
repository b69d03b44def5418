import { registered } from '../engine';
import { BaseManager } from './base-manager';

export enum VariantType {
  DEFAULT = 0,
  /** Videos with a reward carry the host's own sign. */
  ICON_VIDEO = 1,
}

/** Looks of single features that a platform wants otherwise, until the game closes. */
@registered('VariantManager')
export class VariantManager extends BaseManager {
  private readonly variants = new Map<string, VariantType>();

  setVariant(key: string, value: VariantType): void {
    this.variants.set(key, value);
  }

  getVariant(key: string): VariantType {
    return this.variants.get(key) ?? VariantType.DEFAULT;
  }
}
