import { tables } from './config-model';
// Defines them.
import './models';

/** The name of each design table beside its class. */
export class ManagerConfig {
  static readonly fields: readonly string[] = [...tables.keys()];
  static readonly funcArray = [...tables.values()];
}
