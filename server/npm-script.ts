import { readFileSync } from 'node:fs';

/** Those of package.json that run a server. */
const scripts: ReadonlySet<string | undefined> = new Set(['start', 'dev', 'serve']);

const shell = scripts.has(process.env.npm_lifecycle_event) ? process.ppid : null;
const npm = shell && processName(shell)?.endsWith('sh') ? parentProcess(shell) : null;

/**
 * npm runs a script in a shell, and a signal that ends npm ends at most that shell: the program goes on
 * with its port and store. Whoever else has started the server may go.
 */
export const hasNpmEnded = (): boolean =>
  shell !== null && (process.ppid !== shell || (npm !== null && parentProcess(shell) !== npm));

/** Null where the system doesn't tell. */
function parentProcess(id: number): number | null {
  // The name before it, in brackets, may hold anything.
  return Number(readProcessFile(id, 'stat')?.split(') ').at(-1)?.split(' ')[1]) || null;
}

function processName(id: number): string | undefined {
  return readProcessFile(id, 'comm')?.trim();
}

function readProcessFile(id: number, file: string): string | null {
  try {
    return readFileSync(`/proc/${id}/${file}`, 'utf8');
  } catch {
    return null;
  }
}
