import { mkdtemp, readFile, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { runPackage } from '../run/command';
import type { Count, Outcome } from './steps';

/** The part of Vitest's JSON report that `countTests` reads. */
interface Report {
  testResults: { status: string; assertionResults: { status: string }[] }[];
}

/**
 * Runs the tests of a project in vitest.config.ts. "!browser" stands for all projects but
 * `browser`.
 */
export async function runTests(project: string): Promise<Outcome> {
  const folder = await mkdtemp(join(tmpdir(), 'tests-'));
  const reportFile = join(folder, 'report.json');
  try {
    const { ok, output } = await runPackage('vitest/vitest.mjs', [
      'run',
      `--project=${project}`,
      '--reporter=default',
      '--reporter=json',
      `--outputFile.json=${reportFile}`,
    ]);
    const report = await readFile(reportFile, 'utf8').catch(() => null);
    if (report === null) return { ok: false, output: `${output}\nVitest left no report.` };
    return { ok, output, count: countTests(JSON.parse(report)) };
  } finally {
    await rm(folder, { recursive: true, force: true });
  }
}

export function countTests(report: Report): Count {
  const count: Count = { passed: 0, failed: 0, skipped: 0 };
  for (const file of report.testResults) {
    for (const { status } of file.assertionResults) {
      if (status === 'passed' || status === 'failed') count[status]++;
      else count.skipped++;
    }
    // A file that couldn't be loaded has no tests to count, so the file itself counts as a failure.
    if (file.status === 'failed' && !file.assertionResults.some((t) => t.status === 'failed')) {
      count.failed++;
    }
  }
  return count;
}
