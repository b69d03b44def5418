import { projectFolder } from './paths';

/** Collects everything that is wrong in the content, so that one build reports all of it. */
export class Faults {
  readonly lines: string[] = [];
  /**
   * Folders whose assets aren't known, because their source couldn't be loaded. References to these
   * assets aren't reported.
   */
  readonly unknownFolders: string[] = [];

  /**
   * Adds a line to the report. `place` says where in the file the fault is, and `advice` what to do
   * about it. `reason` and `advice` get their full stops here.
   */
  add(file: string, place: string, reason: string, advice = ''): void {
    this.lines.push(`${file}: ${place ? `${place}: ` : ''}${reason}.${advice && ` ${advice}.`}`);
  }

  /**
   * Adds an error that stopped the work on `file`. If the stack trace names lines in content/ or
   * src/, the report names them in place of the file, because the mistake is there. An error that is
   * already in the report is left out: a single mistake can break hundreds of assets.
   */
  addErrorOnce(file: string, error: unknown): void {
    const reason = reasonOf(error);
    const [place, ...callers] = placesInStack(error);
    if (this.lines.some((line) => line.includes(`${place ?? ''}: ${reason}.`))) return;
    const calls = callers.length > 0 ? `Called by ${callers.join(', ')}` : '';
    this.add(place ?? file, '', reason, calls);
  }
}

/** Returns the lines of source code that the stack trace names, such as "content/art/light.ts:100". */
function placesInStack(error: unknown): string[] {
  const stack = error instanceof Error ? (error.stack ?? '') : '';
  const places = stack
    .split(`${projectFolder}/`)
    .flatMap((part) => /^(content|src)\/\S+?\.ts(:\d+)?/.exec(part)?.[0] ?? []);
  return [...new Set(places)];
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
