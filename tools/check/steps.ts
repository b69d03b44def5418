import { performance } from 'node:perf_hooks';

export interface Count {
  passed: number;
  failed: number;
  skipped: number;
}

export interface Outcome {
  ok: boolean;
  /** Shown only when the step failed. */
  output: string;
  /** Set by steps that run tests. */
  count?: Count;
  /** A remark on the step's line, such as why tests were skipped. */
  note?: string;
}

/**
 * Runs steps and prints a line as each of them ends. Finally, it prints the output of those that
 * failed.
 */
export class Steps {
  private readonly failures: { name: string; output: string }[] = [];
  private readonly total: Count = { passed: 0, failed: 0, skipped: 0 };

  async run(name: string, step: () => Promise<Outcome>): Promise<void> {
    const start = performance.now();
    const outcome = await step().catch(
      (error: unknown): Outcome => ({
        ok: false,
        output: String(error instanceof Error ? error.stack : error),
      }),
    );
    const { ok, output, count, note } = outcome;
    const seconds = ((performance.now() - start) / 1000).toFixed(1);
    const notes = [count && formatCount(count), note].filter(Boolean).join('; ');
    console.log(
      `${ok ? '✓' : '✗'} ${name.padEnd(14)} ${seconds.padStart(5)} s  ${notes}`.trimEnd(),
    );

    this.total.passed += count?.passed ?? 0;
    this.total.skipped += count?.skipped ?? 0;
    // A step can also fail without a failed test, for example if it crashes. That counts as one
    // failure.
    this.total.failed += Math.max(count?.failed ?? 0, ok ? 0 : 1);
    if (!ok) this.failures.push({ name, output });
  }

  get hasSucceeded(): boolean {
    return this.total.failed === 0;
  }

  printFailures(): void {
    for (const { name, output } of this.failures) {
      console.log(`\n──── ${name} ${'─'.repeat(Math.max(0, 74 - name.length))}\n${output.trim()}`);
    }
  }

  /** Prints the failures, and the number of tests on the last line. */
  printSummary(): void {
    this.printFailures();
    console.log(`\n${formatCount(this.total)}`);
  }
}

function formatCount({ passed, failed, skipped }: Count): string {
  return `${passed} passed, ${failed} failed${skipped ? `, ${skipped} skipped` : ''}`;
}
