import { guarded } from '../engine';

/**
 * Runs steps one after the other: what a step asks for while it runs waits until it is over. So a
 * view that closes itself while it opens, or opens again while it closes, does both in full.
 */
export class StepQueue {
  private readonly steps: (() => void)[] = [];

  run(step: () => void): void {
    this.steps.push(step);
    if (this.steps.length > 1) return;
    while (this.steps[0]) {
      guarded('A view', this.steps[0]);
      this.steps.shift();
    }
  }
}
