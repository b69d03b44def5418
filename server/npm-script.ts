/** Those of package.json that run a server. */
const scripts: ReadonlySet<string | undefined> = new Set(['start', 'dev', 'serve']);

const shell = scripts.has(process.env.npm_lifecycle_event) ? process.ppid : null;

/**
 * npm runs a script in a shell, and passes on to that alone the signal that ends npm: the shell dies,
 * and leaves its program running with port and store. Whoever else started the server may go.
 */
export const hasNpmEnded = (): boolean => shell !== null && process.ppid !== shell;
