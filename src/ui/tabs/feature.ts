import type { BaseController } from '../../core/base-controller';
import { Entry } from '../../core/entry';

/** A feature's controller by its name; null while nobody has built the feature. */
export const feature = <T extends BaseController>(name: string): T | null =>
  (Entry.instance?.getControllerByName(name) ?? null) as T | null;
