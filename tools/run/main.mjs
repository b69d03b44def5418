// Installs what is missing, then runs the TypeScript program that the first argument names.
import { pathToFileURL } from 'node:url';
import { installMissing } from './install.mjs';

installMissing();
const { register } = await import('tsx/esm/api');
register();
await import(pathToFileURL(process.argv[2]).href);
