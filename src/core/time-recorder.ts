import { clock } from '../engine';
import { Logger } from './logger';

/** Logs how long the steps of the start take. */
export class TimeRecorder {
  static async promiseTaken<T>(step: () => Promise<T>, label: string): Promise<T> {
    const start = clock.steadyTime();
    try {
      return await step();
    } finally {
      Logger.info(`${label}: ${Math.round(clock.steadyTime() - start)} ms`);
    }
  }
}
