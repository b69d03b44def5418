import { resolve } from 'node:path';

/** The project's folder: the server finds its files whatever folder it was started from. */
export const projectFolder = resolve(import.meta.dirname, '..');

export interface Settings {
  /** 0 takes any free port. */
  port: number;
  /** Where the players' records are kept. */
  dataDir: string;
  /** Serves the page as `npm run build` left it, instead of following the sources. */
  production: boolean;
}

export function readSettings(env: NodeJS.ProcessEnv): Settings {
  const port = Number(env.PORT || 8080);
  if (!Number.isInteger(port) || port < 0 || port > 65535) {
    throw new Error(`PORT is "${env.PORT}", but must be a number from 0 to 65535.`);
  }
  return {
    port,
    dataDir: resolve(projectFolder, env.DATA_DIR || 'data'),
    production: env.NODE_ENV === 'production',
  };
}
