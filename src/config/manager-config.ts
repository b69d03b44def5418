import { tables } from './config-model';
// This import defines the tables.
import './models';

/**
 * All design tables: `fields` holds their names, and `funcArray` their classes in the same order.
 */
export class ManagerConfig {
  static readonly fields: readonly string[] = [...tables.keys()];
  static readonly funcArray = [...tables.values()];
}
