/** Collects everything that is wrong in the content, so that one build reports all of it. */
export class Faults {
  readonly lines: string[] = [];

  /**
   * Adds a line to the report. `place` says where in the file the fault is, and `advice` what to do
   * about it. `reason` and `advice` get their full stops here.
   */
  add(file: string, place: string, reason: string, advice = ''): void {
    this.lines.push(`${file}: ${place ? `${place}: ` : ''}${reason}.${advice && ` ${advice}.`}`);
  }

  /**
   * Adds an error unless the report already contains it. Otherwise, a module that can't be loaded
   * would be reported by every step that imports it.
   */
  addErrorOnce(file: string, error: unknown): void {
    const reason = reasonOf(error);
    if (!this.lines.some((line) => line.includes(`: ${reason}.`))) this.add(file, '', reason);
  }
}

/**
 * For a misspelt reference, returns "Did you mean …" with the most similar name, or `otherwise` if
 * none is similar.
 */
export function suggestSimilar(name: string, present: Iterable<string>, otherwise: string): string {
  let best = '';
  let least = Math.max(2, name.length / 2);
  for (const candidate of present) {
    const steps = editDistance(name, candidate, least);
    if (steps < least) {
      least = steps;
      best = candidate;
    }
  }
  return best ? `Did you mean "${best}"` : otherwise;
}

/**
 * Returns how many letters must be inserted, removed or replaced to turn `from` into `to`. If the
 * lengths already differ by `limit` or more, returns `limit`.
 */
function editDistance(from: string, to: string, limit: number): number {
  if (Math.abs(from.length - to.length) >= limit) return limit;
  let row = Array.from({ length: to.length + 1 }, (_, index) => index);
  for (let i = 1; i <= from.length; i++) {
    const next = [i];
    for (let j = 1; j <= to.length; j++) {
      const replaced = (row[j - 1] ?? 0) + (from[i - 1] === to[j - 1] ? 0 : 1);
      next.push(Math.min(replaced, (row[j] ?? 0) + 1, (next[j - 1] ?? 0) + 1));
    }
    row = next;
  }
  return row[to.length] ?? limit;
}

export const reasonOf = (error: unknown): string =>
  (error instanceof Error ? error.message : String(error)).replace(/\.$/, '');
