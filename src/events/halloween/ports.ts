import { hook } from '../../core/port';

export const halloweenHooks = {
  /** The polling loop has asked how the pinata is doing. */
  polled: hook<() => void>('halloween.polled'),
};
