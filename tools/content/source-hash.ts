import { createHash } from 'node:crypto';
import { readdirSync, readFileSync, statSync } from 'node:fs';
import { dirname, resolve } from 'node:path';

interface Module {
  readonly digest: string;
  readonly imports: readonly string[];
}

const modules = new Map<string, Module>();

/** Changes with the file and with all that it imports from the project, types aside. */
export function sourceHash(...files: readonly string[]): string {
  const reached = new Set<string>();
  const follow = (file: string): void => {
    if (reached.has(file)) return;
    reached.add(file);
    for (const next of readModule(file).imports) follow(next);
  };
  for (const file of files) follow(file);
  const hash = createHash('md5');
  for (const file of [...reached].sort()) hash.update(readModule(file).digest);
  return hash.digest('hex');
}

/** Imports, and the modules that are handed to threads by their URL. */
const importPattern =
  /^(?:import|export)\b(?! type\b)[^;']*'(\.[^']+)'|(?:import|new URL)\('(\.[^']+)'/gm;
/** An import whose file is only known when it runs: it may be any of that folder. */
const folderImportPattern = /import\([^`)]*`(\.[^`$]*)\$\{/g;

function readModule(file: string): Module {
  const known = modules.get(file);
  if (known) return known;
  const text = readFileSync(file, 'utf8');
  const imports = [...text.matchAll(importPattern)]
    .map(([, still, dynamic]) => findModule(resolve(dirname(file), still ?? dynamic ?? '')))
    .filter((path) => path !== null);
  for (const [, folder = ''] of text.matchAll(folderImportPattern)) {
    imports.push(...modulesIn(resolve(dirname(file), folder)));
  }
  const module = { digest: createHash('md5').update(text).digest('hex'), imports };
  modules.set(file, module);
  return module;
}

const modulesIn = (folder: string): string[] =>
  readdirSync(folder)
    .filter((name) => name.endsWith('.ts') && !name.endsWith('.test.ts'))
    .map((name) => resolve(folder, name));

function findModule(path: string): string | null {
  for (const file of [path, `${path}.ts`, `${path}/index.ts`]) {
    if (statSync(file, { throwIfNoEntry: false })?.isFile()) return file;
  }
  return null;
}
