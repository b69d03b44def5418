import { registered } from '../engine';
import { BaseManager } from './base-manager';

export enum VariantType {
  DEFAULT = 0,
  /** Buttons for rewarded videos show the host's own icon. */
  ICON_VIDEO = 1,
}

/** Different looks of single features that a platform asks for. They last until the game closes. */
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
