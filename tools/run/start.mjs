// npm start: installs and builds what is missing, then serves the game.
import { installMissing } from './install.mjs';

installMissing();
const { register } = await import('tsx/esm/api');
register();
await import('./start.ts');
