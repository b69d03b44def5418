/*
 * Generates the message module and its declarations from the .proto files, but only if their
 * inputs have changed. A hash of all inputs becomes the first line of both generated files, and
 * the next run compares it with the line in `pb-msg.js`. Other tools import the functions; started
 * as a program, the module builds and reports the time.
 */
import { createHash } from 'node:crypto';
import { existsSync, mkdirSync, readdirSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { fileURLToPath, pathToFileURL } from 'node:url';

const root = fileURLToPath(new URL('../..', import.meta.url));
export const protoFolder = join(root, 'proto');
const target = join(root, 'src/protocol/generated');

/**
 * Paths are relative to `protoFolder` and include subfolders. They are sorted because their order
 * goes into the hash and into the generated code.
 */
export function listProtoFiles(): string[] {
  return readdirSync(protoFolder, { recursive: true, encoding: 'utf8' })
    .filter((file) => file.endsWith('.proto'))
    .sort();
}

/**
 * Generates the message classes and their types from the files in proto/. Does nothing, and returns
 * false, if neither these files nor the generator have changed.
 */
export async function buildProtoIfChanged(): Promise<boolean> {
  const files = listProtoFiles();
  const tools = ['build.ts', 'generate.ts'].map((file) => join(root, 'tools/proto', file));
  const hash = createHash('md5');
  for (const file of [...files.map((name) => join(protoFolder, name)), ...tools]) {
    // The path is hashed without `root`, so a renamed file changes the hash, but moving the whole
    // project doesn't.
    hash.update(file.slice(root.length)).update(readFileSync(file));
  }
  const stamp = `// Made from proto/ by npm run build:proto: ${hash.digest('hex')}\n`;
  const code = join(target, 'pb-msg.js');
  if (existsSync(code) && readFileSync(code, 'utf8').startsWith(stamp)) return false;

  // Imported only here, so that a run without changes doesn't have to load protobufjs.
  const { generate } = await import('./generate');
  const { declarations, module } = generate(protoFolder, files);
  mkdirSync(target, { recursive: true });
  writeFileSync(join(target, 'pb-msg.d.ts'), stamp + declarations);
  // Written last, because its stamp is the one that is checked. If the process ends before this,
  // the old stamp remains and the next run builds again.
  writeFileSync(code, stamp + module);
  return true;
}

if (import.meta.url === pathToFileURL(process.argv[1] ?? '').href) {
  const start = performance.now();
  const built = await buildProtoIfChanged();
  const time = `${Math.round(performance.now() - start)} ms`;
  console.log(built ? `Messages built in ${time}` : `Messages are up to date (${time})`);
}
