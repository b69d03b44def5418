import { guarded } from '../engine';

/**
 * Runs steps one after the other: what a step asks for while it runs waits until it is over. So a
 * view that closes itself while it opens, or opens again while it closes, does both in full.
 */
export class StepQueue {
  private readonly steps: (() => void)[] = [];

  /** Nothing comes between several that are given together. */
  run(...steps: (() => void)[]): void {
    const isRunning = this.steps.length > 0;
    this.steps.push(...steps);
    if (isRunning) return;
    while (this.steps[0]) {
      guarded('A view', this.steps[0]);
      this.steps.shift();
    }
  }
}
