import { readFileSync } from 'node:fs';

/** The scripts of package.json that run a server. */
const scripts: ReadonlySet<string | undefined> = new Set(['start', 'dev', 'serve']);

const shell = scripts.has(process.env.npm_lifecycle_event) ? process.ppid : null;
const npm = shell && processName(shell)?.endsWith('sh') ? parentProcess(shell) : null;

/**
 * Whether the server was started by npm, and npm has ended since. npm runs a script in a shell, and
 * a signal that ends npm ends at most that shell, so the server would keep running and block its
 * port and store. A server that was started in another way may outlive the process that started it.
 */
export const hasNpmEnded = (): boolean =>
  shell !== null && (process.ppid !== shell || (npm !== null && parentProcess(shell) !== npm));

/** Returns the id of the process's parent, or null if the system doesn't provide it. */
function parentProcess(id: number): number | null {
  // The parent's id comes after the process name, which is in brackets and may contain any
  // characters.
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
