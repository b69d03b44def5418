// npm test: installs what is missing, then runs every check of the project.
import { installMissing } from './install.mjs';

installMissing();
const { register } = await import('tsx/esm/api');
register();
await import('../check/main.ts');
