import { callSafely } from '../engine';

/**
 * Runs steps one after the other. A step that is requested while another one runs waits until that
 * one has ended. So a view that closes itself while it opens finishes opening first.
 */
export class StepQueue {
  private readonly steps: (() => void)[] = [];

  /**
   * Steps that are passed together run directly after each other, with no other step in between.
   */
  runOrEnqueue(...steps: (() => void)[]): void {
    const isRunning = this.steps.length > 0;
    this.steps.push(...steps);
    if (isRunning) return;
    while (this.steps[0]) {
      callSafely('A view', this.steps[0]);
      this.steps.shift();
    }
  }
}
