import { hook } from '../../core/port';

export const halloweenHooks = {
  /** Called after the polling loop has asked the server for the state of the pinata. */
  polled: hook<() => void>('halloween.polled'),
};
