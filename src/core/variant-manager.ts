import { registered } from '../engine';
import { BaseManager } from './base-manager';

export enum VariantType {
  DEFAULT = 0,
  /** Buttons for rewarded videos show the icon of the platform on which the game runs. */
  ICON_VIDEO = 1,
}

/**
 * Remembers which parts of the game look different on this platform. For example, buttons for
 * rewarded videos can have another icon. These variants are set at each start.
 */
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
