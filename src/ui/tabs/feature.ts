import type { BaseController } from '../../core/base-controller';
import { Entry } from '../../core/entry';
import { classNamed } from '../../engine';

/** A feature's controller by its name; null while nobody has built the feature. */
export const feature = <T extends BaseController>(name: string): T | null =>
  (name && classNamed(name) && Entry.instance?.getControllerByName<T>(name)) || null;
