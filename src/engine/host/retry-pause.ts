import { timers } from '../time/timers';
import { host } from './host';

/** Before another attempt: settles after so many seconds, or as soon as the device has a network again. */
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
