import { timers } from '../time/timers';
import { host } from './host';

/** Resolves after this time, or as soon as the device has a network again. */
export function waitBeforeRetry(seconds: number): Promise<void> {
  const { events } = host();
  return new Promise((resolve) => {
    const end = (): void => {
      timers.cancel(timer);
      events.off('online', end);
      resolve();
    };
    const timer = timers.delay(seconds, end);
    events.on('online', end);
  });
}
