// node tools/run/main.mjs [--with-content] PROGRAM …: installs missing packages, then runs the
// program as Node.js would, even if it is TypeScript. Tools that play the game use
// `--with-content`, which first builds the message classes, and the content if there is none.
import { resolve } from 'node:path';
import { pathToFileURL } from 'node:url';
import { installMissing } from './install.mjs';

await installMissing();
const { register } = await import('tsx/esm/api');
register();

const [node, , ...rest] = process.argv;
const needsContent = rest[0] === '--with-content';
const [program, ...args] = needsContent ? rest.slice(1) : rest;
process.argv = [node, resolve(program), ...args];

const { SetupError } = await import('../../server/setup-error.ts');
try {
  if (needsContent) await (await import('./builds.ts')).buildProtoAndMissingContent();
  await import(pathToFileURL(process.argv[1]).href);
} catch (error) {
  if (!(error instanceof SetupError)) throw error;
  console.error(error.message);
  process.exit(1);
}
