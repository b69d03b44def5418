import { clock } from '../engine';
import { Logger } from './logger';

/** Logs how long the steps of the start take. */
export class TimeRecorder {
  private static readonly starts = new Map<string, number>();

  /** Starts to measure a step. `stop` then logs how long it took. */
  static record(label: string): void {
    TimeRecorder.starts.set(label, clock.steadyTime());
  }

  static stop(label: string): void {
    const start = TimeRecorder.starts.get(label);
    if (start === undefined) return;
    TimeRecorder.starts.delete(label);
    Logger.info(`${label}: ${Math.round(clock.steadyTime() - start)} ms`);
  }

  static async promiseTaken<T>(step: () => Promise<T>, label: string): Promise<T> {
    TimeRecorder.record(label);
    try {
      return await step();
    } finally {
      TimeRecorder.stop(label);
    }
  }
}
